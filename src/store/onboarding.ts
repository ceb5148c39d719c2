import type { OnboardingAnswer } from '@/api/onboarding'
import type { OrgEntry } from '@/api/tenants'
import { failureOf } from '@/core/request/request'
import {
  awaitsDecision,
  getOnboardingStatus,
  isOutcomeOpen,
  markSession,
  OnboardingStatus,
  setOnboardingStatus,
  setOutcomeOpen,
} from '@/core/session/session'
import { on } from '@/platform/events'
import { useOrgStore } from '@/store/org'
import { ownCompanies } from '@/store/own-companies'
import { clearPublishTenantCache } from '@/store/publish-tenants'
import { askAboutOnboarding } from '@/store/tenant-context'
import { useUserStore } from '@/store/user'
import { resetVisibleRoutes } from '@/store/visible-routes'

const { UNKNOWN, NONE, PENDING, APPROVED } = OnboardingStatus

export interface OnboardingResult {
  status: string
  /** What the reviewer wrote. */
  remark: string
  raw: OnboardingAnswer
}

/** Keeps the status, which decides whether the user may write. Never rejects: without an answer he may. */
export async function refreshOnboardingStatus(asked = askAboutOnboarding()): Promise<OnboardingResult> {
  const isSameSession = markSession()
  const answer = await asked
  const result = readOnboardingAnswer(answer ?? null)
  if (!isSameSession()) return result
  const former = getOnboardingStatus()
  const wasOpen = isOutcomeOpen || former === PENDING
  const isNews = isOutcomeOpen || (former ? former !== APPROVED : !useUserStore().userInfo?.tenantCode)
  setOnboardingStatus(result.status)
  const isTakenUp = result.status !== APPROVED || !isNews || (await takeUpAdmission())
  setOutcomeOpen(wasOpen && (answer === undefined || !isTakenUp))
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

/** Two of the back end's types of companies are judged differently: "1" is never held up, "2" is until it says otherwise. */
function statusFor(tenantType: string, given: string | number) {
  if (given === '') return tenantType === '2' ? PENDING : UNKNOWN
  const status = knownStatus(given)
  return tenantType === '1' && status !== APPROVED ? UNKNOWN : status
}

function knownStatus(value: string | number | null) {
  return /^[0-3]$/.test(String(value)) ? String(value) : UNKNOWN
}

// ---- what follows from an admission

let underWay: Promise<boolean> | undefined

/** An admission brings roles, pages and a company that were not there before. Never rejects: false is a failure. */
export function takeUpAdmission(): Promise<boolean> {
  underWay ??= renewAccount()
    .then(
      () => true,
      () => false,
    )
    .finally(() => {
      underWay = undefined
    })
  return underWay
}

/**
 * For pages that tell what the platform has decided: it holds from then on. Identities and companies are added, too. Of
 * an application that is open the page's frame asks.
 */
export async function takeUpDecisions(): Promise<void> {
  if (!awaitsDecision()) await takeUpAdmission()
}

async function renewAccount(): Promise<void> {
  clearPublishTenantCache()
  ownCompanies.forget()
  resetVisibleRoutes()
  const user = useUserStore()
  await user.fetchProfile()
  if (user.userInfo?.tenantCode) return
  const company = companyToTurnTo(await ownCompanies.load())
  if (!company) return
  try {
    await useOrgStore().switchTo(company, { showError: false })
  } catch (error) {
    if (!failureOf(error).isRefusal) throw error
    refused = company
    return
  }
  await user.fetchProfile()
}

/** The back end may act for it already, and say no. */
let refused: OrgEntry | undefined

on('fyw:auth:change', () => (refused = undefined))

/** A session that began without a company goes on without one, until it turns to the only one. Among several the user chooses. */
export function companyToTurnTo([company, ...others]: readonly OrgEntry[]): OrgEntry | undefined {
  const isLacking = company && !company.current && !others.length && !useUserStore().userInfo?.tenantCode
  return isLacking && company.id !== refused?.id ? company : undefined
}
