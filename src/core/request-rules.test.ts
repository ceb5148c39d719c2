/*
 * Tables of inputs and expected results for the rules on retries, write methods and the format of
 * answers. Each row is a test of its own.
 */
import { expect, it } from 'vitest'
import { isWriteMethod, shouldRetry, normalized } from './request-rules'

// "14041" contains "404", but with digits on both sides, so it does not count as a 4xx status and
// a retry is allowed. An empty message names no network failure, whereas a missing failure object
// returns true at once.
it.each([
  [{ errMsg: 'request:fail timeout' }, true],
  [{ errMsg: 'Network error' }, true],
  [{ errMsg: 'request:fail 404' }, false],
  [{ errMsg: 'request:fail 14041' }, true],
  [{ errMsg: 'request:ok' }, false],
  [{ errMsg: '' }, false],
  [undefined, true],
])('after %o another try may help: %s', (failure, expected) => {
  expect(shouldRetry(failure)).toBe(expected)
})

it('tells writes from questions', () => {
  expect(['patch', 'POST', 'GET', undefined].map(isWriteMethod)).toEqual([true, true, false, false])
})

it.each([
  { answer: { contactPhone: 13800000001, code: 200 }, normal: { contactPhone: '13800000001', code: 200 } },
  { answer: [{ tenantCode: 100101, total: 2 }, null], normal: [{ tenantCode: '100101', total: 2 }] },
  { answer: { shop: { rows: [null], phone: null } }, normal: { shop: { rows: [], phone: null } } },
  { answer: { ids: [7, 8], urls: [null, 'b.png'] }, normal: { ids: [7, 8], urls: [null, 'b.png'] } },
  { answer: null, normal: null },
])('takes $answer for $normal', ({ answer, normal }) => {
  expect(normalized<unknown>(answer)).toEqual(normal)
})
