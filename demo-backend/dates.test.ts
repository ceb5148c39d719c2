/*
 * Checks how `resolveDates` replaces relative dates in a record, and that it leaves other digits
 * alone.
 */
import { expect, it } from 'vitest'
import { resolveDates } from './dates'

it.each([
  ['-2d 04:30', '2026-12-29 04:30:00'],
  ['+7d', '2027-01-07'],
  ['-35m', '2026-12-30 23:45:00'],
  ['DD{-2}001', 'DD20261229001'],
  ['{+1d} 早上5点前到', '2027-01-01 早上5点前到'],
  ['13800000001', '13800000001'],
])('resolves %s to %s', (text, date) => {
  // So soon after midnight that "-35m" falls on the day before.
  const startOfDay = new Date(2026, 11, 31, 0, 20)
  expect(resolveDates([{ text }], startOfDay)).toEqual([{ text: date }])
})
