import { readonly, shallowRef } from 'vue'
import { fetchOnboardingAnswer } from '@/api/onboarding'
import { readStoredToken } from '@/core/session'
import { useUserStore } from '@/store/user'

/** The company that the user acts for, as the visibility of designed items depends on it. */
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
