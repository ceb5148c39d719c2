/*
 * Checks what is left of an instalment, which ones count as overdue, and why a repayment has not
 * arrived.
 */
import { expect, it } from 'vitest'
import { notArrivedText, overdueCount, restOf } from './repay-texts'

// Plain subtraction of 999.9 from 1000.1 would miss 0.2 slightly. A settled status leaves 0, even
// if less was paid than was due.
it.each([
  { totalAmount: 1000.1, paidAmount: 999.9, rest: 0.2 },
  { totalAmount: '1000', paidAmount: '400', rest: 600 },
  { totalAmount: 100, paidAmount: null, rest: 100 },
  { status: '30', totalAmount: 100, paidAmount: 90, rest: 0 },
  { status: 50, totalAmount: 100, paidAmount: 0, rest: 0 },
])('leaves $rest of $totalAmount to pay after $paidAmount, with the status $status', ({ rest, ...plan }) => {
  expect(restOf({ planId: 1, ...plan })).toBe(rest)
})

it('counts instalments as overdue by their status, not by their days', () => {
  // The third plan is 3 days late but has status 20, so it must not count.
  const plans = [{ status: 40 }, { status: '40' }, { status: 20, overdueDays: 3 }]
  expect(overdueCount(plans.map((plan, planId) => ({ planId, ...plan })))).toBe(2)
})

it.each([
  ['10', '待银行/财务确认到账，确认后才算还清'],
  [30, ''],
  [null, ''],
  ['40', '渠道扣款失败，请重新还款'],
])('explains a repayment with the status %s: "%s"', (status, text) => expect(notArrivedText(status)).toBe(text))
