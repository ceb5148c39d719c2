import { isLoggedIn } from '@/core/session/session'

const KEPT_MS = 30 * 60_000

let heardAt = Date.now()

/**
 * Refreshes the user's roles and companies when they return to the app after half an hour or more. Phones keep an app
 * open for days, and what the user may do can change meanwhile.
 */
export async function refreshStaleAccount(): Promise<void> {
  if (!isLoggedIn() || Date.now() - heardAt < KEPT_MS) return
  const { refreshAfterApproval } = await import('@/store/onboarding')
  if (await refreshAfterApproval()) heardAt = Date.now()
}
