/*
 * Checks the text for a range, a single day, a range with one open end, and no limit at all.
 */
import { expect, it } from 'vitest'
import { dayRangeText } from './day-filter'

it.each([
  ['2026-12-01', '2026-12-31', '2026-12-01 至 2026-12-31'],
  ['2026-12-01', '2026-12-01', '2026-12-01'],
  ['2026-12-01', '', '2026-12-01 起'],
  ['', '2026-12-31', '截至 2026-12-31'],
  ['', '', ''],
])('names the days from "%s" to "%s"', (beginDate, endDate, text) => {
  expect(dayRangeText({ beginDate, endDate })).toBe(text)
})
