import { markSession, readStoredToken } from '@/core/session/current-user'
import {
  isBlockedByReview,
  recheckOnboardingPending,
  ONBOARDING_BLOCKED_TEXT,
  showOnboardingNotice,
} from '@/core/session/onboarding-status'
import { hideLoading, loading as showLoading } from '@/core/ui/feedback'
import { config } from '@/env/config'
import type { PlatformFailure } from '@/platform/failure'
import { type HttpResponse, type HttpRequest, request as sendRequest } from '@/platform/http'
import { getStored } from '@/platform/storage'
import { ERR } from './api-constants'
import { beginWrite, createErrand, type Errand } from './errand'
import {
  checkEnvelope,
  FORBIDDEN_CODES,
  showNetworkError,
  showStatusError,
  muteErrorToast,
  UNAUTHORIZED_CODES,
} from './request-failures'
import { CODE, isWriteMethod, normalizeResponse, shouldRetry } from './request-rules'
import { trackWrite } from './write-tracker'

export interface RequestOptions {
  header?: Record<string, string>
  /** Shows the loading indicator. A string replaces its text, 加载中. */
  loading?: boolean | string
  /** Whether to show a message after a failure. Default: true. */
  showError?: boolean
  /** A POST that changes nothing: sent without an idempotency key, and also while the onboarding is under review. */
  readOnly?: boolean
  /**
   * The errand that the write belongs to. If the write is sent again with the same errand, the back end does it only
   * once. null: doing it twice does no harm.
   */
  errand?: Errand | null
  /** Whether to send an `Idempotency-Key`. Default: true for writes. */
  idempotency?: boolean
  /** How often to retry after a network failure. Default: 0. */
  retry?: number
  /** Sends a write although the onboarding is under review. */
  skipAuditCheck?: boolean
  /** Whether to return only the `data` of the envelope. Default: true. */
  unwrap?: boolean
  timeout?: number
}

/** Makes `errand` required for writes, so that nobody forgets it. null says that doing it twice does no harm. */
export type WriteOptions = RequestOptions & ({ errand: Errand | null } | { readOnly: true })

/** What the back end wraps its answers in. `code` tells a success from a refusal. */
export interface ResponseEnvelope<T = unknown> {
  code: number
  msg?: string
  data?: T
}

/**
 * An answer that says no. With `audit`, the app itself has refused to send the request, because the onboarding is under
 * review.
 */
export interface Refusal extends ResponseEnvelope {
  audit?: boolean
}

/** What a call rejects with. By default, the user sees a message: see `showError` and `muteErrorToast`. */
export type RequestFailure = Refusal | HttpResponse | PlatformFailure

/** The back end's error message, for callers that set `showError: false`. `fallback` if there is none. */
export function refusalText(error: unknown, fallback: string): string {
  const { msg, data } = (error ?? {}) as Partial<Refusal>
  return String(msg || (data as Partial<Refusal> | null | undefined)?.msg || fallback)
}

/** Whether a request failed because the user has to sign in: there is no session, or it has expired. */
export function isUnauthorized(error: unknown): boolean {
  return UNAUTHORIZED_CODES.includes((error as Partial<Refusal> | null)?.code ?? NaN)
}

/** Whether no answer came from the back end. A write may have succeeded all the same. */
export function isAnswerLost(error: unknown): boolean {
  const { errMsg, statusCode, data } = (error ?? {}) as Partial<PlatformFailure & HttpResponse>
  return errMsg !== undefined || (statusCode !== undefined && !isEnvelope(data))
}

/** Whether an answer comes from the back end itself. The error page of a proxy can't tell what became of a write. */
function isEnvelope(body: unknown): boolean {
  return typeof body === 'object' && body !== null && CODE.FIELD in body
}

/** Why a request failed. To find out whether a write may have succeeded all the same, use `isAnswerLost`. */
interface FailureReason {
  /** The back end answered and said no. After any other failure (busy, offline, signed out), keep what is on screen. */
  isRefusal: boolean
  /** The message to show. '' if there is none, such as after a network failure or if the user has to sign in. */
  reason: string
}

// Error messages of a back end that is busy or broken. They don't count as refusals, but 订单已超时取消 does.
const BUSY_WORDS = /繁忙|稍[后候]|频繁|维护中/
const ERROR_WORDS = /超时(?!\S{0,6}(取消|关闭))|(系统|服务|网络|未知)\S{0,2}(异常|错误|故障)/

/** Whether the back end was too busy, so that the same request may succeed later. */
export function isBusy(error: unknown): boolean {
  const { code } = (error ?? {}) as Partial<Refusal>
  return code === ERR.SYSTEM_BUSY || BUSY_WORDS.test(refusalText(error, ''))
}

export function failureOf(error: unknown): FailureReason {
  const { code = NaN, statusCode = 0 } = (error ?? {}) as Partial<Refusal & HttpResponse>
  if (isUnauthorized(error) || statusCode >= 500) return { isRefusal: false, reason: '' }
  const reason = refusalText(error, FORBIDDEN_CODES.includes(code) ? '无权限' : '')
  return { isRefusal: reason !== '' && !isBusy(error) && !ERROR_WORDS.test(reason), reason }
}

/** The back end's error message, to be shown in place of the missing data. Suppresses the toast with this message. */
export function inlineErrorText(error: unknown): string {
  muteErrorToast(error)
  return failureOf(error).reason
}

/** For `catch`: turns a refusal into null, and suppresses its toast. All other errors are thrown again. */
export function nullIfRefused(error: unknown): null {
  if (!failureOf(error).isRefusal) throw error
  muteErrorToast(error)
  return null
}

// ---- sending requests

/** Returns the answer's `data`, typed by the caller: `get<OrderDetail>('app/trade/order/detail', { id })`. */
export function get<T>(path: string, query?: object, options?: RequestOptions): Promise<T> {
  return requestNormalized({ url: path, method: 'GET', data: query, ...options })
}

export function post<T>(path: string, body: object | undefined, options: WriteOptions): Promise<T | null> {
  return requestNormalized({ url: path, method: 'POST', data: body, ...options })
}

export function put<T>(path: string, body: object | undefined, options: WriteOptions): Promise<T | null> {
  return requestNormalized({ url: path, method: 'PUT', data: body, ...options })
}

export function del<T>(path: string, data: object | undefined, options: WriteOptions): Promise<T | null> {
  return requestNormalized({ url: path, method: 'DELETE', data, ...options })
}

async function requestNormalized<T>(call: ApiCall): Promise<T> {
  return normalizeResponse(await request<T>(call))
}

interface ApiCall extends RequestOptions {
  /** The path after `config.app_url`, such as `app/friend/102`. */
  url: string
  method?: HttpRequest['method']
  data?: object
}

/** Sends a request. `get`, `post`, `put` and `del` do the same, and also repair the answer with `normalizeResponse`. */
export function request<T>(call: ApiCall): Promise<T> {
  const answer = sendWithRetries<T>(call, call.errand ?? createErrand())
  if (isWriteMethod(call.method ?? 'GET') && !call.readOnly) trackWrite(answer)
  return answer
}

async function sendWithRetries<T>(call: ApiCall, errand: Errand, retriesMade = 0): Promise<T> {
  const { url, method = 'GET', data = {}, showError = true, retry = 0, unwrap = true } = call
  const isWrite = isWriteMethod(method) && !call.readOnly
  if (isWrite && !call.skipAuditCheck && isBlockedByReview(url)) await refuseWhilePending(showError)

  const { idempotency = isWrite } = call
  const write = idempotency ? beginWrite(errand, `${method} ${url}`, data) : undefined
  if (write?.answer) return write.answer.data as T
  const token = readStoredToken()
  const isSameSession = markSession()
  let answer: HttpResponse
  try {
    answer = await send(call, method, write?.body ?? data, write?.key)
  } catch (error) {
    const failure = error as PlatformFailure
    if (retriesMade < retry && shouldRetry(failure)) {
      await new Promise((resolve) => setTimeout(resolve, 1000 * 2 ** retriesMade))
      if (isSameSession()) return sendWithRetries(call, errand, retriesMade + 1)
    }
    if (showError) showNetworkError(failure, '网络较慢，请求超时，请稍后重试', '网络连接失败，请检查网络后重试')
    throw failure
  }

  if (answer.statusCode !== 200 || typeof answer.data !== 'object' || !answer.data) {
    if (isEnvelope(answer.data)) write?.fail()
    if (showError) showStatusError(answer.statusCode)
    throw answer
  }
  const envelope = answer.data as ResponseEnvelope<T>
  if (checkEnvelope(envelope, { ...call, token, isSameSession, showError, isWrite })) {
    write?.fail()
    throw envelope
  }
  const result = unwrap ? envelope.data : envelope
  write?.succeed(result)
  return result as T
}

function send(call: ApiCall, method: HttpRequest['method'], data: object, key?: string): Promise<HttpResponse> {
  const { url, header, loading = false, timeout } = call
  return whileLoading(loading === true ? '加载中' : loading, () =>
    sendRequest({
      url: apiUrl(url),
      method,
      data: method === 'GET' ? withoutEmptyFields(data) : data,
      header: {
        'content-type': 'application/json;charset=UTF-8',
        ...(key && { 'Idempotency-Key': key }),
        ...header,
        ...identityHeaders(),
      },
      timeout: timeout || config.timeout,
    }),
  )
}

/** Shows the loading indicator with this text until `transfer` has settled. false: shows none. */
export async function whileLoading<T>(text: string | false, transfer: () => Promise<T>): Promise<T> {
  if (!text) return transfer()
  showLoading(text)
  try {
    return await transfer()
  } finally {
    hideLoading()
  }
}

/** Checks the onboarding status again, and throws a refusal if the onboarding is still under review. */
export async function refuseWhilePending(showNotice: boolean): Promise<void> {
  if (!(await recheckOnboardingPending())) return
  if (showNotice) showOnboardingNotice()
  throw { code: CODE.FAIL, msg: ONBOARDING_BLOCKED_TEXT, audit: true } satisfies RequestFailure
}

export function apiUrl(path: string): string {
  return `${config.app_url}/${path.replace(/^\/+/, '')}`
}

function withoutEmptyFields(query: object): object {
  return Object.fromEntries(Object.entries(query).filter(([, value]) => value !== null && value !== undefined))
}

// ---- headers with the session, company and client

export function getClientId(): string {
  return getStored('clientId') || config.clientId
}

export function identityHeaders(): Record<string, string> {
  const orgId = getStored('orgId')
  return { ...credentials(), ...(orgId && { 'X-Org-Id': orgId }), 'X-Client': 'app' }
}

function credentials(): Record<string, string> {
  const token = readStoredToken()
  const clientid = getClientId()
  return { ...(token && { Authorization: `Bearer ${token}` }), ...(clientid && { clientid }) }
}

/**
 * Headers for downloads that don't go through `request`. Empty unless the URL belongs to the back end: nobody else may
 * get the session token.
 */
export function sessionHeaders(url: string): Record<string, string> {
  try {
    const isOwn = new URL(url, location.href).origin === new URL(config.app_url, location.href).origin
    return isOwn ? credentials() : {}
  } catch {
    return {} // not a valid URL
  }
}
