/*
 * Checks how a phone number brings a contact name and company code into the merchant form, and how
 * they leave it when the number changes. The functions return partial forms, which the tests
 * spread over the form, so a field that is not returned keeps its value.
 */
import { expect, it } from 'vitest'
import { broughtBy, formFromMatch, merchantForm, withPhone } from './merchant-form'

const QIN = { phone: '13800000001', contactName: '秦家旺', tenantCode: '100101', traderName: '秦记蔬菜' }
const KONG = { phone: '13800000021', contactName: '孔庆岭', tenantCode: '100104' }

// The second and third rows each fill in one of the two fields beforehand. That one has to stay
// while the other is brought in.
it.each([
  { form: {}, matches: [KONG, QIN], result: ['秦家旺', '100101'] }, // the very number, not the first one
  { form: { traderCode: '100103' }, matches: [QIN], result: ['秦家旺', '100103'] },
  { form: { contactName: '小秦' }, matches: [QIN], result: ['小秦', '100101'] },
  { form: {}, matches: [], result: ['', ''] },
])('a number brings to $form what is missing: $result', ({ form, matches, result }) => {
  const typed = { ...merchantForm(), phone: QIN.phone, ...form }
  const { contactName, traderCode } = { ...typed, ...broughtBy(matches, typed) }
  expect([contactName, traderCode]).toEqual(result)
})

it.each([
  { name: 'what a number has brought', change: {}, result: ['', ''] },
  { name: 'but for a name that was typed since', change: { contactName: '小秦' }, result: ['小秦', ''] },
])('$name goes with it', ({ change, result }) => {
  const typed = { ...merchantForm(), phone: QIN.phone }
  const form = { ...typed, ...broughtBy([QIN], typed), ...change }
  // No matches are looked up for the new number, so the result is an empty field and not the data
  // of KONG.
  const { contactName, traderCode } = { ...form, ...withPhone(KONG.phone, form) }
  expect([contactName, traderCode]).toEqual(result)
})

// Unlike a code brought by a typed number, this one survives a change of number, even to ''.
it('a merchant who was looked up stays the same one under another number', () => {
  const form = formFromMatch(QIN)
  expect({ ...form, ...withPhone('', form) }).toMatchObject({ merchantName: '秦记蔬菜', traderCode: '100101' })
})
