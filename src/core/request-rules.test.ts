import { expect, it } from 'vitest'
import { isWriteMethod, shouldRetry } from './request-rules'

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
