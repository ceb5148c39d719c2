import { fetchPublishTenants, type PublishTenant } from '@/api/tenants'
import { createCachedFetch } from '@/core/request/cached-fetch'
import { currentStoredUserId, isLoggedIn } from '@/core/session/current-user'
import { on } from '@/platform/events'
import { getStored, setStored } from '@/platform/storage'
import type { PublishEntry } from './publish-entries'

/** The company for which the user publishes, quotes or orders. */
export interface PublishTenantChoice {
  /**
   * "none": no company of the user may publish this. "auto": one may. "pick": several may, and the user chooses.
   * "fail-open": the companies could not be loaded, and the back end decides.
   */
  mode: 'fail-open' | 'none' | 'auto' | 'pick'
  /** The company to act for without asking. */
  tenantCode: string
  /** The company to offer first. */
  defaultTenantCode: string
  list: PublishTenant[]
}

const companies = createCachedFetch(async (entry: PublishEntry) => {
  const list = await fetchPublishTenants(entry)
  return list.filter(({ tenantCode }) => tenantCode)
})

export function clearPublishTenantCache(): void {
  companies.forget()
}

on('fyw:auth:change', clearPublishTenantCache)

/** Finds out for which company the user may publish. Never rejects. Guests have none, and are not asked to sign in. */
export async function resolvePublishTenant(entry: PublishEntry): Promise<PublishTenantChoice> {
  const list = isLoggedIn() ? await companies.load(entry).catch(() => null) : []
  const [first, second] = list ?? []
  if (!list || !first) return { mode: list ? 'none' : 'fail-open', tenantCode: '', defaultTenantCode: '', list: [] }
  if (!second) return { mode: 'auto', tenantCode: first.tenantCode, defaultTenantCode: first.tenantCode, list }

  const last = lastPublishTenant(entry)
  const preferred = list.find((company) => company.tenantCode === last) ?? first
  return { mode: 'pick', tenantCode: '', defaultTenantCode: preferred.tenantCode, list }
}

/** The company that this user chose last for the entry, or "". */
export function lastPublishTenant(entry: PublishEntry): string {
  const last = (getStored('publishTenantLast') || {})[entry]
  return last && last.userId === currentStoredUserId() ? String(last.tenantCode) : ''
}

export function rememberPublishTenant(entry: PublishEntry, tenantCode: string): void {
  if (!tenantCode) return
  const choice = { tenantCode, userId: currentStoredUserId(), at: Date.now() }
  setStored('publishTenantLast', { ...(getStored('publishTenantLast') || {}), [entry]: choice })
}
