/*
 * Checks the first and last day that reportDays gives, with the clock passed in.
 */
import { expect, it } from 'vitest'
import { reportDays } from './report-periods'

it.each([
  ['7d', 'included', { startTime: '2026-05-04', endTime: '2026-05-10' }],
  ['7d', 'extra', { startTime: '2026-05-03', endTime: '2026-05-10' }],
  ['90d', 'extra', { startTime: '2026-02-09', endTime: '2026-05-10' }],
  ['all', 'included', {}],
] as const)('calculates the days of period %s, today %s', (period, today, days) => {
  // Month 4 is May. At 00:30 in China, the UTC date is still 9 May.
  expect(reportDays(period, today, new Date(2026, 4, 10, 0, 30))).toEqual(days)
})
