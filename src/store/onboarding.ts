import type { OnboardingAnswer } from '@/api/onboarding'
import type { OrgEntry } from '@/api/tenants'
import { failureOf } from '@/core/request/request'
import { markSession } from '@/core/session/current-user'
import {
  awaitsDecision,
  getOnboardingStatus,
  isOutcomeUnknown,
  OnboardingStatus,
  setOnboardingStatus,
  setOutcomeUnknown,
} from '@/core/session/onboarding-status'
import { on } from '@/platform/events'
import { useOrgStore } from './org'
import { ownCompanies } from './own-companies'
import { clearPublishTenantCache } from './publish-tenants'
import { fetchOnboarding } from './tenant-context'
import { useUserStore } from './user'
import { resetVisibleRoutes } from './visible-routes'

const { UNKNOWN, NONE, PENDING, APPROVED } = OnboardingStatus

export interface OnboardingResult {
  status: string
  /** What the reviewer wrote. */
  remark: string
  raw: OnboardingAnswer
}

/**
 * Fetches and stores the onboarding status, which decides whether the user may change data in the back end. Never
 * rejects: after a failure, they may.
 */
export async function refreshOnboardingStatus(request = fetchOnboarding()): Promise<OnboardingResult> {
  const isSameSession = markSession()
  const answer = await request
  const result = readOnboardingAnswer(answer ?? null)
  if (!isSameSession()) return result
  const formerStatus = getOnboardingStatus()
  const wasUndecided = isOutcomeUnknown || formerStatus === PENDING
  const isNews = isOutcomeUnknown || (formerStatus ? formerStatus !== APPROVED : !useUserStore().userInfo?.tenantCode)
  setOnboardingStatus(result.status)
  const isApplied = result.status !== APPROVED || !isNews || (await refreshAfterApproval())
  setOutcomeUnknown(wasUndecided && (answer === undefined || !isApplied))
  return result
}

export function readOnboardingAnswer(raw: OnboardingAnswer): OnboardingResult {
  if (raw === null || typeof raw !== 'object') return { status: knownStatus(raw), remark: '', raw }
  if (raw.hasApply === false) return { status: NONE, remark: '', raw }

  const remark = raw.auditRemark || raw.remark || raw.rejectReason || raw.reason || ''
  const given = raw.applyStatus ?? raw.status ?? raw.tenantApplyStatus ?? raw.auditStatus ?? ''
  const tenantType = raw.tenantType ?? raw.tenant_type ?? raw.tenantTypeCode ?? ''
  return { status: statusFor(String(tenantType), given), remark, raw }
}

/**
 * Two of the back end's company types are special. Type "1" is never restricted, whatever its status is. Type "2"
 * counts as under review if it has no status.
 */
function statusFor(tenantType: string, given: string | number) {
  if (given === '') return tenantType === '2' ? PENDING : UNKNOWN
  const status = knownStatus(given)
  return tenantType === '1' && status !== APPROVED ? UNKNOWN : status
}

function knownStatus(value: string | number | null) {
  return /^[0-3]$/.test(String(value)) ? String(value) : UNKNOWN
}

// ---- after an application has been approved

let accountRefresh: Promise<boolean> | undefined

/**
 * Refreshes the user's roles, pages and companies, because an approval adds some. Never rejects: resolves to false
 * after a failure.
 */
export function refreshAfterApproval(): Promise<boolean> {
  accountRefresh ??= refreshAccount()
    .then(
      () => true,
      () => false,
    )
    .finally(() => {
      accountRefresh = undefined
    })
  return accountRefresh
}

/**
 * For pages that show the user's applications: refreshes the user's roles and companies, since an application may have
 * been approved. Does nothing while the onboarding is under review: then `page-frame.vue` checks for an approval.
 */
export async function refreshAfterDecision(): Promise<void> {
  if (!awaitsDecision()) await refreshAfterApproval()
}

async function refreshAccount(): Promise<void> {
  clearPublishTenantCache()
  ownCompanies.forget()
  resetVisibleRoutes()
  const user = useUserStore()
  await user.fetchProfile()
  if (user.userInfo?.tenantCode) return
  const company = companyToActivate(await ownCompanies.load())
  if (!company) return
  try {
    await useOrgStore().switchTo(company, { showError: false })
  } catch (error) {
    if (!failureOf(error).isRefusal) throw error
    refusedCompany = company
    return
  }
  await user.fetchProfile()
}

/**
 * The company that the back end has refused to switch to, perhaps because the session acts for it already. It is not
 * tried again.
 */
let refusedCompany: OrgEntry | undefined

on('fyw:auth:change', () => (refusedCompany = undefined))

/**
 * The company to switch to if the session has begun without one. undefined if the user belongs to several companies,
 * because they choose themselves.
 */
export function companyToActivate([company, ...others]: readonly OrgEntry[]): OrgEntry | undefined {
  const isLacking = company && !company.current && !others.length && !useUserStore().userInfo?.tenantCode
  return isLacking && company.id !== refusedCompany?.id ? company : undefined
}
