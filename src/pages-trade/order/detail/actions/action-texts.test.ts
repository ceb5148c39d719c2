/*
 * Checks the two texts about money that is still owed: the one that holds back a shipment and the
 * one about what follows a delivery. Each row changes one condition of an unpaid order, such as
 * credit, timing or payment status.
 */
import { expect, it } from 'vitest'
import { missingPaymentText, receiptText } from './action-texts'

it.each([
  { order: { payTiming: 2, unpaidAmount: '590.00' }, missing: '「卖方确认后付款」' },
  { order: { payTiming: 1, unpaidAmount: 590, payStatus: 1 }, missing: '「当场结清」' },
  { order: { payTiming: 3, unpaidAmount: 590 }, missing: '' },
  { order: { payTiming: 2, unpaidAmount: 590, isCredit: 1 }, missing: '' },
  { order: { payTiming: 2, unpaidAmount: 590, payStatus: 2 }, missing: '' },
  { order: { payTiming: 2, unpaidAmount: 0 }, missing: '' },
])('says before shipping that $order lacks a payment: "$missing"', ({ order, missing }) => {
  const text = missingPaymentText({ id: 1, ...order })
  // The first seven characters, '本单付款方式为', precede the quoted payment term.
  expect(text.slice(7, 7 + missing.length)).toBe(missing)
  // Needed for the rows without a missing payment, where the slice above is empty whatever the
  // text says.
  expect(text.includes('￥590.00')).toBe(missing !== '')
})

// The first row has both a number of days and a due date: the days win.
it.each([
  [{ unpaidAmount: 100, isCredit: 1, creditDays: 7, creditDueDate: '2027-01-07' }, '账期自签收日起算 7 天'],
  [{ unpaidAmount: 100, isCredit: 1, creditDueDate: '2027-01-07' }, '约定到期日 2027-01-07'],
  [{ unpaidAmount: 100, isCredit: 1 }, '到期日以双方约定为准'],
  [{ unpaidAmount: 100, payTiming: 3 }, '请及时结清货款'],
  [{ unpaidAmount: 0, isCredit: 1, creditDays: 7 }, '签收后订单完成。'],
  [{ unpaidAmount: 100, payTiming: 2 }, '签收后订单完成。'],
])('says what happens after the delivery of %o: %s', (order, text) => {
  expect(receiptText({ id: 1, ...order })).toContain(text)
})
