import { get, post } from '@/core/request/request'

/** Who is signed in, and what he may do. Older accounts carry their rights under the second names. */
export interface Profile {
  userInfo?: object | null
  rolePermission?: unknown
  roles?: unknown
  menuPermission?: unknown
  perms?: unknown
}

export function fetchProfile(): Promise<Profile | null> {
  return get('app/auth/profile', { refresh: true })
}

/** What the user may do in the quality area: "test", "testAudit", "trace", "bookingMy" and others. */
export function fetchQualityCapabilities(): Promise<string[] | null> {
  return get('app/quality/capabilities')
}

/** The phone forgets the user in any case, so he hears of no failure. */
export function postLogout(): Promise<unknown> {
  return post('app/auth/logout', {}, { showError: false, errand: null })
}

export function fetchAvatar(): Promise<unknown> {
  return get('app/auth/avatar', {}, { showError: false })
}
