import { sendVisit, type Visit } from '@/api/visits'
import type { Id } from '@/core/format/id'
import { currentStoredUserId } from '@/core/session/current-user'
import { getStored, setStored } from '@/platform/storage'

export const VISIT_TARGET_LISTING = 2
export const VISIT_TARGET_SHOP = 3

/** Counts a visit. Call this once each time a page opens. Failures are ignored. */
export function reportVisit(targetType: Visit['targetType'], targetId?: Id | null): void {
  if (targetId) sendVisit({ targetType, targetId, visitorKey: getVisitorKey() }).catch(() => {})
}

/** Identifies the visitor: by the user, or by the phone while nobody is signed in. */
export function getVisitorKey(): string {
  const userId = currentStoredUserId()
  return userId ? `u:${userId}` : getStored('visitDeviceKey') || createDeviceKey()
}

function createDeviceKey(): string {
  const key = `a:${Math.random().toString(36).slice(2, 10)}${Date.now().toString(36)}`
  setStored('visitDeviceKey', key)
  return key
}
