import { expect, it } from 'vitest'
import { broughtBy, formFromMatch, merchantForm, merchantFrom, withPhone } from './merchant-form'

const QIN = { phone: '13800000001', contactName: '秦家旺', tenantCode: '100101', traderName: '秦记蔬菜' }
const KONG = { phone: '13800000021', contactName: '孔庆岭', tenantCode: '100104' }

const known = (traderCode: string) => merchantForm({ id: 1, traderCode })

it.each([
  { form: merchantForm(), matches: [KONG, QIN], result: ['秦家旺', '100101'] }, // the one with this number
  { form: known('100103'), matches: [QIN], result: ['秦家旺', '100103'] },
  { form: { ...merchantForm(), contactName: '小秦' }, matches: [QIN], result: ['小秦', '100101'] },
  { form: merchantForm(), matches: [], result: ['', ''] },
])('fills in missing fields from the phone number: $result', ({ form, matches, result }) => {
  const typed = { ...form, phone: QIN.phone }
  const { contactName, traderCode } = merchantFrom({ ...typed, ...broughtBy(matches, typed) })
  expect([contactName, traderCode]).toEqual(result)
})

it.each([
  { name: 'what a number has brought', change: {}, result: ['', ''] },
  { name: 'but for a name that was typed since', change: { contactName: '小秦' }, result: ['小秦', ''] },
])('clears fields when the phone number changes: $name', ({ change, result }) => {
  const typed = { ...merchantForm(), phone: QIN.phone }
  const form = { ...typed, ...broughtBy([QIN], typed), ...change }
  const { contactName, traderCode } = merchantFrom({ ...form, ...withPhone(KONG.phone, form) })
  expect([contactName, traderCode]).toEqual(result)
})

it.each([
  [{ stallName: '临时棚' }, '100101'],
  [{ merchantName: '秦记蔬菜 ' }, '100101'],
  [{ merchantName: '老李摊' }, ''],
  [{ phone: '13911112222' }, ''],
])('after a lookup and the change %o, sends the code "%s"', (change, traderCode) => {
  expect(merchantFrom({ ...formFromMatch(QIN), ...change }).traderCode).toBe(traderCode)
})

it('keeps the code from the phone number when the user adds a name', () => {
  const typed = { ...merchantForm(), phone: QIN.phone }
  const form = { ...typed, ...broughtBy([QIN], typed), merchantName: '秦记' }
  expect(merchantFrom(form).traderCode).toBe('100101')
})
