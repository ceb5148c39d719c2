import { defineStore } from 'pinia'
import { computed, ref } from 'vue'
import { fetchProfile as requestProfile, postLogout } from '@/api/auth'
import { forgetSecretDrafts } from '@/core/local-drafts'
import { normalizeRoles, normalizeUserInfo, resolveHome, resolveModules, toKeyList } from '@/domain/roles'
import {
  bumpDataEpoch,
  clearOnboardingStatus,
  isLoggedIn,
  markSession,
  readStoredToken,
  type UserInfo,
} from '@/core/session'
import { emit } from '@/platform/events'
import { relaunch } from '@/platform/pages'
import { getStored, removeStored, setStored, storedKeys } from '@/platform/storage'
import { linkFrom } from '@/routes'
import type { StoredKey } from '@/stored-keys'
import { clearPublishTenantCache } from '@/store/publish-tenants'
import { resetVisibleRoutes } from '@/store/visible-routes'

/** All that the phone keeps of a session, besides avatars and the onboarding status. */
const SESSION_KEYS: readonly StoredKey[] = [
  'token',
  'userInfo',
  'roles',
  'perms',
  'orgId',
  'orgs',
  'isOwner',
  'logistics_identity',
  'logistics_role',
  'logistics_driver_type',
  'logistics_common_addr',
  'devToken',
  'clientId',
]

/** The signed-in user. The phone's storage keeps him between two starts. */
export const useUserStore = defineStore('user', () => {
  const token = ref(readStoredToken())
  const userInfo = ref<UserInfo | null>(getStored('userInfo') || null)
  const roles = ref(getStored('roles') || [])
  const perms = ref(getStored('perms') || [])

  const isLogin = computed(() => token.value !== '')
  const home = computed(() => resolveHome(roles.value))
  const modules = computed(() => resolveModules(roles.value))

  /** Takes the back end's role keys as well as the app's own. */
  function hasRole(key: string) {
    return holds([...roles.value, ...normalizeRoles(roles.value)], key, 'superadmin')
  }

  function hasPerm(key: string) {
    return holds(perms.value, key, '*:*:*')
  }

  function hasModule(key: string) {
    return modules.value.some((module) => module === key)
  }

  /** What is not given stays as it is; the token then comes from storage. */
  function setAuth(auth: { token?: string; userInfo?: UserInfo | null; roles?: string[]; perms?: string[] }) {
    const isNewToken = Boolean(auth.token) && auth.token !== token.value
    const isChange = isNewToken || isOtherSet(auth.roles, roles.value) || isOtherSet(auth.perms, perms.value)

    if (auth.token) setStored('token', auth.token)
    token.value = readStoredToken()
    if (auth.userInfo) setUserInfo(auth.userInfo)
    if (auth.roles) setStored('roles', (roles.value = auth.roles))
    if (auth.perms) setStored('perms', (perms.value = auth.perms))

    if (!isChange) return
    forgetAnswers()
    announce(true)
  }

  function setUserInfo(info: UserInfo) {
    userInfo.value = info
    setStored('userInfo', info)
  }

  /** Goes on for another company of the same user. Rights stay until the next profile, and nothing is announced. */
  function changeCompany(tenantCode: string | undefined, newToken?: string) {
    if (newToken) {
      setStored('token', newToken)
      token.value = newToken
      resetVisibleRoutes()
    }
    setUserInfo({ ...userInfo.value, tenantCode })
  }

  async function fetchProfile() {
    const isSameSession = markSession()
    const profile = await requestProfile()
    if (!isSameSession()) return
    setAuth({
      userInfo: normalizeUserInfo(profile),
      roles: unlessEmpty(toKeyList(profile?.rolePermission)) ?? unlessEmpty(toKeyList(profile?.roles)),
      perms: unlessEmpty(toKeyList(profile?.menuPermission ?? profile?.perms)),
    })
  }

  function gotoHome() {
    return relaunch(linkFrom(home.value))
  }

  /** Never rejects: the phone forgets the user even when the back end cannot be told. */
  async function logout() {
    const isSameSession = markSession()
    await Promise.all([forgetSecretDrafts(), postLogout().catch(() => {})])
    if (isSameSession()) clear()
  }

  function clear() {
    const hadSession = isLogin.value || isLoggedIn()
    token.value = ''
    userInfo.value = null
    roles.value = []
    perms.value = []
    SESSION_KEYS.forEach(removeStored)
    for (const key of storedKeys()) if (key.startsWith('myAvatarUrl:')) removeStored(key as StoredKey)
    forgetAnswers()
    if (hadSession) announce(false)
  }

  return {
    token,
    userInfo,
    roles,
    perms,
    isLogin,
    home,
    modules,
    hasRole,
    hasPerm,
    hasModule,
    setAuth,
    changeCompany,
    fetchProfile,
    gotoHome,
    logout,
    clear,
  }
})

function forgetAnswers() {
  clearOnboardingStatus()
  resetVisibleRoutes()
  clearPublishTenantCache()
}

function announce(isLogin: boolean) {
  bumpDataEpoch()
  emit('fyw:auth:change', { isLogin })
}

function holds(held: readonly string[], key: string, master: string) {
  return key !== '' && (held.includes(master) || held.includes(key))
}

function isOtherSet(given: string[] | undefined, held: string[]) {
  const keysOf = (list: string[]) => [...new Set(list)].sort().join()
  return given !== undefined && keysOf(given) !== keysOf(held)
}

function unlessEmpty(list: string[]) {
  return list.length ? list : undefined
}
