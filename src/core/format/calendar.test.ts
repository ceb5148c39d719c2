/*
 * Checks month boundaries and month names across year ends and months of different length.
 */
import { expect, it } from 'vitest'
import { daysOfMonth, monthName } from './calendar'

const at = (day: string) => new Date(`${day}T23:59:00`)

// From 31 January, month 1 is built from day 1 and day 0 of March, so the 31 never spills over
// into March.
it.each([
  { from: '2026-01-31', month: -1, days: ['2025-12-01', '2025-12-31'] },
  { from: '2026-01-31', month: 1, days: ['2026-02-01', '2026-02-28'] },
  { from: '2026-12-15', month: 0, days: ['2026-12-01', '2026-12-31'] },
])('finds the first and last day of month $month, counted from $from: $days', ({ from, month, days }) => {
  expect(daysOfMonth(month, at(from))).toEqual(days)
})

it('names a month without a leading zero', () => {
  expect(['2026-03', '2026-12'].map(monthName)).toEqual(['2026年3月', '2026年12月'])
})
