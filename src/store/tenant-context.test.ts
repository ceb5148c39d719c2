/*
 * Checks that the tenant context is fetched once per company, follows a switch and is empty after
 * the session. The two queued answers are used up in order, which shows how many requests were
 * sent.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { answering, connectDemo } from '../../tests/demo'
import { useOrgStore } from './org'
import { currentTenantContext, loadTenantContext } from './tenant-context'
import { useUserStore } from './user'

vi.mock('@/platform/messages')

const PATH = 'app/auth/onboarding-status'

it('loads the context once for each company, and clears it with the session', async () => {
  setActivePinia(createPinia())
  const { once } = connectDemo('01')
  once(PATH, answering({ tenantType: 3, subject_type: '2' }))
  once(PATH, answering({ tenantType: 4 }))
  // If the second call sent its own request, it would use up the answer meant for the other
  // company.
  await Promise.all([loadTenantContext(), loadTenantContext()])
  expect(currentTenantContext.value).toMatchObject({ tenantCode: '100101', tenantType: '3', subjectType: '2' })

  await useOrgStore().switchTo({ id: '100102', tenantCode: '100102' })
  await loadTenantContext()
  // The second answer has no subject type, so '' shows that the first company's "2" was not
  // carried over.
  expect(currentTenantContext.value).toMatchObject({ tenantCode: '100102', tenantType: '4', subjectType: '' })

  useUserStore().clear()
  await loadTenantContext()
  expect(currentTenantContext.value).toEqual({ token: '', tenantCode: '', tenantType: '', subjectType: '' })
})
