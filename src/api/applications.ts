import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Errand } from '@/core/request/errand'
import { get, post } from '@/core/request/request'
import type { IdentityFacts } from '@/domain/applications'
import { getList, getPage } from './lists'
import { unnested } from './unnested'

// Applications of users who want to trade at the market.

/** An identity in which a company can trade. */
export interface IdentityOption extends IdentityFacts {
  identityLabel: string
  identityDesc?: string | null
}

/** Fields named `tenant…` are the company's registered data. They apply if the field without this prefix is empty. */
export interface OnboardingApplication {
  applyId: Id
  /** "1" first onboarding, "2" new company, "3" joining a company, "4" change of a company's identities. */
  applyType: string
  /** "0" pending, "1" approved, "2" rejected, "3" withdrawn. */
  applyStatus: string
  /** The company whose identities change. */
  applyTenantCode?: string | null
  /** The company that was created by the application. */
  resultTenantCode?: string | null
  companyName?: string | null
  companyShortName?: string | null
  subjectType?: string | null
  licenseNumber?: string | null
  tenantLicenseNumber?: string | null
  licenseUrl?: string | null
  bankName?: string | null
  tenantBankName?: string | null
  contactUserName?: string | null
  contactPhone?: string | null
  tenantContactPhone?: string | null
  contactEmail?: string | null
  address?: string | null
  tenantAddress?: string | null
  marketStall?: string | null
  /** Numbers joined by commas. */
  businessScope?: string | number | null
  intro?: string | null
  tenantIntro?: string | null
  onboardingRoleIds?: Id[] | null
  onboardingRoleNames?: string[] | null
  createTime?: string | null
  auditTime?: string | null
  auditRemark?: string | null
}

/** What an applicant fills in. Persons have no credit code, address or intro. */
export interface ApplicationBody {
  subjectType: string
  companyName: string
  licenseNumber?: string
  marketStall?: string
  address?: string
  intro?: string
  roleIds: readonly Id[]
  businessScope?: string
}

/** `applyStatus` "1": approved at once. */
export type ApplicationAnswer = { applyStatus?: string | number | null } | null

export interface PhoneStatus {
  registered?: boolean | null
  /** The back end only answers once the user has solved a captcha. */
  captchaRequired?: boolean | null
}

export function fetchIdentities(): Promise<IdentityOption[]> {
  return getList('app/auth/identities')
}

export function fetchMyApplies(paging: Paging): Promise<Page<OnboardingApplication>> {
  return getPage('app/auth/myApplies', paging)
}

/** `id` is that of an application, or of a change of identities. */
export function withdrawApplication(id: Id, errand: Errand): Promise<unknown> {
  return post(`app/auth/cancelApply/${id}`, {}, { loading: '撤回中', errand })
}

// ---- applying

export function checkPhoneStatus(phonenumber: string, captchaToken = ''): Promise<PhoneStatus | null> {
  return unnested<PhoneStatus>(
    get('app/account/phone-status', { phonenumber, captchaToken: captchaToken || undefined }),
  )
}

export function submitRegistration(
  registration: ApplicationBody & { phonenumber: string; smsCode: string; nickName?: string },
  errand: Errand,
): Promise<ApplicationAnswer> {
  return post('app/auth/register', registration, { loading: '提交中', errand })
}

export function addTenantApplication(application: ApplicationBody, errand: Errand): Promise<ApplicationAnswer> {
  return post('app/auth/addTenant', application, { loading: '提交中', errand })
}

export function resubmitApplication(
  application: ApplicationBody & { applyId: Id },
  errand: Errand,
): Promise<ApplicationAnswer> {
  return post('app/auth/resubmitApply', application, { loading: '提交中', errand })
}

// ---- further identities of a company

/** The ids of the company's identities. Default: the user's current company. */
export function fetchMyIdentities(tenantCode?: string): Promise<Id[]> {
  return getList('app/auth/myIdentities', { tenantCode: tenantCode || undefined })
}

/** A change of a company's identities. Company data that is left out stays as it is. */
export interface IdentityChange {
  applyTenantCode?: string
  /** All identities, including those that the company has already. */
  roleIds: readonly Id[]
  companyName?: string
  marketStall?: string
  contactUserName?: string
  contactPhone?: string
  address?: string
  intro?: string
}

export function submitIdentityChange(change: IdentityChange, errand: Errand): Promise<unknown> {
  return post('app/auth/identityChange', change, { loading: '提交中', errand })
}
