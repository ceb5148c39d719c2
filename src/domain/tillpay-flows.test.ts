/*
 * Checks the start and end times requested for an account's transactions, by day as for farmers
 * and by minute as for brokers.
 */
import { expect, it } from 'vitest'
import { ALL_FLOWS, flowTimes } from './tillpay-flows'

/**
 * Month 11 is December. The 12 seconds show that "day" keeps them in the end time and "minute"
 * writes 00.
 */
const NOW = new Date(2026, 11, 10, 15, 42, 12)

// Today counts as one of the days, so period 7 goes back six days, from 10 to 4 December.
it.each([
  [{ period: '7' }, '2026-12-04 00:00:00 to 2026-12-10 15:42:12', '2026-12-04 15:42:00 to 2026-12-10 15:42:00'],
  [{ period: 'month' }, '2026-12-01 00:00:00 to 2026-12-10 15:42:12', '2026-12-01 00:00:00 to 2026-12-10 15:42:00'],
  [{ period: '90' }, '2026-09-12 00:00:00 to 2026-12-10 15:42:12', '2026-09-12 15:42:00 to 2026-12-10 15:42:00'],
  [{ period: 'all' }, 'undefined to undefined', 'undefined to undefined'],
] as const)('requests the times of %o', (range, ofFarmer, ofBroker) => {
  const text = (by: 'day' | 'minute') => {
    const { startTime, endTime } = flowTimes({ ...ALL_FLOWS, ...range }, by, NOW)
    return `${startTime} to ${endTime}`
  }
  expect([text('day'), text('minute')]).toEqual([ofFarmer, ofBroker])
})

it('requests chosen days or times', () => {
  const days = { period: 'custom', begin: '', end: '2026-12-10' } as const
  // toEqual treats a startTime of undefined like a missing one.
  expect(flowTimes(days, 'day')).toEqual({ endTime: '2026-12-10 23:59:59' })
  const times = { period: 'custom', begin: '2026-12-10 00:00', end: '2026-12-10 23:59' } as const
  expect(flowTimes(times, 'minute')).toEqual({ startTime: '2026-12-10 00:00:00', endTime: '2026-12-10 23:59:00' })
})
