/*
 * Checks that the list of the user's companies survives a restart through storage, still leads to
 * the right active company after a switch, and is gone once the session ends.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { connectDemo, lateAnswer } from '../../tests/demo'
import { useOrgStore } from './org'
import { findActiveCompany, ownCompanies, useOwnCompanies } from './own-companies'
import { useUserStore } from './user'

vi.mock('@/platform/messages')
// Runs the callback at once, because no page is ever shown here.
vi.mock('@/platform/pages', () => ({ onPageShow: (run: () => void) => run() }))

it("shows the user's companies at once after a restart, and removes them with the session", async () => {
  setActivePinia(createPinia())
  const { once } = connectDemo('01')
  const user = useUserStore()
  const companies = useOwnCompanies()
  const actedFor = (list = companies) => findActiveCompany(list.value, user.userInfo?.tenantCode)?.name
  await ownCompanies.load()
  expect(actedFor()).toContain('秦记')
  await useOrgStore().switchTo({ id: '100102', tenantCode: '100102' })
  expect(actedFor()).toContain('青垄禾')

  // Imports the module afresh, so that it reads storage again. The answer to its request is held
  // back, so the list can only be the stored one. That list was loaded before the switch and loses
  // its marks on reading, which leaves the profile's code, 100102, to decide.
  async function afterNextStart() {
    vi.resetModules()
    once('app/auth/tenants', lateAnswer().answer)
    return (await import('./own-companies')).useOwnCompanies()
  }
  expect(actedFor(await afterNextStart())).toContain('青垄禾')
  user.clear()
  expect([companies.value, (await afterNextStart()).value]).toEqual([[], []])
})
