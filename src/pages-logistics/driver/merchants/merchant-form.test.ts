/*
 * Checks the merchant form from the typed number to the body that is sent. Patches are spread over
 * the form as a page would apply them, and most results are read through `merchantBody`, because
 * the company code counts only while the name and number it belongs to are unchanged.
 */
import { expect, it } from 'vitest'
import { patchForMatches, formFromMatch, formFrom, merchantBody, patchForPhone } from './merchant-form'

const QIN = { phone: '13800000001', contactName: '秦家旺', tenantCode: '100101', traderName: '秦记蔬菜' }
const KONG = { phone: '13800000021', contactName: '孔庆岭', tenantCode: '100104' }

/**
 * The code gets neither name nor number to belong to, so no typed value can make it invalid. That
 * is why 100103 outlasts the match with QIN below.
 */
const formWith = (traderCode: string) => formFrom({ id: 1, traderCode })

it.each([
  { form: formFrom(), matches: [KONG, QIN], result: ['秦家旺', '100101'] }, // only QIN has the typed number
  { form: formWith('100103'), matches: [QIN], result: ['秦家旺', '100103'] },
  { form: { ...formFrom(), contactName: '小秦' }, matches: [QIN], result: ['小秦', '100101'] },
  { form: formFrom(), matches: [], result: ['', ''] },
])('fills in missing fields from the phone number: $result', ({ form, matches, result }) => {
  const typed = { ...form, phone: QIN.phone }
  const { contactName, traderCode } = merchantBody({ ...typed, ...patchForMatches(matches, typed) })
  expect([contactName, traderCode]).toEqual(result)
})

it.each([
  { name: 'what the former number had filled in', change: {}, result: ['', ''] },
  { name: 'except for a name that was typed since', change: { contactName: '小秦' }, result: ['小秦', ''] },
])('clears fields when the phone number changes: $name', ({ change, result }) => {
  const typed = { ...formFrom(), phone: QIN.phone }
  const form = { ...typed, ...patchForMatches([QIN], typed), ...change }
  // `patchForPhone` empties the contact name but leaves `trader` alone. The code becomes '' in
  // `merchantBody`, since 13800000021 is not the number stored with it.
  const { contactName, traderCode } = merchantBody({ ...form, ...patchForPhone(KONG.phone, form) })
  expect([contactName, traderCode]).toEqual(result)
})

// A stall name has no bearing on the code. Names are compared without outer spaces, so '秦记蔬菜 '
// still counts as the same merchant.
it.each([
  [{ stallName: '临时棚' }, '100101'],
  [{ merchantName: '秦记蔬菜 ' }, '100101'],
  [{ merchantName: '老李摊' }, ''],
  [{ phone: '13911112222' }, ''],
])('after a lookup and the change %o, sends the code "%s"', (change, traderCode) => {
  expect(merchantBody({ ...formFromMatch(QIN), ...change }).traderCode).toBe(traderCode)
})

// `patchForMatches` stores the code with an empty merchant name, so only a change of number can
// invalidate it.
it('keeps the code from the phone number when the user adds a name', () => {
  const typed = { ...formFrom(), phone: QIN.phone }
  const form = { ...typed, ...patchForMatches([QIN], typed), merchantName: '秦记' }
  expect(merchantBody(form).traderCode).toBe('100101')
})
