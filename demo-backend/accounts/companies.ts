import { Hono } from 'hono'
import type { OnboardingAnswer } from '@/api/onboarding'
import type { OrgEntry, PublishTenant } from '@/api/tenants'
import type { Tour } from '../app'
import { ok, okPage, refuse } from '../envelope'
import { companyOf, type Company, type Market } from '../market'
import { openSession, signedIn, type Demo, type Session } from '../session'

export const TOUR: Tour[] = [
  { url: '/pages-user/tenant-switch/index' },
  { url: '/pages-user/tenant-switch/index', as: '01' },
  { url: '/pages-user/tenant-switch/index', as: '12', note: '没有企业' },
  { url: '/pages-user/org-switch/index' },
  { url: '/pages-user/org-switch/index', as: '01' },
  { url: '/pages-user/org-switch/index', as: '12', note: '没有组织' },
]

const BUYER = 13
const SELLERS = [11, 12, 14]

export const routes = new Hono<Demo>()

routes.get('/app/auth/orgs', (c) => {
  const session = signedIn(c)
  return ok(c, { list: orgEntries(c.var.market, session), isOwner: session.person.isOwner ?? false })
})

routes.get('/app/auth/tenants', (c) => ok(c, orgEntries(c.var.market, signedIn(c))))

routes.post('/app/auth/org-switch', async (c) => {
  const { person } = signedIn(c)
  const { orgId } = await c.req.json<{ orgId: string }>()
  if (!person.tenants.includes(orgId)) refuse('你不在这家企业', 403)
  return ok(c, { token: openSession(person, orgId).token })
})

routes.get('/app/auth/publish-tenants', (c) =>
  ok(c, publishTenants(c.var.market, signedIn(c), c.req.query('entry') ?? '')),
)

routes.get('/app/auth/onboarding-status', (c) => {
  const { person, tenantCode } = signedIn(c)
  const { about } = c.var.market
  const company = companyOf(c.var.market, tenantCode)
  const application = company ? { subjectType: company.subjectType, applyStatus: '1' } : person.application
  if (!application) return ok<OnboardingAnswer>(c, { hasApply: false })
  const { subjectType, applyStatus } = application
  const tenantType = tenantCode === about.tenantCode ? '1' : '2'
  return ok<OnboardingAnswer>(c, { hasApply: true, tenantType, subjectType, applyStatus })
})

routes.get('/app/auth/myApplies', (c) => {
  const { application } = signedIn(c).person
  return okPage(c, application ? [application] : [])
})

/** The companies for which the person may publish under this entry: "purchase", "supplyBid" and the like. */
export function publishTenants(market: Market, { person }: Session, entry: string): PublishTenant[] {
  const identities: number[] = entry.startsWith('purchase') ? [BUYER] : SELLERS
  return companiesOf(market, person.tenants)
    .filter(({ identityRoleIds }) => identityRoleIds.some((id) => identities.includes(id)))
    .map(({ tenantCode, companyName, identityRoleIds }) => ({
      tenantCode,
      companyName,
      identityRoleIds,
      identityRoleNames: identityRoleIds.map((id) => identityName(market, id)),
    }))
}

function orgEntries(market: Market, session: Session): OrgEntry[] {
  return companiesOf(market, session.person.tenants).map(({ tenantCode, companyName, licenseNumber }) => ({
    id: tenantCode,
    name: companyName,
    creditCode: licenseNumber,
    tenantCode,
    current: tenantCode === session.tenantCode,
    lastSelected: tenantCode === session.tenantCode,
  }))
}

function companiesOf(market: Market, tenantCodes: readonly string[]): Company[] {
  return market.companies.filter(({ tenantCode }) => tenantCodes.includes(tenantCode))
}

function identityName(market: Market, roleId: number): string {
  return market.about.identities.find((identity) => identity.roleId === roleId)?.identityLabel ?? ''
}
