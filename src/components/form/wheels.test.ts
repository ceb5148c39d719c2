/*
 * Checks the wheel functions with plain strings, without rendering a picker. Limits are compared
 * as text prefixes, so the cases lie close to a limit or across a change of year, month or hour.
 */
import { describe, expect, it } from 'vitest'
import { nearest, splitParts, wheelsOf } from './wheels'

const NONE = { first: '', last: '' }

describe('the wheels of a day', () => {
  const limits = { first: '2026-12-30', last: '2027-02-03' }

  it.each([
    { day: '2026-12-31', months: ['12'], days: ['30', '31'] },
    { day: '2027-02-01', months: ['01', '02'], days: ['01', '02', '03'] },
  ])('offer the months and days that fit $day', ({ day, months, days }) => {
    expect(wheelsOf('day', day, limits).map(({ choices }) => choices)).toEqual([['2026', '2027'], months, days])
  })

  it('know the leap years', () => {
    // Index 2 is the wheel of days, after year and month.
    expect(wheelsOf('day', '2028-02-01', NONE)[2]!.choices).toHaveLength(29)
  })
})

it('keeps the minutes of the last hour within the limit', () => {
  // Hour 04 allows 00 and 01 only; with 03 chosen, the single minute would be 59.
  const [hours, minutes] = wheelsOf('hour', '04:00', { first: '03:59', last: '04:01' })
  expect(hours!.choices).toEqual(['03', '04'])
  expect(minutes!.choices).toEqual(['00', '01'])
})

// In turn: a time after the day is cut off, 31 February shrinks to the 28th, and a day beyond the
// last or before the first limit becomes that limit.
it.each([
  { turned: '2026-12-31T04:30:00', limits: NONE, day: '2026-12-31' },
  { turned: '2026-02-31', limits: NONE, day: '2026-02-28' },
  { turned: '2027-12-20', limits: { first: '', last: '2027-01-10' }, day: '2027-01-10' },
  { turned: '2026-01-01', limits: { first: '2026-12-31', last: '' }, day: '2026-12-31' },
])('moves $turned to the nearest allowed day $day', ({ turned, limits, day }) => {
  expect(nearest('day', splitParts('day', turned), limits)).toBe(day)
})
