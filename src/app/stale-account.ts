import { isLoggedIn } from '@/core/session/session'

/** Phones keep an app for days, and what its user may do changes meanwhile. */
const KEPT_MS = 30 * 60_000

let heardAt = Date.now()

/** For whoever comes back to the app. */
export async function renewOldAccount(): Promise<void> {
  if (!isLoggedIn() || Date.now() - heardAt < KEPT_MS) return
  const { takeUpAdmission } = await import('@/store/onboarding')
  if (await takeUpAdmission()) heardAt = Date.now()
}
