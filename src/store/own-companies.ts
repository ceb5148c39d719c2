import { type ShallowRef, shallowRef, watch } from 'vue'
import { fetchMyTenants, type OrgEntry } from '@/api/tenants'
import { currentStoredCompany, dataEpoch, isLoggedIn, markSession } from '@/core/session/session'
import { createSharedLoad } from '@/core/request/cached-fetch'
import { on } from '@/platform/events'
import { onPageShow } from '@/platform/pages'
import { getStored, setStored } from '@/platform/storage'

type Companies = readonly OrgEntry[]

/** As they were told last: pages name them at once, and nothing moves when the answer comes. */
const known = shallowRef<Companies>(unmarked((getStored('companies') || []) as OrgEntry[]))

/** The companies that the user belongs to. Of several he acts for one at a time. */
export const ownCompanies = createSharedLoad(async (): Promise<Companies> => {
  if (!isLoggedIn()) return []
  const isSameSession = markSession()
  const companies = await fetchMyTenants({ showError: false })
  if (isSameSession()) setStored('companies', (known.value = companies))
  return companies
})

/** Which of them he acts for is told by his profile until they are asked for again. */
function unmarked(companies: Companies): Companies {
  return companies.map((company) => ({ ...company, current: null }))
}

function followSession() {
  ownCompanies.forget()
  known.value = isLoggedIn() ? unmarked(known.value) : []
}
on('fyw:auth:change', followSession)
watch(dataEpoch, followSession, { flush: 'sync' })

/** The one that the session acts for, else the one that the user's profile names. */
export function companyActedFor(
  companies: Companies,
  profileCode: string | number | null | undefined,
): OrgEntry | undefined {
  return (
    companies.find(({ current }) => current) ??
    companies.find(({ tenantCode }) => String(tenantCode ?? '') === String(profileCode ?? ''))
  )
}

/** Addresses are those of the company that the user acts for now: for another one they are no proposal. '' is none. */
export function isActingFor(tenantCode: string): boolean {
  return !tenantCode || tenantCode === currentStoredCompany()
}

/** For a page that names them: [] until they are known. */
export function useOwnCompanies(): Readonly<ShallowRef<Companies>> {
  onPageShow(() => void ownCompanies.load().catch(() => {}))
  return known
}
