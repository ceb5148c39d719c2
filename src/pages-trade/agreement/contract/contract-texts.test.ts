/*
 * Checks the clause numbers around the points where their form changes, and the texts for
 * contracts that can't be signed. A contract in force says so even if the user's own signature is
 * recorded.
 */
import { expect, it } from 'vitest'
import type { AgreementContract } from '@/api/contracts'
import { clauseNumeral, signingText } from './contract-texts'

it.each([
  [1, '一'],
  [10, '十'],
  [11, '十一'],
  [19, '十九'],
  [20, '20'],
  [98, '98'],
])('writes clause %i as %s', (no, numeral) => {
  expect(clauseNumeral(no)).toBe(numeral)
})

it.each<[AgreementContract, string]>([
  [{ signRequired: 0, contractStatus: 2 }, '免签：成交/定稿即生效'],
  [{ signRequired: 1, contractStatus: 2, mySigned: true }, '已生效'],
  [{ signRequired: 1, contractStatus: 1, mySigned: true }, '您已签署，等待对方'],
  [{ signRequired: 1 }, '等待对方签署'],
])("explains why %o can't be signed: %s", (contract, text) => {
  expect(signingText(contract)).toBe(text)
})
