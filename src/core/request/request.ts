import { ERR } from '@/core/request/api-constants'
import { beginWrite, createErrand, type Errand } from '@/core/request/errand'
import { CODE, isWriteMethod, normalized, shouldRetry } from '@/core/request/request-rules'
import {
  checkEnvelope,
  FORBIDDEN_CODES,
  showNetworkError,
  showStatusError,
  takeOver,
  UNAUTHORIZED_CODES,
} from '@/core/request/request-failures'
import {
  isHeldUp,
  isStillPending,
  markSession,
  ONBOARDING_BLOCKED_TEXT,
  readStoredToken,
  showOnboardingNotice,
} from '@/core/session/session'
import { hideLoading, loading as showLoading } from '@/core/ui/feedback'
import { noteWrite } from '@/core/request/write-tracker'
import { config } from '@/env/config'
import type { PlatformFailure } from '@/platform/failure'
import { type HttpAnswer, type HttpRequest, request as sendRequest } from '@/platform/http'
import { getStored } from '@/platform/storage'

export interface RequestOptions {
  header?: Record<string, string>
  /** Shows the loading indicator, with this text if it is one. */
  loading?: boolean | string
  /** Whether the user is told of a failure; true unless told otherwise. */
  showError?: boolean
  /** A POST that only asks: it goes out during a review, and without a key. */
  reads?: boolean
  /** What a write is for: sent again for the same errand, it is done once. null: it may well be done twice. */
  errand?: Errand | null
  /** Whether an `Idempotency-Key` goes along; it does with writes. */
  idempotency?: boolean
  /** How often a network failure is tried again. */
  retry?: number
  /** Sends a write although the onboarding is under review. */
  skipAuditCheck?: boolean
  /** false: the whole envelope instead of its `data`. */
  unwrap?: boolean
  timeout?: number
}

/** Every write names its errand, or says that it may well be done twice: so none is forgotten. */
export type WriteOptions = RequestOptions & ({ errand: Errand | null } | { reads: true })

export interface ResponseEnvelope<T = unknown> {
  code: number
  msg?: string
  data?: T
}

/** The back end's no. `audit`: nothing was sent, since the onboarding is under review. */
export interface Refusal extends ResponseEnvelope {
  audit?: boolean
}

/** What a call rejects with. The user has already seen its message, unless the caller asked for silence. */
export type RequestFailure = Refusal | HttpAnswer | PlatformFailure

/** The back end's own words, for callers that asked for silence. */
export function refusalText(error: unknown, fallback: string): string {
  const { msg, data } = (error ?? {}) as Partial<Refusal>
  return String(msg || (data as Partial<Refusal> | null | undefined)?.msg || fallback)
}

/** Whether the back end has refused the session itself. */
export function isUnauthorized(error: unknown): boolean {
  return UNAUTHORIZED_CODES.includes((error as Partial<Refusal> | null)?.code ?? NaN)
}

/** Whether the back end's answer is missing: the write may have arrived all the same. */
export function isLost(error: unknown): boolean {
  const { errMsg, statusCode, data } = (error ?? {}) as Partial<PlatformFailure & HttpAnswer>
  return errMsg !== undefined || (statusCode !== undefined && !isEnvelope(data))
}

/** Why a request has failed. Whether a write may have arrived, `isLost` tells. */
interface FailureReason {
  /** The back end's no. Otherwise it was busy, could not be reached, or wants a sign-in: what is on screen stays. */
  isRefusal: boolean
  /** What it has said; '' when it could not be reached. */
  reason: string
}

/** How a back end speaks that is busy, or out of order. It may also say nothing at all. */
const BUSY_WORDS = /繁忙|稍[后候]|频繁|维护中/
const FAULT_WORDS = /超时|(系统|服务|网络|未知)\S{0,2}(异常|错误|故障)/

/** Whether the back end has said that it may take the same later. */
export function isBusy(error: unknown): boolean {
  const { code } = (error ?? {}) as Partial<Refusal>
  return code === ERR.SYSTEM_BUSY || BUSY_WORDS.test(refusalText(error, ''))
}

export function failureOf(error: unknown): FailureReason {
  const { code = NaN, statusCode = 0 } = (error ?? {}) as Partial<Refusal & HttpAnswer>
  if (isUnauthorized(error) || statusCode >= 500) return { isRefusal: false, reason: '' }
  const reason = refusalText(error, FORBIDDEN_CODES.includes(code) ? '无权限' : '')
  return { isRefusal: reason !== '' && !isBusy(error) && !FAULT_WORDS.test(reason), reason }
}

/** What the back end has said, for whoever shows it in the place of the answer: no message tells it besides. */
export function reasonInPlace(error: unknown): string {
  takeOver(error)
  return failureOf(error).reason
}

/** For `catch`: what the back end refuses is not there, and no message says so. All else goes on failing. */
export function noneIfRefused(error: unknown): null {
  if (!failureOf(error).isRefusal) throw error
  takeOver(error)
  return null
}

// ---- calls

// The answer's `data`, typed by the caller: get<OrderDetail>('app/trade/order/detail', { id })
export function get<T>(path: string, query?: object, options?: RequestOptions): Promise<T> {
  return ask({ url: path, method: 'GET', data: query, ...options })
}

export function post<T>(path: string, body: object | undefined, options: WriteOptions): Promise<T | null> {
  return ask({ url: path, method: 'POST', data: body, ...options })
}

export function put<T>(path: string, body: object | undefined, options: WriteOptions): Promise<T | null> {
  return ask({ url: path, method: 'PUT', data: body, ...options })
}

export function del<T>(path: string, data: object | undefined, options: WriteOptions): Promise<T | null> {
  return ask({ url: path, method: 'DELETE', data, ...options })
}

async function ask<T>(call: Call): Promise<T> {
  return normalized(await request<T>(call))
}

interface Call extends RequestOptions {
  /** Relative to the API's base. */
  url: string
  method?: HttpRequest['method']
  data?: object
}

/** Gives the answer just as it came. */
export function request<T>(call: Call): Promise<T> {
  const answer = attempt<T>(call, call.errand ?? createErrand())
  if (isWriteMethod(call.method ?? 'GET') && !call.reads) noteWrite(answer)
  return answer
}

async function attempt<T>(call: Call, errand: Errand, retriesMade = 0): Promise<T> {
  const { url, method = 'GET', data = {}, showError = true, retry = 0, unwrap = true } = call
  const isWrite = isWriteMethod(method) && !call.reads
  if (isWrite && !call.skipAuditCheck && isHeldUp(url)) await refuseWhilePending(showError)

  const { idempotency = isWrite } = call
  const write = idempotency ? beginWrite(errand, `${method} ${url}`, data) : undefined
  if (write?.answer) return write.answer.data as T
  const token = readStoredToken()
  const isSameSession = markSession()
  let answer: HttpAnswer
  try {
    answer = await send(call, method, write?.body ?? data, write?.key)
  } catch (error) {
    const failure = error as PlatformFailure
    if (retriesMade < retry && shouldRetry(failure)) {
      await new Promise((resolve) => setTimeout(resolve, 1000 * 2 ** retriesMade))
      if (isSameSession()) return attempt(call, errand, retriesMade + 1)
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

function send(call: Call, method: HttpRequest['method'], data: object, key?: string): Promise<HttpAnswer> {
  const { url, header, loading = false, timeout } = call
  return whileLoading(loading === true ? '加载中' : loading, () =>
    sendRequest({
      url: addressOf(url),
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

/** The indicator is gone before any message shows. */
export async function whileLoading<T>(text: string | false, transfer: () => Promise<T>): Promise<T> {
  if (!text) return transfer()
  showLoading(text)
  try {
    return await transfer()
  } finally {
    hideLoading()
  }
}

export async function refuseWhilePending(showNotice: boolean): Promise<void> {
  if (!(await isStillPending())) return
  if (showNotice) showOnboardingNotice()
  throw { code: CODE.FAIL, msg: ONBOARDING_BLOCKED_TEXT, audit: true } satisfies RequestFailure
}

export function addressOf(path: string): string {
  return `${config.app_url}/${path.replace(/^\/+/, '')}`
}

function withoutEmptyFields(query: object): object {
  return Object.fromEntries(Object.entries(query).filter(([, value]) => value !== null && value !== undefined))
}

// ---- who asks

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

/** For downloads beside the client. Empty for a foreign address: the session is nobody else's business. */
export function sessionHeaders(url: string): Record<string, string> {
  try {
    const isOwn = new URL(url, location.href).origin === new URL(config.app_url, location.href).origin
    return isOwn ? credentials() : {}
  } catch {
    return {} // no address at all
  }
}

/** Only the back end itself can tell what became of a write; the error page of a proxy in between cannot. */
function isEnvelope(body: unknown): boolean {
  return typeof body === 'object' && body !== null && CODE.FIELD in body
}
