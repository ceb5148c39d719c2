/*
 * Checks two lookups by key, including keys without an entry: "last-year" gives 0 days, and an
 * empty role gives the merchant.
 */
import { expect, it } from 'vitest'
import { logisticsDemoRole, presetDays } from './logistics-const'

it.each([
  ['yesterday', -1],
  ['d7', 7],
  ['all', 365],
  ['last-year', 0],
])('asks for the preset "%s" with %i days', (key, days) => {
  expect(presetDays(key)).toBe(days)
})

it('takes an unknown role for the shipper', () => {
  expect(logisticsDemoRole('driver_long')).toMatchObject({ role: 'driver', driverType: 'LONG_HAUL' })
  expect(logisticsDemoRole('').role).toBe('merchant')
})
