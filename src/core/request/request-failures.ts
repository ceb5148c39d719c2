import { currentPagePath } from '@/core/page/top-page'
import { clearSession } from '@/core/session/clear-session'
import { readStoredToken } from '@/core/session/current-user'
import { getLoginRedirect, loginPageUrl, rememberLoginBack, setLoginRedirect } from '@/core/session/login-navigation'
import {
  clearOnboardingStatus,
  recheckOnboardingPending,
  OnboardingStatus,
  setOnboardingStatus,
  showOnboardingNotice,
} from '@/core/session/onboarding-status'
import { hideLoading, toast } from '@/core/ui/feedback'
import { emit } from '@/platform/events'
import type { PlatformFailure } from '@/platform/failure'
import { pageStack, relaunch } from '@/platform/pages'
import type { ResponseEnvelope } from './request'
import { CODE } from './request-rules'

// What the user sees after a failed request, and what happens to the session.

const SUCCESS_CODES: number[] = [CODE.SUCCESS, 200]
export const UNAUTHORIZED_CODES: number[] = [CODE.UNAUTH, 401]
export const FORBIDDEN_CODES: number[] = [CODE.FORBIDDEN, 403]

export function showErrorToast(text: string): void {
  toast(text, 2000)
}

export function showNetworkError({ errMsg = '' }: PlatformFailure, timeoutText: string, otherText: string): void {
  if (/abort/i.test(errMsg)) return
  showErrorToast(/timeout/i.test(errMsg) ? timeoutText : otherText)
}

export function showStatusError(status: number): void {
  showErrorToast(status >= 500 ? '服务器繁忙，请稍后重试' : `请求失败（${status || '未知'}），请稍后重试`)
}

const AUDIT_PENDING_PATTERN = /审核中|待审核|尚未通过审核|未通过审核|审核未通过|正在审核/
const AUDIT_SUBJECT_PATTERN = /入驻|企业|商家|商户|资质|实名|营业执照|主体/

interface RequestContext {
  /** The session token that the request was sent with. */
  token: string
  /** Whether the user and the company are still the same. */
  isSameSession: () => boolean
  showError: boolean
  isWrite: boolean
}

const mutedErrors = new WeakSet<object>()

/** Suppresses the toast for a refused read. The caller shows the error itself, or can do without the data. */
export function muteErrorToast(failure: unknown): void {
  mutedErrors.add(Object(failure))
}

/** Returns whether the answer is a failure. If so, also shows its message, and ends a session that has expired. */
export function checkEnvelope(envelope: ResponseEnvelope | null, context: RequestContext): boolean {
  const { showError, isWrite } = context
  const code = envelope?.code ?? CODE.FAIL
  const msg = String(envelope?.msg ?? '')
  if (SUCCESS_CODES.includes(code)) return false

  const soundsLikeReview = AUDIT_PENDING_PATTERN.test(msg) && AUDIT_SUBJECT_PATTERN.test(msg)
  if (isWrite && soundsLikeReview && context.isSameSession()) {
    void checkReview(msg, showError)
  } else if (UNAUTHORIZED_CODES.includes(code)) {
    handleUnauthorized(msg, context.token, showError)
  } else if (showError) {
    const showMessage = () => showErrorToast(msg || (FORBIDDEN_CODES.includes(code) ? '无权限' : '操作失败'))
    if (isWrite) showMessage()
    else setTimeout(() => mutedErrors.has(envelope!) || showMessage()) // delayed, so that the page can mute it first
  }
  return true
}

/**
 * Called when a write is refused with a message that sounds as if the onboarding were under review. Other refusals use
 * similar words, so the real status is fetched before the user sees anything.
 */
async function checkReview(msg: string, showError: boolean): Promise<void> {
  setOnboardingStatus(OnboardingStatus.PENDING)
  const isPending = await recheckOnboardingPending()
  if (!showError) return
  if (isPending) showOnboardingNotice()
  else showErrorToast(msg)
}

/**
 * Pages for users who are not signed in. If the back end rejects the session there, the user sees a message and stays
 * on the page.
 */
const UNAUTHORIZED_QUIET_PAGES = [
  '/pages-user/account/reset-password',
  '/pages/register/index',
  '/pages/login/index',
  '/pages-user/doc/agreement',
]

let unauthorizedHandling = false

/**
 * The token of a session that ended without a message, because a request with `showError: false` was the first to fail.
 * The next failure shows the message.
 */
let silentlyEndedToken = ''

function handleUnauthorized(msg: string, sentToken: string, showError: boolean): void {
  const token = readStoredToken()
  const isOfThisSession = sentToken === token || (!token && sentToken === silentlyEndedToken)
  if (!isOfThisSession) return

  const page = currentPagePath()
  if (UNAUTHORIZED_QUIET_PAGES.some((quiet) => page.includes(quiet))) {
    if (showError) showErrorToast(/认证失败|无法访问系统资源/.test(msg) ? '操作失败，请稍后重试' : msg || '操作失败')
    return
  }
  if (unauthorizedHandling) return

  hideLoading() // the loading indicator of another request must not cover the login page
  if (token) {
    clearSession()
    emit('fyw:auth:expired')
    clearOnboardingStatus()
  }
  silentlyEndedToken = showError ? '' : sentToken
  if (showError) leaveForLogin(page)
}

function leaveForLogin(page: string): void {
  unauthorizedHandling = true
  showErrorToast('请先登录')
  setLoginRedirect(page)
  rememberLoginBack(pageStack().at(-2)?.fullPath ?? page)
  setTimeout(() => {
    unauthorizedHandling = false
    void relaunch(loginPageUrl(getLoginRedirect())).catch(() => {})
  }, 800)
}
