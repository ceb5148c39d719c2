/*
 * Checks how chosen identities and the applicant's legal form limit each other, how stored
 * business scopes are read, and which credit codes pass. The sample identities write role ids and
 * legal forms in different ways, as numbers, text or a list, and the expected results show that
 * these are matched by value.
 */
import { expect, it } from 'vitest'
import { type Id, toggleId } from '@/core/format/id'
import {
  allowedSubjectTypes,
  businessScopesOf,
  businessScopeText,
  identitiesFor,
  isCreditCode,
  isIdentityIncompatible,
  needsBusinessScope,
  subjectTypeFor,
} from './applications'

const seller = { roleId: 11, initialSubjectTypes: '2,3', isCreateStore: '1' }
const farmer = { roleId: '12', initialSubjectTypes: [1] }
/**
 * '0' sets no limit: chosen alone, this identity leaves the forms 1, 2 and 3 allowed.
 */
const buyer = { roleId: 13, initialSubjectTypes: '0' }
const broker = { roleId: 15, initialSubjectTypes: ' 1 , 2' }
const identities = [seller, farmer, buyer, broker]

// The forms of the chosen identities add up: 12 brings 1 and 15 brings 1 and 2, which makes 1,2.
// An identity is incompatible if it shares no form with the result, so the seller (2,3) clashes
// with 12 alone, but not once 15 adds the 2. The unknown id 99 counts as no choice.
it.each([
  { chosen: [], allowed: '1,2,3', incompatible: [] },
  { chosen: [99], allowed: '1,2,3', incompatible: [] },
  { chosen: ['11'], allowed: '2,3', incompatible: [farmer] },
  { chosen: [12], allowed: '1', incompatible: [seller] },
  { chosen: [12, 15], allowed: '1,2', incompatible: [] },
  { chosen: [13], allowed: '1,2,3', incompatible: [] },
])('with the identities $chosen, allows the legal forms $allowed', ({ chosen, allowed, incompatible }) => {
  expect(
    allowedSubjectTypes(identities, chosen)
      .map(({ value }) => value)
      .join(),
  ).toBe(allowed)
  expect(identities.filter((one) => isIdentityIncompatible(one, identities, chosen))).toEqual(incompatible)
})

// The legal form stays if it is still allowed. In the last row, the tap removes 15, only form 1 is
// left, and 2 gives way to it.
it.each([
  { held: [], tap: farmer, roleIds: ['12'], from: '3', to: '1' },
  { held: [13], tap: seller, roleIds: [13, 11], from: '3', to: '3' },
  { held: ['12', 15], tap: { roleId: '15' }, roleIds: ['12'], from: '2', to: '1' },
])('a tap on identity $tap.roleId beside $held sets the legal form to $to', ({ held, tap, roleIds, from, to }) => {
  expect(toggleId<Id>(held, tap.roleId)).toEqual(roleIds)
  expect(subjectTypeFor(identities, roleIds, from)).toBe(to)
})

it('keeps only identities that fit the new legal form', () => {
  // 15 goes because it has just the forms 1 and 2; 13 has no limit and stays.
  expect(identitiesFor(identities, ['11', 13, 15], '3')).toEqual(['11', 13])
})

it('needs the business scope only for identities with a shop', () => {
  expect(needsBusinessScope(identities, ['11'])).toBe(true)
  expect(needsBusinessScope(identities, [12, 13])).toBe(false)
})

// "1x" is dropped whole, not read as 1. The scope 9 is kept as a number but has no label, so the
// text omits it.
it.each([
  ['1001,1002', [1001, 1002], '蔬菜、水果'],
  ['1001，1002', [1001, 1002], '蔬菜、水果'],
  ['1001, 1x, 9', [1001, 9], '蔬菜'],
  [1001, [1001], '蔬菜'],
  [null, [], ''],
])('reads the business scopes in %s', (stored, scopes, text) => {
  expect(businessScopesOf(stored)).toEqual(scopes)
  expect(businessScopeText(stored)).toBe(text)
})

it.each([
  ['91130600MA0ABCDE1X', true],
  ['91130600ma0abcde1x', false],
  ['91130600MA0ABCDE1', false],
  ['91130600MI0ABCDE1X', false],
  ['91130600MV0ABCDE1X', false],
])('accepts %s as a credit code: %s', (code, valid) => {
  expect(isCreditCode(code)).toBe(valid)
})
