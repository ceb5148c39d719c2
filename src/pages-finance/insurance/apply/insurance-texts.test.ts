/*
 * Checks the limits of the warning before a policy ends.
 */
import { expect, it, vi } from 'vitest'
import { daysLeftNotice } from './insurance-texts'

it.each([
  ['2026-12-31', '即将到期，剩余 0 天'],
  ['2027-01-01', '即将到期，剩余 1 天'],
  ['2027-01-30T23:59:59', '即将到期，剩余 30 天'],
  ['2027-01-31', ''],
  ['2026-12-30', ''],
  [null, ''],
])('for a policy until %s, shows the warning "%s" on 2026-12-31', (effectiveTo, text) => {
  // The clock stands in the early morning, so a policy that ends today still has 0 days left.
  vi.useFakeTimers({ now: new Date(2026, 11, 31, 4, 30) })
  expect(daysLeftNotice({ policyNo: 'BX1', effectiveTo })).toBe(text)
  vi.useRealTimers()
})
