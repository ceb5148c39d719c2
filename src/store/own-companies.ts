import { computed, type ComputedRef, shallowRef, type ShallowRef, watch } from 'vue'
import { fetchMyTenants, type OrgEntry } from '@/api/tenants'
import { currentStoredCompany, dataEpoch, isLoggedIn } from '@/core/session'
import { createSharedLoad } from '@/core/shared-load'
import { on } from '@/platform/events'

/** The companies that the user belongs to. Of several he acts for one at a time. */
export const ownCompanies = createSharedLoad(async (): Promise<OrgEntry[]> =>
  isLoggedIn() ? fetchMyTenants({ showError: false }) : [],
)

on('fyw:auth:change', ownCompanies.forget)
watch(dataEpoch, ownCompanies.forget, { flush: 'sync' })

/** The one that the session acts for, else the one that the user's profile names. */
export function companyActedFor(
  companies: readonly OrgEntry[],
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

/** For a row among those of all his companies, which names its own: none for whoever has only one. */
export function useSeveralCompanies(): Readonly<ShallowRef<readonly OrgEntry[]>> {
  const companies = shallowRef<readonly OrgEntry[]>([])
  ownCompanies.load().then(
    (list) => (companies.value = list.length > 1 ? list : []),
    () => {}, // then it is left out
  )
  return companies
}

/** The name behind a code; '' for whoever has only one company. */
export function useCompanyName(codeOf: () => string | null | undefined): ComputedRef<string> {
  const companies = useSeveralCompanies()
  return computed(() => {
    const code = String(codeOf() ?? '')
    return companies.value.find(({ tenantCode }) => code && String(tenantCode) === code)?.name ?? ''
  })
}
