import { emit } from '@/platform/events'
import { removeStored } from '@/platform/storage'
import { bumpDataEpoch } from './data-epoch'
import { clearLoginNav } from './login-navigation'

/** Removes the session from storage. To clear the `user` store as well, emit "fyw:auth:expired". */
export function clearSession(): void {
  for (const key of ['token', 'orgId', 'roles', 'perms', 'userInfo'] as const) removeStored(key)
  clearLoginNav()
  bumpDataEpoch()
  emit('fyw:auth:change', { isLogin: false })
}
