import { type ShallowRef, shallowRef, watch } from 'vue'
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

/** For a page that names them: [] until they are known. */
export function useOwnCompanies(): Readonly<ShallowRef<readonly OrgEntry[]>> {
  const companies = shallowRef<readonly OrgEntry[]>([])
  watch(
    dataEpoch,
    async () => {
      companies.value = await ownCompanies.load().catch(() => [])
    },
    { immediate: true, flush: 'post' },
  )
  return companies
}
