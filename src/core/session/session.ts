import { readonly, ref } from 'vue'
import { currentPagePath } from '@/core/page/top-page'
import { type DialogOptions, modal } from '@/core/ui/feedback'
import { emit } from '@/platform/events'
import { push } from '@/platform/pages'
import { getStored, removeStored, setStored } from '@/platform/storage'
import { LOGIN_PAGE_PATH, type PageUrl } from '@/routes'

// ---- who is signed in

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

/** Removes the session from storage. To clear the `user` store as well, emit "fyw:auth:expired". */
export function clearSession(): void {
  for (const key of ['token', 'orgId', 'roles', 'perms', 'userInfo'] as const) removeStored(key)
  clearLoginNav()
  bumpDataEpoch()
  emit('fyw:auth:change', { isLogin: false })
}

// ---- changes of the user or the company

const BUMP_PAUSE_MS = 300

const storedEpoch = Number(getStored('dataEpoch'))
const epoch = ref(storedEpoch > 0 && storedEpoch < Infinity ? storedEpoch : 1)
let lastBump = { at: -Infinity, isSameSession: () => false }

/** Grows when the user, the company or the user's rights change. Watch it to load their data again. */
export const dataEpoch = readonly(epoch)

/**
 * Call this after a change of the user or the company. Several places report the same change, so calls in quick
 * succession count as one, unless the user or the company has changed again.
 */
export function bumpDataEpoch(): void {
  const now = performance.now()
  if (now - lastBump.at < BUMP_PAUSE_MS && lastBump.isSameSession()) return
  lastBump = { at: now, isSameSession: markSession() }
  epoch.value++
  setStored('dataEpoch', epoch.value)
}

// ---- onboarding: a company's application to join the market. While it is under review, its user may only read.

export const OnboardingStatus = {
  /** Not loaded yet, or the status does not restrict the user. */
  UNKNOWN: '',
  /** The company has not applied. */
  NONE: 'none',
  PENDING: '0',
  APPROVED: '1',
  REJECTED: '2',
  WITHDRAWN: '3',
} as const

export const ONBOARDING_BLOCKED_TEXT = '入驻申请审核中，暂不能进行该操作'

/** Grows with each change of the stored status. Makes `getOnboardingStatus` reactive, which storage is not. */
const statusChanges = ref(0)

export function getOnboardingStatus(): string {
  void statusChanges.value
  return getStored('onboardingStatus')
}

export function isOnboardingPending(): boolean {
  return getOnboardingStatus() === OnboardingStatus.PENDING
}

export function setOnboardingStatus(value: string | number | null | undefined): void {
  const status = String(value ?? '')
  if (!status) return clearOnboardingStatus()
  setStored('onboardingStatus', status)
  statusChanges.value++
}

/**
 * Forgets the status. The next `recheckOnboardingStatus` sends a new request, because the answer to a running one may
 * be for the previous user or rights.
 */
export function clearOnboardingStatus(): void {
  removeStored('onboardingStatus')
  statusChanges.value++
  statusRequest = undefined
}

let fetchStatus: () => Promise<unknown> = async () => {}

/** Sets the function that fetches the status. The store provides it, since `core` must not import `api`. */
export function setOnboardingStatusFetcher(fetcher: typeof fetchStatus): void {
  fetchStatus = fetcher
}

let statusRequest: Promise<void> | undefined

/** Fetches the status again. Calls at the same time share one request. Never rejects. */
export function recheckOnboardingStatus(): Promise<void> {
  if (statusRequest) return statusRequest
  const started = fetchStatus()
    .catch(() => {})
    .then(() => {
      if (statusRequest === started) statusRequest = undefined
    })
  return (statusRequest = started)
}

/**
 * True if the onboarding may have been decided, but the status or the new rights could not be loaded. Meanwhile the
 * user may write, and each check fetches the status again.
 */
export let isOutcomeUnknown = false

export function setOutcomeUnknown(isUnknown: boolean): void {
  isOutcomeUnknown = isUnknown
}

/** Whether the onboarding may have been decided without the app knowing it yet. */
export function awaitsDecision(): boolean {
  return isLoggedIn() && (isOnboardingPending() || isOutcomeUnknown || statusRequest !== undefined)
}

/** Whether the onboarding is still under review. Fetches the status first if it may have been decided. */
export async function recheckOnboardingPending(): Promise<boolean> {
  if (awaitsDecision()) await recheckOnboardingStatus()
  return isOnboardingPending()
}

/**
 * Whether a write to this path is blocked, because the onboarding is under review. Writes to `app/auth/` never are:
 * they sign users in and out, send applications and switch companies.
 */
export function isBlockedByReview(path: string): boolean {
  return isOnboardingPending() && !/^\/*app\/auth\//.test(path)
}

let onboardingNoticeOpen = false

export function showOnboardingNotice(): void {
  if (onboardingNoticeOpen) return
  onboardingNoticeOpen = true
  void modal({
    title: '入驻审核中',
    content: `${ONBOARDING_BLOCKED_TEXT}。\n您仍可浏览找货、商品与店铺；审核通过后即可发布、报价与下单。`,
    confirmText: '查看进度',
    cancelText: '继续浏览',
  }).then(({ confirm }) => {
    onboardingNoticeOpen = false
    if (confirm) return push('/pages-user/enterprise/apply').catch(() => {})
  })
}

// ---- signing in, and where to go afterwards

export function isLoginPath(address: string): boolean {
  return address.trim().startsWith(LOGIN_PAGE_PATH)
}

/**
 * Whether the user may return to this address after the sign-in. Not to login pages, and not to payments, whose URL
 * holds a secret.
 */
function mayReturnTo(address: string): boolean {
  return address !== '' && !isLoginPath(address) && !address.startsWith('/pages/app/pay')
}

/** Stores the page to open after the sign-in, unless `mayReturnTo` forbids it. */
export function setLoginRedirect(address: string): void {
  const target = address.trim()
  if (mayReturnTo(target)) setStored('loginRedirect', target)
}

export function getLoginRedirect(): string {
  return getStored('loginRedirect').trim()
}

export function clearLoginRedirect(): void {
  removeStored('loginRedirect')
}

export interface LoginNavMemory {
  /** Where `goBack` leads from the first page after the sign-in. */
  back: string
  /** The page that was opened after the sign-in; '' before that. */
  land: string
  /** When `back` was written, in ms. */
  ts: number
}

export function readLoginNav(): LoginNavMemory {
  return { back: '', land: '', ts: 0, ...(getStored('loginNav') || {}) }
}

export function writeLoginNav(memory: LoginNavMemory): void {
  setStored('loginNav', memory)
}

export function rememberLoginBack(address: string): void {
  const back = address.trim()
  if (mayReturnTo(back)) writeLoginNav({ back, land: '', ts: Date.now() })
}

export function clearLoginNav(): void {
  removeStored('loginNav')
}

export function loginPageUrl(target: string): PageUrl {
  const redirect = target.trim()
  return mayReturnTo(redirect) ? `${LOGIN_PAGE_PATH}?redirect=${encodeURIComponent(redirect)}` : LOGIN_PAGE_PATH
}

let loginOpening = false

/** Opens the login page. After the sign-in, the user gets to `redirect`, or back to the current page. */
export function navigateToLogin({ redirect = '' }: { redirect?: string } = {}): void {
  const current = currentPagePath()
  const target = redirect || current
  if (isLoginPath(current)) return setLoginRedirect(target)
  if (loginOpening) return

  loginOpening = true
  setLoginRedirect(target)
  rememberLoginBack(current)
  void push(loginPageUrl(target))
    .catch(() => {})
    .finally(() => {
      loginOpening = false
    })
}

export function goLogin(): void {
  navigateToLogin()
}

/** Returns whether the user is signed in. If not, a dialog offers to sign in: `if (!requireLogin()) return`. */
export function requireLogin({
  tip = '该功能需要登录后使用',
  title = '需要登录',
  redirect = '',
  confirmText = '去登录',
  cancelText = '再看看',
}: { tip?: string; redirect?: string } & Pick<DialogOptions, 'title' | 'confirmText' | 'cancelText'> = {}): boolean {
  if (isLoggedIn()) return true
  void modal({ title, content: tip, confirmText, cancelText }).then(({ confirm }) => {
    if (confirm) navigateToLogin({ redirect })
  })
  return false
}
