import type { Page } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Errand } from '@/core/request/errand'
import { get, post, put, type RequestOptions } from '@/core/request/request'
import { getList, getPage } from './lists'
import { unnested } from './unnested'

// The companies that the user belongs to, which the back end calls tenants.

export interface OrgEntry {
  id: Id
  name: string
  creditCode?: string | null
  tenantCode?: string | null
  /** The user acts for this company now. */
  current?: boolean | null
  lastSelected?: boolean | null
  contactUserName?: string | null
  contactPhone?: string | null
}

/** A company for which the user may publish, quote or order. */
export interface PublishTenant {
  tenantCode: string
  companyName?: string | null
  identityRoleIds?: Id[] | null
  identityRoleNames?: string[] | null
}

export interface TenantProfile {
  tenantCode?: string | null
  companyName?: string | null
  tenantName?: string | null
  /** The unified social credit code. It comes in one of these three fields. */
  licenseNumber?: string | null
  creditCode?: string | null
  socialCreditCode?: string | null
  bankName?: string | null
  settleCardNo?: string | null
  marketStall?: string | null
  contactUserName?: string | null
  contactPhone?: string | null
  address?: string | null
  intro?: string | null
}

/**
 * The companies that the user may act for, and those whose data they may only view. `isOwner`: the user may also choose
 * a view over all companies at once.
 */
export function fetchOrgList(): Promise<Page<OrgEntry> & { isOwner?: boolean | null }> {
  return getPage('app/auth/orgs', {})
}

export function requestOrgSwitch(
  orgId: OrgEntry['id'],
  options: RequestOptions = { loading: '切换中' },
): Promise<{ token?: string | null } | null> {
  return post('app/auth/org-switch', { orgId }, { errand: null, ...options })
}

/** The companies that the user may act for, without those whose data they may only view. */
export function fetchMyTenants(options?: RequestOptions): Promise<OrgEntry[]> {
  return getList('app/auth/tenants', {}, options)
}

/** The companies for which the user may publish something. `entry` is a `PublishEntry`, such as "purchase". */
export function fetchPublishTenants(entry: string): Promise<PublishTenant[]> {
  return getList('app/auth/publish-tenants', { entry })
}

/** The profile of a company. Default: the user's current one. */
export function fetchTenantProfile(tenantCode?: string, options?: RequestOptions): Promise<TenantProfile | null> {
  return unnested<TenantProfile>(get('app/tenant/profile', { tenantCode: tenantCode || undefined }, options))
}

/** The data that users can change. Name and credit code come from the registration and can't be changed. */
export type TenantContact = Required<Pick<TenantProfile, 'contactUserName' | 'contactPhone' | 'address' | 'intro'>>

export function saveTenantProfile(contact: TenantContact, errand: Errand): Promise<unknown> {
  return put('app/tenant/profile', contact, { errand })
}
