import { readonly, shallowRef } from 'vue'
import { fetchOnboardingAnswer, type OnboardingAnswer } from '@/api/onboarding'
import { markSession, readStoredToken } from '@/core/session/current-user'
import { setOnboardingStatusFetcher, recheckOnboardingStatus } from '@/core/session/onboarding-status'
import { on } from '@/platform/events'
import { useUserStore } from './user'

/**
 * The company that the user acts for. It decides which items the user sees on designed pages, which the market's staff
 * put together in the back end: see `components/diy`.
 */
export interface TenantContext {
  token: string
  tenantCode: string
  tenantType: string
  subjectType: string
}

const NOBODY: TenantContext = { token: '', tenantCode: '', tenantType: '', subjectType: '' }

const context = shallowRef(NOBODY)
let contextLoad = Promise.resolve()

export const currentTenantContext = readonly(context)

/** Resolves when the context and the onboarding status are known for the current session. Never rejects. */
export function loadTenantContext(): Promise<void> {
  const { token, tenantCode } = currentOwner()
  const { value } = context
  if (value.token === token && value.tenantCode === tenantCode) return contextLoad

  context.value = { ...NOBODY, token, tenantCode }
  contextLoad = token ? recheckOnboardingStatus() : Promise.resolve()
  return contextLoad
}

function currentOwner() {
  const token = readStoredToken()
  return { token, tenantCode: String((token && useUserStore().userInfo?.tenantCode) || '') }
}

/**
 * Fetches the state of the user's onboarding. The answer also describes the company that they act for. undefined after
 * a failure.
 */
export async function fetchOnboarding(): Promise<OnboardingAnswer | undefined> {
  const isSameSession = markSession()
  const answer = await fetchOnboardingAnswer().catch(() => undefined)
  if (isSameSession() && answer && typeof answer === 'object') {
    context.value = {
      ...currentOwner(),
      tenantType: String(answer.tenantType || answer.tenant_type || ''),
      subjectType: String(answer.subjectType || answer.subject_type || ''),
    }
  }
  return answer
}

setOnboardingStatusFetcher(async () => {
  const isSameSession = markSession()
  const request = fetchOnboarding()
  const { refreshOnboardingStatus } = await import('./onboarding')
  if (isSameSession()) await refreshOnboardingStatus(request)
})

// When the session changes, the next `loadTenantContext` has to fetch the company and the onboarding status again.
on('fyw:auth:change', () => (context.value = NOBODY))
