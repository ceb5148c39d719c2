import { CODE, isWriteMethod, shouldRetry } from '@/core/constants'
import { checkEnvelope, showErrorToast, showNetworkError, showStatusError } from '@/core/request-failures'
import {
  isAuditExemptPath,
  isOnboardingPending,
  ONBOARDING_BLOCKED_TEXT,
  readStoredToken,
  showOnboardingNotice,
} from '@/core/session'
import { hideLoading, loading as showLoading } from '@/core/ui'
import { config } from '@/env/config'
import type { PlatformFailure } from '@/platform/failure'
import { type HttpAnswer, type HttpRequest, request as sendRequest, upload as sendFile } from '@/platform/http'
import { showProgress } from '@/platform/messages'
import { getStored } from '@/platform/storage'

export interface RequestOptions {
  header?: Record<string, string>
  /** Shows the loading indicator, with this text if it is one. */
  loading?: boolean | string
  /** Whether the user is told of a failure; true unless told otherwise. */
  showError?: boolean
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

export interface UploadOptions {
  /** The form field of the file. */
  name?: string
  formData?: Record<string, string>
  loading?: boolean
  skipAuditCheck?: boolean
}

export interface ResponseEnvelope<T = unknown> {
  code: number
  msg?: string
  data?: T
}

/** What a call rejects with. The user has already seen its message, unless the caller asked for silence. */
export type RequestFailure = (ResponseEnvelope & { audit?: boolean }) | HttpAnswer | PlatformFailure

// ---- calls

// The answer's `data`, typed by the caller: get<OrderDetail>('app/trade/order/detail', { id })
export function get<T>(path: string, query?: object, options?: RequestOptions): Promise<T> {
  return request({ url: path, method: 'GET', data: query, ...options })
}

export function post<T>(path: string, body?: object, options?: RequestOptions): Promise<T> {
  return request({ url: path, method: 'POST', data: body, ...options })
}

export function put<T>(path: string, body?: object, options?: RequestOptions): Promise<T> {
  return request({ url: path, method: 'PUT', data: body, ...options })
}

export function del<T>(path: string, data?: object, options?: RequestOptions): Promise<T> {
  return request({ url: path, method: 'DELETE', data, ...options })
}

interface Call extends RequestOptions {
  /** Relative to the API's base. */
  url: string
  method?: HttpRequest['method']
  data?: object
}

export function request<T>(call: Call): Promise<T> {
  return attempt(call, 0)
}

async function attempt<T>(call: Call, retriesMade: number): Promise<T> {
  const { url, method = 'GET', showError = true, retry = 0, unwrap = true } = call
  if (isWriteMethod(method) && !call.skipAuditCheck) refuseWhilePending(url, showError)

  const token = readStoredToken()
  let answer: HttpAnswer
  try {
    answer = await send(call, method)
  } catch (error) {
    const failure = error as PlatformFailure
    if (retriesMade < retry && shouldRetry(failure)) {
      await new Promise((resolve) => setTimeout(resolve, 1000 * 2 ** retriesMade))
      return attempt(call, retriesMade + 1)
    }
    if (showError) showNetworkError(failure, '网络较慢，请求超时，请稍后重试', '网络连接失败，请检查网络后重试')
    throw failure
  }

  if (answer.statusCode !== 200 || typeof answer.data !== 'object' || !answer.data) {
    if (showError) showStatusError(answer.statusCode)
    throw answer
  }
  const envelope = answer.data as ResponseEnvelope<T>
  if (checkEnvelope(envelope, { token, showError, method })) throw envelope
  return (unwrap ? envelope.data : envelope) as T
}

async function send(call: Call, method: HttpRequest['method']): Promise<HttpAnswer> {
  const { url, data = {}, header, loading = false, idempotency = isWriteMethod(method) } = call
  const write = idempotency ? rememberWrite(method, url, data) : undefined
  const answer = await whileLoading(loading === true ? '加载中' : loading, () =>
    sendRequest({
      url: addressOf(url),
      method,
      data: method === 'GET' ? withoutEmptyFields(data) : data,
      header: {
        'content-type': 'application/json;charset=UTF-8',
        ...(write && { 'Idempotency-Key': write.key }),
        ...header,
        ...identityHeaders(),
      },
      timeout: call.timeout || config.timeout,
    }),
  )
  if (isEnvelope(answer.data)) write?.settle()
  return answer
}

export async function upload<T>(
  path: string,
  filePath: string,
  { name = 'file', formData, loading = true, skipAuditCheck = false }: UploadOptions = {},
): Promise<T> {
  if (!skipAuditCheck) refuseWhilePending(path, true)

  const token = readStoredToken()
  let answer: HttpAnswer
  try {
    answer = await whileLoading(loading && '上传中', () =>
      sendFile({
        url: addressOf(path),
        filePath,
        name,
        formData,
        header: identityHeaders(),
        timeout: config.uploadTimeout,
        onProgress: loading ? showProgress : undefined,
      }),
    )
  } catch (error) {
    showNetworkError(error as PlatformFailure, '上传超时，请检查网络后重试', '上传失败，请检查网络后重试')
    throw error
  }

  if (typeof answer.data === 'string') {
    showErrorToast('上传响应异常')
    throw answer
  }
  const envelope = answer.data as ResponseEnvelope<T>
  if (checkEnvelope(envelope, { token, showError: true, method: 'POST' })) throw envelope
  return envelope.data as T
}

/** The indicator is gone before any message shows. */
async function whileLoading<T>(text: string | false, transfer: () => Promise<T>): Promise<T> {
  if (!text) return transfer()
  showLoading(text)
  try {
    return await transfer()
  } finally {
    hideLoading()
  }
}

function refuseWhilePending(path: string, showNotice: boolean): void {
  if (isAuditExemptPath(path) || !isOnboardingPending()) return
  if (showNotice) showOnboardingNotice()
  throw { code: CODE.FAIL, msg: ONBOARDING_BLOCKED_TEXT, audit: true } satisfies RequestFailure
}

function addressOf(path: string): string {
  return `${config.app_url}/${path.replace(/^\/+/, '')}`
}

function withoutEmptyFields(query: object): object {
  return Object.fromEntries(Object.entries(query).filter(([, value]) => value !== null && value !== undefined))
}

// ---- who asks

export function getClientId(): string {
  return getStored('clientId') || config.clientId
}

function identityHeaders(): Record<string, string> {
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

// ---- nothing is done twice

export function makeIdempotencyKey(prefix = 'idem'): string {
  const id = 'xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx'.replace(/[xy]/g, (place) => {
    const [random = 0] = crypto.getRandomValues(new Uint8Array(1))
    return (place === 'x' ? random & 15 : (random & 3) | 8).toString(16)
  })
  return `${prefix}-${id}`
}

/** One identifier for a form's writes, renewed after a success. */
export function createRequestIdHolder(prefix: string): { get(): string; reset(): void } {
  let id = makeIdempotencyKey(prefix)
  return {
    get: () => id,
    reset: () => {
      id = makeIdempotencyKey(prefix)
    },
  }
}

/** The keys of writes that the back end hasn't answered: the same write again carries the same key. */
const unansweredWrites = new Map<string, string>()

function rememberWrite(method: string, path: string, data: object): { key: string; settle(): void } {
  const write = JSON.stringify([readStoredToken(), getStored('orgId'), method, path, data])
  const key = unansweredWrites.get(write) ?? makeIdempotencyKey()
  unansweredWrites.set(write, key)
  return {
    key,
    settle: () => {
      if (unansweredWrites.get(write) === key) unansweredWrites.delete(write)
    },
  }
}

/** Only the back end itself can tell what became of a write; the error page of a proxy in between cannot. */
function isEnvelope(body: unknown): boolean {
  return typeof body === 'object' && body !== null && CODE.FIELD in body
}
