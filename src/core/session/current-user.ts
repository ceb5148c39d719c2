import { getStored } from '@/platform/storage'

export interface UserInfo {
  userId?: string | number | null
  id?: string | number | null
  nickName?: string | null
  /** The login name. */
  userName?: string | null
  phone?: string | null
  /** The code of the company that the user acts for. */
  tenantCode?: string | null
  avatar?: string | null
}

export function readStoredToken(): string {
  return getStored('token').replace(/^"|"$/g, '').trim()
}

export function isLoggedIn(): boolean {
  return readStoredToken() !== ''
}

export function isGuest(): boolean {
  return !isLoggedIn()
}

export function currentStoredUserId(fallback = ''): string {
  const { userId, id } = (getStored('userInfo') || {}) as UserInfo
  return String(userId || id || fallback)
}

/** The code of the company that the user acts for; '' for none. */
export function activeCompanyCode(): string {
  const { tenantCode } = (getStored('userInfo') || {}) as UserInfo
  return String(tenantCode || getStored('orgId'))
}

/**
 * For requests whose answer must not be used in another session. Call this before the request. The returned function
 * tells whether the user and the company are still the same.
 */
export function markSession(): () => boolean {
  const token = readStoredToken()
  const orgId = getStored('orgId')
  return () => readStoredToken() === token && getStored('orgId') === orgId
}
