import { get } from '@/core/request'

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

export function fetchOnboardingAnswer(): Promise<OnboardingAnswer> {
  return get('app/auth/onboarding-status', {}, { showError: false })
}
