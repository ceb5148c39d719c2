/*
 * Checks how the companies a user may publish for become a mode and a default company. The tests
 * replace the answer to one request where they need a certain list or a failure, and otherwise use
 * the demo back end's own companies.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { setStored } from '@/platform/storage'
import { answering, connectDemo, offline } from '../../tests/demo'
import { clearPublishTenantCache, rememberPublishTenant, resolvePublishTenant } from './publish-tenants'

vi.mock('@/platform/messages')

const PATH = 'app/auth/publish-tenants'
const [FIRST, SECOND] = [{ tenantCode: '100101' }, { tenantCode: '100102' }]

// The cache belongs to the module, so without this a test would get the list that the one before
// it loaded.
beforeEach(clearPublishTenantCache)

// An entry without a code is dropped before counting, so two companies can still give "auto". A
// numeric code comes out as a string.
it.each([
  { companies: [], choice: { mode: 'none', tenantCode: '', defaultTenantCode: '', list: [] } },
  {
    companies: [{ companyName: '没有编号' }, FIRST],
    choice: { mode: 'auto', tenantCode: '100101', defaultTenantCode: '100101', list: [FIRST] },
  },
  {
    companies: [{ tenantCode: 100101 }],
    choice: { mode: 'auto', tenantCode: '100101', defaultTenantCode: '100101', list: [FIRST] },
  },
  {
    companies: [FIRST, SECOND],
    choice: { mode: 'pick', tenantCode: '', defaultTenantCode: '100101', list: [FIRST, SECOND] },
  },
])('decides whether the user has to choose among $companies', async ({ companies, choice }) => {
  connectDemo('01').once(PATH, answering(companies))
  expect(await resolvePublishTenant('supply')).toEqual(choice)
})

it('preselects the company that the same user has chosen last for the same kind of publication', async () => {
  connectDemo('01')
  const offered = async (entry: 'supply' | 'supplyBid') => (await resolvePublishTenant(entry)).defaultTenantCode
  rememberPublishTenant('supply', SECOND.tenantCode)
  // Choices are stored per entry: "supplyBid" has none yet and falls back to the first company.
  expect([await offered('supply'), await offered('supplyBid')]).toEqual(['100102', '100101'])

  // The remembered choice carries the user's id, which no longer matches.
  setStored('userInfo', { userId: 'somebody else' })
  expect(await offered('supply')).toBe('100101')
})

it('leaves the decision to the back end if the companies fail to load, and loads them again next time', async () => {
  connectDemo('01').once(PATH, offline)
  expect((await resolvePublishTenant('supply')).mode).toBe('fail-open')
  // Only the first request was set to fail. "pick" shows that the failure was not cached.
  expect((await resolvePublishTenant('supply')).mode).toBe('pick')
})

it('sends no request for a guest, as the refusal would open the login page', async () => {
  connectDemo()
  // A request that was sent and failed would give "fail-open", so "none" also shows that none was
  // attempted.
  expect((await resolvePublishTenant('supply')).mode).toBe('none')
})
