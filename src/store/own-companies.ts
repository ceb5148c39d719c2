import { type ShallowRef, shallowRef, watch } from 'vue'
import { fetchMyTenants, type OrgEntry } from '@/api/tenants'
import { createCachedFetch } from '@/core/request/cached-fetch'
import { activeCompanyCode, isLoggedIn, markSession } from '@/core/session/current-user'
import { dataEpoch } from '@/core/session/data-epoch'
import { on } from '@/platform/events'
import { onPageShow } from '@/platform/pages'
import { getStored, setStored } from '@/platform/storage'

type Companies = readonly OrgEntry[]

/** The companies as they were last loaded. Pages show them at once, so that nothing moves when the answer comes. */
const lastLoaded = shallowRef<Companies>(unmarked((getStored('companies') || []) as OrgEntry[]))

/** The companies that the user belongs to. The user acts for one of them at a time. */
export const ownCompanies = createCachedFetch(async (): Promise<Companies> => {
  if (!isLoggedIn()) return []
  const isSameSession = markSession()
  const companies = await fetchMyTenants({ showError: false })
  if (isSameSession()) setStored('companies', (lastLoaded.value = companies))
  return companies
})

/**
 * Removes the mark of the company that the user acts for, since it may be outdated. Until the companies are fetched
 * again, the user's profile tells which one it is.
 */
function unmarked(companies: Companies): Companies {
  return companies.map((company) => ({ ...company, current: null }))
}

function followSession() {
  ownCompanies.forget()
  lastLoaded.value = isLoggedIn() ? unmarked(lastLoaded.value) : []
}
on('fyw:auth:change', followSession)
watch(dataEpoch, followSession, { flush: 'sync' })

/** The company that the session acts for, otherwise the one that the user's profile names. */
export function findActiveCompany(
  companies: Companies,
  profileCode: string | number | null | undefined,
): OrgEntry | undefined {
  return (
    companies.find(({ current }) => current) ??
    companies.find(({ tenantCode }) => String(tenantCode ?? '') === String(profileCode ?? ''))
  )
}

/**
 * Whether this is the company that the user acts for. Also true if none is given (''). Forms only suggest addresses for
 * this company, because the address book belongs to it.
 */
export function isActiveCompany(tenantCode: string): boolean {
  return !tenantCode || tenantCode === activeCompanyCode()
}

/** For pages that show the user's companies. [] until they are known. */
export function useOwnCompanies(): Readonly<ShallowRef<Companies>> {
  onPageShow(() => void ownCompanies.load().catch(() => {}))
  return lastLoaded
}
