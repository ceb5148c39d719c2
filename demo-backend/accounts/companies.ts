/*
 * Serves the companies of the signed-in user: listing them, switching the session between them,
 * reading and editing a profile, and telling which of them may publish. Handlers take the person
 * and the current `tenantCode` from `signedIn`, and look the companies up in the market of the
 * request. Membership is decided by `person.tenants`, which the lookups, the switch and the
 * publisher check share. An edited profile changes the company object in the market itself, so
 * later requests to the same market see it.
 */
import { Hono } from 'hono'
import type { OrgEntry, PublishTenant, TenantContact, TenantProfile } from '@/api/tenants'
import type { Id } from '@/core/format/id'
import { PLATFORM_TENANT_CODE } from '@/domain/applications'
import type { Tour, Write } from '../app'
import { ok, refuse } from '../envelope'
import { companyOf, isSameId, type Company, type Market } from '../market'
import { openSession, signedIn, type Demo, type Session } from '../session'

export const TOUR: Tour[] = [
  { url: '/pages-user/tenant-switch/index' },
  { url: '/pages-user/tenant-switch/index', as: '01' },
  { url: '/pages-user/tenant-switch/index', as: '12', note: '没有企业' },
  { url: '/pages-user/org-switch/index' },
  { url: '/pages-user/org-switch/index', as: '01' },
  { url: '/pages-user/org-switch/index', as: '12', note: '没有组织' },
  { url: '/pages-user/enterprise/profile', as: '01' },
  { url: '/pages-user/enterprise/profile', as: '10', note: '平台账号，只能查看' },
  { url: '/pages-user/enterprise/profile', as: '12', note: '没有企业' },
]

export const WRITES: Write[] = [
  {
    url: '/pages-user/enterprise/profile',
    as: '01',
    fill: { 联系电话: '13900000001', 企业地址: '' },
    tap: ['保 存'],
    // Reads the company back from the market after the save. `result` must keep the order of
    // `contactOf`: name, phone, address.
    look: (market) => contactOf(companyOf(market, '100101')!),
    result: ['秦家旺', '13900000001', ''],
  },
]

function contactOf({ contactUserName, contactPhone, address }: Company) {
  return [contactUserName, contactPhone, address]
}

/** Companies of this `roleId` (采购商) may buy. Those of `SELLER_ROLES` (商户, 种植户, 供货商) may sell. */
const BUYER_ROLE = 13
const SELLER_ROLES = [11, 12, 14]

export const routes = new Hono<Demo>()

/** The user's companies, and those whose data the user may only view. */
routes.get('/app/auth/orgs', (c) => {
  const session = signedIn(c)
  // Both fields may be missing from a person. The defaults keep the spread below working and make
  // `isOwner` a boolean in the answer.
  const { tenants, viewTenants = [], isOwner = false } = session.person
  return ok(c, { list: orgEntries(c.var.market, session, [...tenants, ...viewTenants]), isOwner })
})

routes.get('/app/auth/tenants', (c) => ok(c, orgEntries(c.var.market, signedIn(c))))

routes.post('/app/auth/org-switch', async (c) => {
  const { person } = signedIn(c)
  const { orgId } = await c.req.json<{ orgId: string }>()
  // Checks `tenants` only, so a company from `viewTenants` can be listed but not switched to.
  // `refuse` must not return here, or the session would be opened anyway.
  if (!person.tenants.includes(orgId)) refuse('你不在这家企业', 403)
  // The switch takes effect through the new token, which the client must send from now on.
  return ok(c, { token: openSession(person, orgId).token })
})

routes.get('/app/auth/publish-tenants', (c) =>
  ok(c, publishTenants(c.var.market, signedIn(c), c.req.query('entry') ?? '')),
)

routes.get('/app/tenant/profile', (c) => {
  const { person, tenantCode } = signedIn(c)
  const requested = c.req.query('tenantCode') ?? tenantCode
  // Searches only the user's own companies. The code of another company finds nothing, and the
  // answer then has no profile instead of an error.
  return ok<TenantProfile | undefined>(
    c,
    companiesOf(c.var.market, person.tenants).find((one) => isSameId(one.tenantCode, requested)),
  )
})

routes.put('/app/tenant/profile', async (c) => {
  const company = companyOf(c.var.market, signedIn(c).tenantCode) ?? refuse('当前账号还没有企业')
  // Has to come before the assignment below, which changes the shared company at once.
  if (company.tenantCode === PLATFORM_TENANT_CODE) refuse('平台账号的企业信息请由平台后台维护')
  // Picks four fields, so nothing else in the body can reach the company, such as its code or
  // roles. A field that is missing from the body overwrites the stored value with undefined, so
  // clients send all four.
  const { contactUserName, contactPhone, address, intro } = await c.req.json<TenantContact>()
  Object.assign(company, { contactUserName, contactPhone, address, intro })
  return ok(c, null)
})

/**
 * The user's companies that may publish something. `entry` says what: "purchase" (a demand), "purchaseBid" (a tender),
 * "supply" (a listing) or "supplyBid" (an auction).
 */
export function publishTenants(market: Market, { person }: Session, entry: string): PublishTenant[] {
  // The prefix covers both "purchase" and "purchaseBid". Any other entry, even a missing one,
  // counts as selling. For example, a company with the roles [13] is kept for "purchaseBid" and
  // dropped for "supplyBid".
  const publisherRoleIds: number[] = entry.startsWith('purchase') ? [BUYER_ROLE] : SELLER_ROLES
  return companiesOf(market, person.tenants)
    .filter(({ identityRoleIds }) => identityRoleIds.some((id) => publisherRoleIds.includes(id)))
    .map(({ tenantCode, companyName, identityRoleIds }) => ({
      tenantCode,
      companyName,
      identityRoleIds,
      identityRoleNames: identityNames(market, identityRoleIds),
    }))
}

/** The company that publishes: `named`, or else the current one. Refuses companies that the user doesn't belong to. */
export function publisherOf({ person, tenantCode: current }: Session, named?: string | null): string {
  // Falls back only on null or undefined. The current company goes through the same membership
  // check as a named one.
  const tenantCode = named ?? current
  return person.tenants.includes(tenantCode) ? tenantCode : refuse('你不能以这家企业发布', 403)
}

function orgEntries(market: Market, session: Session, tenantCodes = session.person.tenants): OrgEntry[] {
  return companiesOf(market, tenantCodes).map((company) => ({
    id: company.tenantCode,
    name: company.companyName,
    creditCode: company.licenseNumber,
    tenantCode: company.tenantCode,
    current: company.tenantCode === session.tenantCode,
    lastSelected: company.tenantCode === session.tenantCode,
    contactUserName: company.contactUserName,
    contactPhone: company.contactPhone,
  }))
}

/**
 * Filters the market's list instead of looking up code by code. The result therefore has the
 * market's order, repeated codes give one company, and unknown codes are left out.
 */
function companiesOf(market: Market, tenantCodes: readonly string[]): Company[] {
  return market.companies.filter(({ tenantCode }) => tenantCodes.includes(tenantCode))
}

/**
 * Gives one label for each id, in the same order. An unknown id becomes an empty label, so that
 * labels and ids still match by position.
 */
export function identityNames(market: Market, roleIds: readonly Id[]): string[] {
  return roleIds.map((id) => market.about.identities.find(({ roleId }) => isSameId(roleId, id))?.identityLabel ?? '')
}
