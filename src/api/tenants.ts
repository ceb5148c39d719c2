import type { Id } from '@/core/id'
import type { Page } from '@/core/paged-list'
import { get, post, put, type RequestOptions } from '@/core/request'
import { getList, getPage } from './lists'
import { unnested } from './unnested'

// The companies that the user belongs to, which the back end calls tenants.

/** A company or organisation that the account may act for. */
export interface OrgEntry {
  id: Id
  name: string
  creditCode?: string
  tenantCode?: string
  /** The session acts for it now. */
  current?: boolean
  lastSelected?: boolean
  contactUserName?: string | null
  contactPhone?: string | null
}

/** A company that the user may publish, quote or order for. */
export interface PublishTenant {
  tenantCode: string
  companyName?: string
  identityRoleIds?: Id[]
  identityRoleNames?: string[]
}

export interface TenantProfile {
  tenantCode?: string
  companyName?: string
  tenantName?: string
  /** The unified social credit code, under any of three names. */
  licenseNumber?: string
  creditCode?: string
  socialCreditCode?: string
  bankName?: string
  settleCardNo?: string
  marketStall?: string
  contactUserName?: string
  contactPhone?: string
  address?: string
  intro?: string
}

export function fetchOrgList(): Promise<Page<OrgEntry> & { isOwner?: boolean | null }> {
  return getPage('app/auth/orgs', {})
}

export function requestOrgSwitch(orgId: OrgEntry['id']): Promise<{ token?: string } | null> {
  return post('app/auth/org-switch', { orgId }, { loading: '切换中' })
}

export function fetchMyTenants(): Promise<OrgEntry[]> {
  return getList('app/auth/tenants')
}

export function fetchPublishTenants(entry: string): Promise<PublishTenant[]> {
  return getList('app/auth/publish-tenants', { entry })
}

/** Of the company that the user acts for, unless another one is named. */
export function fetchTenantProfile(tenantCode?: string, options?: RequestOptions): Promise<TenantProfile | null> {
  return unnested<TenantProfile>(get('app/tenant/profile', { tenantCode: tenantCode || undefined }, options))
}

/** Name and credit code come from the registration, and stay. */
export type TenantContact = Required<Pick<TenantProfile, 'contactUserName' | 'contactPhone' | 'address' | 'intro'>>

export function saveTenantProfile(contact: TenantContact): Promise<unknown> {
  return put('app/tenant/profile', contact)
}
