import { readonly, shallowRef } from 'vue'
import { fetchOnboardingAnswer, type OnboardingAnswer } from '@/api/onboarding'
import { askOnboardingStatusBy, markSession, readStoredToken, renewOnboardingStatus } from '@/core/session/session'
import { on } from '@/platform/events'
import { useUserStore } from '@/store/user'

/** The company that the user acts for, as the visibility of designed items depends on it. */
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

/** Resolves when the context is final for the present session, and the user's onboarding status with it; never rejects. */
export function loadTenantContext(): Promise<void> {
  const { token, tenantCode } = currentOwner()
  const { value } = context
  if (value.token === token && value.tenantCode === tenantCode) return contextLoad

  context.value = { ...NOBODY, token, tenantCode }
  contextLoad = token ? renewOnboardingStatus() : Promise.resolve()
  return contextLoad
}

function currentOwner() {
  const token = readStoredToken()
  return { token, tenantCode: String((token && useUserStore().userInfo?.tenantCode) || '') }
}

/** What the back end says of the user's application, and of the company that he acts for; undefined without an answer. */
export async function askAboutOnboarding(): Promise<OnboardingAnswer | undefined> {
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

askOnboardingStatusBy(async () => {
  const isSameSession = markSession()
  const asked = askAboutOnboarding()
  const { refreshOnboardingStatus } = await import('@/store/onboarding')
  if (isSameSession()) await refreshOnboardingStatus(asked)
})

// The status is forgotten, too.
on('fyw:auth:change', () => (context.value = NOBODY))
