import type { Id } from '@/core/id'
import type { Paging } from '@/core/paged-list'
import { get, post } from '@/core/request'

// Becoming a merchant of the market.

/** A record, or just the status. Its fields come in several spellings. */
export type OnboardingAnswer =
  | string
  | number
  | null
  | {
      hasApply?: boolean
      tenantType?: string | number
      tenant_type?: string | number
      tenantTypeCode?: string | number
      subjectType?: string | number
      subject_type?: string | number
      applyStatus?: string | number
      status?: string | number
      tenantApplyStatus?: string | number
      auditStatus?: string | number
      auditRemark?: string
      remark?: string
      rejectReason?: string
      reason?: string
    }

/** What a company can trade as. */
export interface IdentityOption {
  roleId: Id
  identityLabel: string
  identityDesc?: string
  /** Legal forms that it admits, as a list or joined by commas: 1 person, 2 individual business, 3 enterprise. */
  initialSubjectTypes?: (string | number)[] | string
  /** "1": comes with a shop. */
  isCreateStore?: string
}

export interface OnboardingApplication {
  applyId: Id
  /** "1" first onboarding, "2" new company, "3" joining a company, "4" change of a company's identities. */
  applyType: string
  /** "0" pending, "1" approved, "2" rejected, "3" withdrawn. */
  applyStatus: string
  companyName?: string
  /** The company whose identities change. */
  applyTenantCode?: string
  /** The company that came out of it. */
  resultTenantCode?: string
  subjectType?: string
  onboardingRoleIds?: Id[]
  onboardingRoleNames?: string[]
  identityRoleIds?: Id[]
  identityRoleNames?: string[]
  auditRemark?: string
  createTime?: string
}

export function fetchOnboardingAnswer(): Promise<OnboardingAnswer> {
  return get('app/auth/onboarding-status', {}, { showError: false })
}

export function fetchIdentities(): Promise<IdentityOption[] | null> {
  return get('app/auth/identities')
}

export function fetchMyApplies(paging: Paging): Promise<{ list?: OnboardingApplication[] } | null> {
  return get('app/auth/myApplies', paging)
}

/** An application, or a change of identities by its own id. */
export function withdrawApplication(id: Id): Promise<unknown> {
  return post(`app/auth/cancelApply/${id}`, {}, { loading: '撤回中' })
}
