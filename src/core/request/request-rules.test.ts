/*
 * Tables for the pure rules that requests rely on: when to retry, which methods write, and how an
 * answer's fields are brought into one format.
 */
import { expect, it } from 'vitest'
import { isWriteMethod, shouldRetry, normalizeResponse } from './request-rules'

it.each([
  [{ errMsg: 'request:fail timeout' }, true],
  [{ errMsg: 'Network error' }, true],
  [{ errMsg: 'request:fail 404' }, false],
  [{ errMsg: 'request:fail 14041' }, true],
  [{ errMsg: 'request:ok' }, false],
  [{ errMsg: '' }, false],
  [undefined, true],
])('retries after %o: %s', (failure, expected) => {
  expect(shouldRetry(failure)).toBe(expected)
})

it('tells writes from reads', () => {
  expect(['patch', 'POST', 'GET', undefined].map(isWriteMethod)).toEqual([true, true, false, false])
})

/**
 * Months count from 0, so 11 is December. Both dates are built in local time, as `toTimeString`
 * also reads them.
 */
const MORNING = new Date(2026, 11, 31, 4, 30, 7).getTime()
const MIDNIGHT = new Date(2027, 0, 1).getTime()

// The field name decides first: `code` in lower case does not match `Code` and stays a number,
// while `contactPhone` becomes text. `time: 430` has the name of a time but is not above 1e12, and
// `id` is large enough but has no such name, so both stay.
it.each([
  { answer: { contactPhone: 13800000001, code: 200 }, normal: { contactPhone: '13800000001', code: 200 } },
  { answer: { content: 100101 }, normal: { content: '100101' } },
  { answer: [{ tenantCode: 100101, total: 2 }, null], normal: [{ tenantCode: '100101', total: 2 }] },
  { answer: { shop: { rows: [null], phone: null } }, normal: { shop: { rows: [], phone: null } } },
  { answer: { ids: [7, 8], urls: [null, 'b.png'] }, normal: { ids: [7, 8], urls: [null, 'b.png'] } },
  {
    answer: { createTime: MORNING, endDate: MIDNIGHT },
    normal: { createTime: '2026-12-31 04:30:07', endDate: '2027-01-01' },
  },
  { answer: { serverTime: MORNING, id: MORNING, time: 430 }, normal: { serverTime: MORNING, id: MORNING, time: 430 } },
  { answer: null, normal: null },
])('turns $answer into $normal', ({ answer, normal }) => {
  expect(normalizeResponse<unknown>(answer)).toEqual(normal)
})
