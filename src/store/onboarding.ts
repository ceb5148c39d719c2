import { readonly, shallowRef } from 'vue'
import { fetchOnboardingAnswer, type OnboardingAnswer } from '@/api/onboarding'
import { markSession, OnboardingStatus, readStoredToken, setOnboardingStatus } from '@/core/session'
import { on } from '@/platform/events'
import { useUserStore } from '@/store/user'

const { UNKNOWN, NONE, PENDING, APPROVED } = OnboardingStatus

// ---- how far the user's application is

export interface OnboardingResult {
  status: string
  /** What the reviewer wrote. */
  remark: string
  raw: OnboardingAnswer
}

/** Keeps the status, which decides whether the user may write. Never rejects: without an answer he may. */
export async function refreshOnboardingStatus(): Promise<OnboardingResult> {
  const isSameSession = markSession()
  const result = readOnboardingAnswer(await fetchOnboardingAnswer().catch(() => null))
  if (isSameSession()) setOnboardingStatus(result.status)
  return result
}

on('fyw:onboarding:guessed', refreshOnboardingStatus)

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

// ---- the company that the user acts for, as the visibility of designed items depends on it

export interface TenantContext {
  token: string
  tenantCode: string
  tenantType: string
  subjectType: string
}

const context = shallowRef<TenantContext>({ token: '', tenantCode: '', tenantType: '', subjectType: '' })
let contextLoad = Promise.resolve()

export const currentTenantContext = readonly(context)

/** Resolves when the context is final for the present session; never rejects. */
export function loadTenantContext(): Promise<void> {
  const token = readStoredToken()
  const tenantCode = String((token && useUserStore().userInfo?.tenantCode) || '')
  const { value } = context
  if (value.token === token && value.tenantCode === tenantCode) return contextLoad

  context.value = { token, tenantCode, tenantType: '', subjectType: '' }
  contextLoad = token ? loadTypes(context.value) : Promise.resolve()
  return contextLoad
}

async function loadTypes(started: TenantContext) {
  const answer = await fetchOnboardingAnswer().catch(() => null)
  if (context.value !== started || answer === null || typeof answer !== 'object') return
  context.value = {
    ...started,
    tenantType: String(answer.tenantType || answer.tenant_type || ''),
    subjectType: String(answer.subjectType || answer.subject_type || ''),
  }
}
