/*
 * Checks the forms for proposing a version of the terms and for renewing an agreement: how they
 * are filled, when they are valid and what is sent. Plain objects stand for the agreement and its
 * versions, newest first, so no page or backend is needed. Each case varies one shared agreement
 * in mode 1, with price 2.8 and quantity 90000.
 */
import { expect, it } from 'vitest'
import type { Agreement } from '@/api/agreements'
import { validate } from '@/core/form/validators'
import { isProposed, PROPOSAL_RULES, proposalFormFrom, proposalBody, renewalFormFrom, renewalRules } from './forms'

const agreement: Agreement = { agreementId: 1, agreementStatus: 0, agreementMode: 1, execPrice: 2.8, totalQty: 90000 }

it("starts a proposal with the agreement's price and the other terms of the current version", () => {
  // The price differs on purpose: the form takes the agreement's 2.8, not 2.75, but the version's
  // 80000, not 90000. The version has no end date, so that comes from the agreement.
  const current = { termId: 5, termStatus: 2, execPrice: 2.75, totalQty: 80000, startDate: '2027-01-05 00:00:00' }
  const proposal = proposalFormFrom({ agreement: { ...agreement, endDate: '2027-03-29' }, terms: [current] })
  expect(proposal).toEqual({
    execPrice: '2.8',
    totalQty: '80000',
    startDate: '2027-01-05',
    endDate: '2027-03-29',
    termsText: '',
  })
})

it('sends no days and no text if the user has left them empty', () => {
  const proposal = proposalFormFrom({ agreement, terms: [] })
  // Going through JSON drops the undefined days, as sending would, while a null text stays.
  expect(JSON.parse(JSON.stringify(proposalBody(1, proposal)))).toEqual({
    agreementId: 1,
    execPrice: 2.8,
    totalQty: 90000,
    termsText: null,
  })
  // Both fields are invalid here; the message is the price's, whose rule comes first.
  expect(validate({ ...proposal, execPrice: '0', totalQty: '' }, PROPOSAL_RULES).message).toBe('请填写本版执行价')
})

// '2.80' and 2.8 are the same price, and a null text is the same as an empty one. A version by the
// other side never counts, even with equal values.
it.each([
  { change: {}, is: true },
  { change: { execPrice: '2.80', termsText: null }, is: true },
  { change: { mine: false }, is: false },
  { change: { endDate: '2027-06-30 00:00:00' }, is: false },
  { change: { termsText: '台风停运顺延' }, is: false },
])('counts the newest version with $change as proposed already: $is', ({ change, is }) => {
  const days = { startDate: '2027-01-05', endDate: '2027-03-29' }
  const form = { ...days, execPrice: '2.8', totalQty: '80000', termsText: '' }
  // The stored start has a time and the form's has none, so each case also needs times to be
  // ignored.
  const newest = { ...form, termId: 5, termStatus: 0, mine: true, startDate: '2027-01-05 00:00:00' }
  expect(isProposed({ agreement, terms: [{ ...newest, ...change }] }, form)).toBe(is)
})

// 2028 is a leap year: the day after 28 February is the 29th, and since 2029 has no such day, the
// year ends on 1 March.
it.each([
  { endDate: '2027-02-28', next: ['2027-03-01', '2028-03-01'] },
  { endDate: '2028-02-28 00:00:00', next: ['2028-02-29', '2029-03-01'] },
  { endDate: undefined, next: ['', ''] },
])('renews an agreement that ends on $endDate for $next', ({ endDate, next }) => {
  const renewal = renewalFormFrom({ ...agreement, endDate })
  expect([renewal.startDate, renewal.endDate]).toEqual(next)
})

// The renewal starts on 2027-03-01, so an end on that same day is refused: it has to be later.
it.each([
  { change: { endDate: '' }, message: '请选择新合约的起止日' },
  { change: { endDate: '2027-03-01' }, message: '到期日要晚于起始日' },
  { change: { totalQty: '0' }, message: '请填写新合约总量' },
  { change: { execPrice: '' }, message: '固定执行价模式必须填写执行价' },
  { change: { execPrice: '' }, mode: 2, message: '' },
])('checks a renewal with $change in mode $mode: "$message"', ({ change, mode = 1, message }) => {
  const renewal = { ...renewalFormFrom({ ...agreement, endDate: '2027-02-28' }), ...change }
  expect(validate(renewal, renewalRules({ ...agreement, agreementMode: mode })).message).toBe(message)
})
