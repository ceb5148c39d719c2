/*
 * Checks the texts for the period of the figures, from a single day to many years.
 */
import { expect, it } from 'vitest'
import { rangeTextsOf } from './range-texts'

const range = (start: string, end: string, more = {}) => ({ start, end, text: '所选区间', days: 7, ...more })

// Within one year, the short text leaves the year out. With `all`, 365 days or a start in 2000,
// only the years remain. Without an end, the range's own `text` is used.
it.each([
  { range: range('2026-12-26 00:00:00', '2026-12-26 23:59:59', { days: 1 }), short: '12-26', bar: '2026-12-26' },
  { range: range('2026-12-20', '2026-12-26'), short: '12-20 至 12-26' },
  { range: range('2025-12-28', '2026-01-03', { days: null }), short: '2025-12-28 至 2026-01-03' },
  { range: range('2025-03-01', '2026-12-26', { all: true }), short: '2025 至 2026' },
  { range: range('2025-12-27', '2026-12-26', { days: '365' }), short: '2025 至 2026' },
  { range: range('2000-01-01', '2026-12-26', { days: 30 }), short: '2000 至 2026' },
  { range: { start: '2026-12-20', text: '本周' }, short: '本周', deadline: '本周' },
  { range: null, short: '', deadline: '—' },
])('formats $range as "$short"', ({ range, short, bar = short, deadline = '2026' }) => {
  const texts = rangeTextsOf(range)
  expect([texts.rangeShort, texts.rangeBar]).toEqual([short, bar])
  // Only a part of the deadline is compared: the year 2026, unless the case names another text.
  expect(texts.deadlineText).toContain(deadline)
})
