import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Errand } from '@/core/request/errand'
import { get, post } from '@/core/request/request'
import type { IdentityFields } from '@/domain/applications'
import { getList, getPage } from './lists'
import { unnested } from './unnested'

// Applications of companies that want to trade at the market (入驻).

/** What a company can be at the market, such as 商户 (merchant) or 采购商 (buyer). Companies can have several identities. */
export interface IdentityOption extends IdentityFields {
  identityLabel: string
  identityDesc?: string | null
}

/**
 * Fields named `tenant…` are the registered data of the company. They are shown if the field without this prefix is
 * empty.
 */
export interface OnboardingApplication {
  applyId: Id
  /** "1": the applicant's first company, "2": a new one, "3": joining another one, "4": a change of identities. */
  applyType: string
  /** "0": pending, "1": approved, "2": rejected, "3": withdrawn. */
  applyStatus: string
  /** If `applyType` is "4": the company whose identities change. */
  applyTenantCode?: string | null
  /** The company that was created or joined. Empty until the application is approved. */
  resultTenantCode?: string | null
  companyName?: string | null
  companyShortName?: string | null
  subjectType?: string | null
  /** The unified social credit code. */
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
  /** Codes of `BUSINESS_SCOPE_OPTIONS`, joined by commas: "1001,1002". */
  businessScope?: string | number | null
  intro?: string | null
  tenantIntro?: string | null
  /** The ids of the identities that the company applies for. */
  onboardingRoleIds?: Id[] | null
  onboardingRoleNames?: string[] | null
  createTime?: string | null
  auditTime?: string | null
  auditRemark?: string | null
}

/** What an applicant fills in. Persons have no `licenseNumber`, `address` or `intro`. */
export interface ApplicationBody {
  subjectType: string
  companyName: string
  licenseNumber?: string
  marketStall?: string
  address?: string
  intro?: string
  /** The ids of the identities that the company applies for. */
  roleIds: readonly Id[]
  /** Codes joined by commas. */
  businessScope?: string
}

/** If `applyStatus` is "1", the application was approved at once. */
export type ApplicationAnswer = { applyStatus?: string | number | null } | null

export interface PhoneStatus {
  registered?: boolean | null
  /** true: the user has to solve a captcha first. Until then, `registered` is missing. */
  captchaRequired?: boolean | null
}

export function fetchIdentities(): Promise<IdentityOption[]> {
  return getList('app/auth/identities')
}

export function fetchMyApplies(paging: Paging): Promise<Page<OnboardingApplication>> {
  return getPage('app/auth/myApplies', paging)
}

/** Withdraws an application of any `applyType`. `id` is its `applyId`. */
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

/** The ids of a company's identities. Without `tenantCode`, those of the user's current company. */
export function fetchMyIdentities(tenantCode?: string): Promise<Id[]> {
  return getList('app/auth/myIdentities', { tenantCode: tenantCode || undefined })
}

/**
 * An application to change what a company is at the market, such as 商户 or 采购商: see `IdentityOption`. Company data that
 * is left out stays as it is.
 */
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
