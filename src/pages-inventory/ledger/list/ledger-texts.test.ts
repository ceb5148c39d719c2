/*
 * Pins the sort names for the back end, with '' for the latest first.
 */
import { expect, it } from 'vitest'
import { ledgerSort } from './ledger-texts'

it.each([
  ['time', false, ''],
  ['time', true, 'timeAsc'],
  ['qty', false, 'qtyDesc'],
  ['qty', true, 'qtyAsc'],
] as const)('sorts by %s, ascending: %s, as "%s"', (key, ascending, sort) => {
  expect(ledgerSort({ key, ascending })).toBe(sort)
})
