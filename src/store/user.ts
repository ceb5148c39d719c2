import { defineStore } from 'pinia'
import { computed, ref } from 'vue'
import { fetchProfile as requestProfile, postLogout } from '@/api/auth'
import { forgetFormDrafts } from '@/core/form/draft-storage'
import { createCachedFetch } from '@/core/request/cached-fetch'
import { writeCount } from '@/core/request/write-tracker'
import {
  currentStoredUserId,
  isLoggedIn,
  markSession,
  readStoredToken,
  type UserInfo,
} from '@/core/session/current-user'
import { bumpDataEpoch } from '@/core/session/data-epoch'
import { clearOnboardingStatus } from '@/core/session/onboarding-status'
import { normalizeRoles, normalizeUserInfo, resolveHome, resolveModules, toKeyList } from '@/domain/roles'
import { emit } from '@/platform/events'
import { systemModal } from '@/platform/messages'
import { relaunch } from '@/platform/pages'
import { getStored, removeStored, setStored, storedKeys } from '@/platform/storage'
import type { StoredKey, UserValues } from '@/stored-keys'
import { forgetLocalDrafts } from './tillpay-drafts'
import { resetVisibleRoutes } from './visible-routes'

/**
 * "session": deleted whenever the session ends. "signOut": stays when a session only expires, so that the user can go
 * on after signing in again. It is deleted when they sign out, or when somebody else signs in.
 */
type Ending = 'session' | 'signOut'

/** When the phone deletes each value that it stores for a user. */
const USER_KEYS: Record<keyof UserValues, Ending> = {
  token: 'session',
  userInfo: 'session',
  roles: 'session',
  perms: 'session',
  orgId: 'session',
  orgs: 'session',
  isOwner: 'session',
  companies: 'session',
  onboardingStatus: 'session',
  'myAvatarUrl:': 'session',
  logistics_identity: 'session',
  logistics_role: 'session',
  logistics_driver_type: 'session',
  logistics_common_addr: 'session',
  devToken: 'session',
  clientId: 'session',
  appPendingPayCharge: 'session',
  lastUserId: 'signOut',
  lastOrgId: 'signOut',
  loginRedirect: 'signOut',
  loginNav: 'signOut',
  pendingScanRaw: 'signOut',
  publishedDrafts: 'signOut',
  publishedKeys: 'signOut',
  draftAttempts: 'signOut',
  auctionBidders: 'signOut',
  logistics_merchant_tab: 'signOut',
  logistics_driver_tab: 'signOut',
  warehouse_role: 'signOut',
  wh_ratio_: 'signOut',
  invoice_titles: 'signOut',
  tpySelectedRole: 'signOut',
  tpyFaceCallback: 'signOut',
}

function forgetStored(ending: Ending): void {
  for (const key of storedKeys() as StoredKey[]) {
    const name = key.replace(/^(myAvatarUrl:|wh_ratio_).*/, '$1') as keyof UserValues
    if (USER_KEYS[name] === ending) removeStored(key)
  }
}

/**
 * Requests the profile. Callers share a running request, unless the session has changed or a write was sent since.
 * `fetchFresh` can't be used here: it waits for writes, and a write may wait for the profile.
 */
const profiles = createCachedFetch((_key: string) => requestProfile())
/** The number of writes sent before the current profile was requested. Late answers to older requests are ignored. */
let writesBeforeProfile = 0

/** The signed-in user. Stored on the phone, so that they stay signed in after a restart. */
export const useUserStore = defineStore('user', () => {
  const token = ref(readStoredToken())
  const userInfo = ref<UserInfo | null>(getStored('userInfo') || null)
  const roles = ref(storedKeysOf('roles'))
  const perms = ref(storedKeysOf('perms'))

  const isLogin = computed(() => token.value !== '')
  const home = computed(() => resolveHome(roles.value))
  const modules = computed(() => resolveModules(roles.value))

  /** Whether the user has a role, by its name in the back end or in the app. Superadmins have every role. */
  function hasRole(key: string) {
    return includesKey([...roles.value, ...normalizeRoles(roles.value)], key, 'superadmin')
  }

  function hasPerm(key: string) {
    return includesKey(perms.value, key, '*:*:*')
  }

  function hasModule(key: string) {
    return modules.value.some((module) => module === key)
  }

  /** Changes only what is given. Without a token, the stored one is used. */
  function setAuth(auth: { token?: string; userInfo?: UserInfo | null; roles?: string[]; perms?: string[] }) {
    const isNewToken = Boolean(auth.token) && auth.token !== token.value
    const isChange = isNewToken || isOtherSet(auth.roles, roles.value) || isOtherSet(auth.perms, perms.value)

    if (auth.token) storeToken(auth.token)
    token.value = readStoredToken()
    if (auth.userInfo) setUserInfo(auth.userInfo)
    if (auth.roles) setStored('roles', (roles.value = auth.roles))
    if (auth.perms) setStored('perms', (perms.value = auth.perms))

    if (!isChange) return
    clearCaches()
    announce(true)
  }

  function setUserInfo(info: UserInfo) {
    userInfo.value = info
    setStored('userInfo', info)
    const userId = currentStoredUserId()
    if (![userId, ''].includes(getStored('lastUserId'))) forgetStored('signOut')
    setStored('lastUserId', userId)
  }

  /**
   * Continues the session for another company of the same user. Roles and permissions stay until the next profile
   * comes, and no event is emitted.
   */
  function changeCompany(tenantCode: string | undefined, newToken?: string | null) {
    if (newToken) {
      storeToken(newToken)
      token.value = newToken
      resetVisibleRoutes()
    }
    setUserInfo({ ...userInfo.value, tenantCode })
  }

  async function fetchProfile() {
    const isSameSession = markSession()
    const writes = writeCount()
    const profile = await profiles.load(`${readStoredToken()} ${writes}`).finally(profiles.forget)
    if (!isSameSession() || writes < writesBeforeProfile) return
    writesBeforeProfile = writes
    setAuth({
      userInfo: normalizeUserInfo(profile),
      roles: unlessEmpty(toKeyList(profile?.rolePermission)) ?? unlessEmpty(toKeyList(profile?.roles)),
      perms: unlessEmpty(toKeyList(profile?.menuPermission ?? profile?.perms)),
    })
  }

  function gotoHome() {
    return relaunch(home.value)
  }

  /** Signs the user out on the phone, without waiting for the back end. Never rejects. */
  async function logout() {
    // These calls read the user and the token at once, so they come before the session is deleted.
    forgetFormDrafts()
    const forgotten = forgetLocalDrafts()
    void postLogout().catch(() => {})
    forgetStored('signOut')
    clear()
    await forgotten
  }

  function clear() {
    const hadSession = isLogin.value || isLoggedIn()
    token.value = ''
    userInfo.value = null
    roles.value = []
    perms.value = []
    forgetStored('session')
    clearCaches()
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

function storedKeysOf(name: 'roles' | 'perms'): string[] {
  const keys = getStored(name)
  return Array.isArray(keys) ? keys : []
}

function storeToken(token: string) {
  if (setStored('token', token)) return
  void systemModal({
    title: '手机存储空间不足',
    content: '登录状态无法保存，下次打开应用时需要重新登录。',
    showCancel: false,
    confirmText: '知道了',
  })
}

function clearCaches() {
  clearOnboardingStatus()
  resetVisibleRoutes()
}

function announce(isLogin: boolean) {
  bumpDataEpoch()
  emit('fyw:auth:change', { isLogin })
}

function includesKey(keys: readonly string[], key: string, master: string) {
  return key !== '' && (keys.includes(master) || keys.includes(key))
}

function isOtherSet(given: string[] | undefined, current: string[]) {
  const keysOf = (list: string[]) => [...new Set(list)].sort().join()
  return given !== undefined && keysOf(given) !== keysOf(current)
}

function unlessEmpty(list: string[]) {
  return list.length ? list : undefined
}
