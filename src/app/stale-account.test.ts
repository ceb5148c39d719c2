import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { resolvePublishTenant } from '@/store/publish-tenants'
import { useUserStore } from '@/store/user'
import { connectDemo } from '../../tests/demo'
import { refreshStaleAccount } from './stale-account'

it('refreshes the rights of a user who returns after half an hour', async () => {
  const { market } = connectDemo('03')
  setActivePinia(createPinia())
  const user = useUserStore()
  expect((await resolvePublishTenant('purchase')).mode).toBe('none')
  market.people.find(({ userId }) => userId === 103)!.roles.push('buyer')
  market.companies.find(({ tenantCode }) => tenantCode === '100109')!.identityRoleIds.push(13)

  await refreshStaleAccount()
  expect(user.hasRole('buyer')).toBe(false)
  vi.setSystemTime(Date.now() + 31 * 60_000)
  await refreshStaleAccount()
  vi.useRealTimers()
  expect(user.hasRole('buyer')).toBe(true)
  expect((await resolvePublishTenant('purchase')).mode).toBe('auto')
})
