import { get } from '@/core/request/request'

/**
 * The status of the user's onboarding application: only a status code, or a record. Some fields of the record can have
 * one of several names.
 */
export type OnboardingAnswer =
  | string
  | number
  | null
  | {
      hasApply?: boolean | null
      tenantType?: string | number | null
      tenant_type?: string | number | null
      tenantTypeCode?: string | number | null
      subjectType?: string | number | null
      subject_type?: string | number | null
      applyStatus?: string | number | null
      status?: string | number | null
      tenantApplyStatus?: string | number | null
      auditStatus?: string | number | null
      auditRemark?: string | null
      remark?: string | null
      rejectReason?: string | null
      reason?: string | null
    }

export function fetchOnboardingAnswer(): Promise<OnboardingAnswer> {
  return get('app/auth/onboarding-status', {}, { showError: false })
}
