/*
 * Checks the day helpers with fixed dates, passing the current time in where a helper counts from
 * it.
 */
import { expect, it } from 'vitest'
import { dayAfter, dayOf, daysOfMonth, monthName } from './days'

/**
 * Without an offset, the string is local time. One minute before midnight, a helper that counted
 * in UTC would land on the next day anywhere west of Greenwich.
 */
const at = (day: string) => new Date(`${day}T23:59:00`)

it.each([
  { time: '2026-12-31 04:30:00', day: '2026-12-31' },
  { time: '2026-12-31T04:30:00', day: '2026-12-31' },
  { time: '2026-1-5 04:30', day: '2026-1-5' },
  { time: null, day: '' },
])('$time is on the day "$day"', ({ time, day }) => {
  expect(dayOf(time)).toBe(day)
})

it.each([
  { from: '2026-12-31', days: 1, day: '2027-01-01' },
  { from: '2028-03-01', days: -1, day: '2028-02-29' },
  { from: '2026-05-10', days: -7, day: '2026-05-03' },
])('$days days from $from are $day', ({ from, days, day }) => {
  expect(dayAfter(days, at(from))).toBe(day)
})

// Counting months from 31 January must not overflow: 31 February would become 3 March.
it.each([
  { from: '2026-01-31', month: -1, days: ['2025-12-01', '2025-12-31'] },
  { from: '2026-01-31', month: 1, days: ['2026-02-01', '2026-02-28'] },
  { from: '2026-12-15', month: 0, days: ['2026-12-01', '2026-12-31'] },
])('month $month from $from has the days $days', ({ from, month, days }) => {
  expect(daysOfMonth(month, at(from))).toEqual(days)
})

it('names a month without a leading zero', () => {
  expect(['2026-03', '2026-12'].map(monthName)).toEqual(['2026年3月', '2026年12月'])
})
