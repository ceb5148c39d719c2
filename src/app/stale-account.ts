import { isLoggedIn } from '@/core/session/current-user'

const STALE_MS = 30 * 60_000

let refreshedAt = Date.now()

/**
 * Refreshes the user's roles and companies when they return to the app, at most every half hour. Phones keep an app
 * open for days, and what the user may do can change meanwhile.
 */
export async function refreshStaleAccount(): Promise<void> {
  if (!isLoggedIn() || Date.now() - refreshedAt < STALE_MS) return
  const { refreshAfterApproval } = await import('@/store/onboarding')
  if (await refreshAfterApproval()) refreshedAt = Date.now()
}
