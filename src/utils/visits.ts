import { sendVisit, type Visit } from '@/api/visits'
import type { Id } from '@/core/format/id'
import { currentStoredUserId } from '@/core/session/session'
import { getStored, setStored } from '@/platform/storage'

export const VISIT_TARGET_LISTING = 2
export const VISIT_TARGET_SHOP = 3

/** Once for each opening of a page. Nobody waits for it, and nobody is told when it is lost. */
export function reportVisit(targetType: Visit['targetType'], targetId?: Id | null): void {
  if (targetId) sendVisit({ targetType, targetId, visitorKey: getVisitorKey() }).catch(() => {})
}

/** Who visits: the user, or while nobody is signed in the phone. */
export function getVisitorKey(): string {
  const userId = currentStoredUserId()
  return userId ? `u:${userId}` : getStored('visitDeviceKey') || createDeviceKey()
}

function createDeviceKey(): string {
  const key = `a:${Math.random().toString(36).slice(2, 10)}${Date.now().toString(36)}`
  setStored('visitDeviceKey', key)
  return key
}
