import { currentPagePath } from '@/core/page/top-page'
import { type DialogOptions, modal } from '@/core/ui/feedback'
import { push } from '@/platform/pages'
import { getStored, removeStored, setStored } from '@/platform/storage'
import { LOGIN_PAGE_PATH, type PageUrl } from '@/routes'
import { isLoggedIn } from './current-user'

// The way to the login page and back. `loginRedirect` is the page to open after the sign-in, and `loginNav` tells where
// `goBack` leads from there.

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
