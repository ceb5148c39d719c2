/*
 * Checks how the logistics store combines the role a page asks for, the identity from the back end
 * and what the storage kept from an earlier run. Answers queued with `once` decide whether a
 * request succeeds, fails or comes late. The store's state then shows whether the answer was used.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import type { LogisticsRole } from '@/api/logistics'
import { bumpDataEpoch } from '@/core/session/data-epoch'
import { getStored, setStored } from '@/platform/storage'
import { connectDemo, lateAnswer, offline } from '../../tests/demo'
import { useLogisticsStore } from './logistics'

vi.mock('@/platform/messages')

const IDENTITY = 'app/logistics/identity'

function start(account: string) {
  const demo = connectDemo(account)
  // A new Pinia over the same storage acts like a restart of the app.
  const open = () => {
    setActivePinia(createPinia())
    return useLogisticsStore()
  }
  return { ...demo, open, logistics: open() }
}

it('recognises a driver after a restart, and checks the identity once', async () => {
  const { logistics, open, once } = start('05')
  await logistics.enterRole('driver')
  expect([logistics.driverType, logistics.identity?.name]).toEqual(['LONG_HAUL', '马振川'])

  const restarted = open()
  expect([restarted.driverType, restarted.identity?.name]).toEqual(['LONG_HAUL', '马振川'])
  // An identity from the storage counts as not yet fetched, so this call does send a request. Its
  // failure leaves the stored identity in place.
  once(IDENTITY, offline)
  await restarted.enterRole('driver')
  expect(restarted.identity?.name).toBe('马振川')
  await restarted.enterRole('driver')
  once(IDENTITY, offline)
  await restarted.enterRole('driver') // the identity is known, so nothing is fetched
  await restarted.enterRole('driver', { force: true }) // fetches it, and fails
  expect(restarted.identity?.name).toBe('马振川')
})

it('keeps the driver type that a page has chosen', async () => {
  const { logistics } = start('05')
  // A type given by the page is kept over the one in the answer. The identity still holds the
  // answer's own type, hence the two different values.
  await logistics.enterRole('driver', { type: 'IN_MARKET' })
  expect([logistics.driverType, logistics.identity?.driverType]).toEqual(['IN_MARKET', 'LONG_HAUL'])
  await logistics.enterRole('merchant')
  expect([logistics.driverType, getStored('logistics_driver_type')]).toEqual(['', ''])
})

it('drops the identity when the user changes to another company', async () => {
  const { logistics } = start('01')
  await logistics.enterRole('merchant')
  expect(logistics.identity?.stallNumber).toBe('A12档口')

  // The stored identity belongs to a user together with a company, so another `tenantCode` makes
  // it invalid. The store reads the storage again synchronously when the epoch changes, so nothing
  // has to be awaited.
  setStored('userInfo', { ...(getStored('userInfo') as object), tenantCode: '100102' })
  vi.spyOn(performance, 'now').mockReturnValue(1e9)
  bumpDataEpoch()
  expect(logistics.identity).toBeNull()
})

it('ignores a late answer to an outdated request', async () => {
  const { logistics, once } = start('05')
  const late = lateAnswer()
  once(IDENTITY, late.answer)
  // Not awaited, so that the driver's request starts while this one is still open and makes its
  // ticket outdated.
  const first = logistics.enterRole('merchant', { force: true })
  await logistics.enterRole('driver')
  late.arrive()
  // Without this wait, the check could run before the late answer has been handled, and would
  // prove nothing.
  await first
  expect([logistics.role, logistics.identity?.role]).toEqual(['driver', 'driver'])
})

it.each<[string, LogisticsRole]>([
  ['05', 'driver'],
  ['01', 'merchant'],
  ['10', 'admin'],
])('opens logistics for account %s as %s, even after another role and without a network', async (account, role) => {
  const { logistics, once } = start(account)
  await logistics.enterDefaultRole()
  expect(logistics.role).toBe(role)

  // `enterRole` changes the current role but not `defaultRole`, which is what the offline call
  // below falls back to.
  await logistics.enterRole(role === 'driver' ? 'merchant' : 'driver')
  once(IDENTITY, offline)
  await logistics.enterDefaultRole()
  expect(logistics.role).toBe(role)
})

it("reports a missing vehicle only after the back end's answer", async () => {
  const { logistics, market, once } = start('05')
  once(IDENTITY, offline)
  await logistics.enterRole('driver')
  // After a failure there is no identity, but also no fetch time, so the vehicle is not reported
  // as missing.
  expect(logistics.lacksVehicle).toBe(false)
  for (const vehicle of market.vehicles) vehicle.enabled = 0
  await logistics.enterRole('driver')
  expect(logistics.lacksVehicle).toBe(true)
})
