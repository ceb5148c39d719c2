import { get, post } from '@/core/request/request'

/**
 * The signed-in user. Their roles are in `rolePermission` or else in `roles`, their permissions in `menuPermission` or
 * else in `perms`. Each is a list, or a text joined by commas.
 */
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

/** Shows no error, because the app signs the user out in any case. */
export function postLogout(): Promise<unknown> {
  return post('app/auth/logout', {}, { showError: false, errand: null })
}

/** Resolves to the URL of the user's picture, if there is one. */
export function fetchAvatar(): Promise<unknown> {
  return get('app/auth/avatar', {}, { showError: false })
}
