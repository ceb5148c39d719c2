import type { OnboardingApplication } from '@/api/applications'

/** The first value that is not blank; '—' if there is none. */
export function orDash(...values: (string | number | null | undefined)[]): string {
  return values.map((value) => String(value ?? '')).find((text) => text.trim()) ?? '—'
}

/** All applications for the same company, latest first. Only this one if no company exists yet. */
export function applicationHistory(
  application: OnboardingApplication,
  applications: readonly OnboardingApplication[],
): OnboardingApplication[] {
  const company = tenantKey(application)
  return applications
    .filter((other) => other === application || (company && tenantKey(other) === company))
    .sort((a, b) => Number(timeOf(a) < timeOf(b)) - Number(timeOf(a) > timeOf(b)))
}

function tenantKey({ applyTenantCode, resultTenantCode }: OnboardingApplication): string {
  return String(applyTenantCode || resultTenantCode || '')
}

function timeOf({ createTime }: OnboardingApplication): string {
  return createTime ?? ''
}
