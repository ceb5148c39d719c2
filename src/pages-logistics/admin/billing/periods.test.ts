/*
 * Checks the list of billing months across a change of year.
 */
import { expect, it } from 'vitest'
import { billingPeriods } from './periods'

it('lists months of the year before if it is January', () => {
  // The 31st also shows that stepping back to November, with its 30 days, neither skips nor
  // repeats a month.
  expect(billingPeriods(new Date(2026, 0, 31)).map(({ value, text, short }) => [value, text, short])).toEqual([
    ['2026-01', '2026年1月', '2026-1月'],
    ['2025-12', '2025年12月', '2025-12月'],
    ['2025-11', '2025年11月', '2025-11月'],
    ['2025-10', '2025年10月', '2025-10月'],
  ])
})
