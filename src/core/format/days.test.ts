/*
 * Checks how the day is cut from a date-time and how days are counted across months and years.
 */
import { expect, it } from 'vitest'
import { dayAfter, dayOf } from './days'

const at = (day: string) => new Date(`${day}T23:59:00`)

it.each([
  { time: '2026-12-31 04:30:00', day: '2026-12-31' },
  { time: '2026-12-31T04:30:00', day: '2026-12-31' },
  { time: '2026-1-5 04:30', day: '2026-1-5' },
  { time: null, day: '' },
])('$time is on the day "$day"', ({ time, day }) => {
  expect(dayOf(time)).toBe(day)
})

// 1 March minus one day is day 0 of March, which `Date` turns into 29 February in 2028.
it.each([
  { from: '2026-12-31', days: 1, day: '2027-01-01' },
  { from: '2028-03-01', days: -1, day: '2028-02-29' },
  { from: '2026-05-10', days: -7, day: '2026-05-03' },
])('$days days from $from are $day', ({ from, days, day }) => {
  expect(dayAfter(days, at(from))).toBe(day)
})
