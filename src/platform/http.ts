import { failure } from './failure'
import { trackLoading } from './network-idle'
import { withQuery } from './query'

export interface HttpRequest {
  url: string
  method: 'GET' | 'POST' | 'PUT' | 'DELETE' | 'PATCH'
  /** The query of a GET, otherwise the JSON body. */
  data?: object
  header?: Record<string, string>
  timeout?: number
}

export interface HttpResponse {
  statusCode: number
  /** The parsed body if it is JSON, otherwise its text. */
  data: unknown
  /** Names in lower case. */
  header: Record<string, string>
}

const DEFAULT_TIMEOUT = 60_000

/** Resolves for every HTTP answer, whatever its status. */
export function request({ url, method, data, header, timeout }: HttpRequest): Promise<HttpResponse> {
  return method === 'GET'
    ? send('request', withQuery(url, data ?? {}), { method, headers: header }, timeout, readResponse)
    : send('request', url, { method, headers: header, body: JSON.stringify(data) }, timeout, readResponse)
}

export type Transfer = (url: string, init: RequestInit) => Promise<Response>

const FAILURE_WORDS: Record<string, string> = { TimeoutError: 'timeout', AbortError: 'abort' }

/**
 * Sends a request and reads the answer within `timeout` ms. The message of a failure begins with `action`, as in
 * "upload:fail timeout". `transfers.ts` uses this for files.
 */
export async function send<T>(
  action: string,
  url: string,
  init: RequestInit,
  timeout = DEFAULT_TIMEOUT,
  read: (response: Response) => Promise<T>,
  transfer: Transfer = fetch,
): Promise<T> {
  const controller = new AbortController()
  let timer: ReturnType<typeof setTimeout> | undefined
  // In the native shells, `fetch` ignores the signal of writes. So the timeout has to reject by itself.
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => {
      reject(new DOMException('', 'TimeoutError'))
      controller.abort()
    }, timeout)
  })
  try {
    const isOfSession = new Headers(init.headers).has('Authorization')
    const cache = isOfSession ? 'no-store' : 'default' // else the next user of the phone may get cached answers
    const answer = transfer(url, { ...init, credentials: 'omit', cache, signal: controller.signal }).then(read)
    return await trackLoading(Promise.race([answer, late]))
  } catch (error) {
    throw failure(action, FAILURE_WORDS[(error as Error).name])
  } finally {
    clearTimeout(timer)
  }
}

export const headOf = (response: Response) => ({
  statusCode: response.status,
  header: Object.fromEntries(response.headers),
})

export async function readResponse(response: Response): Promise<HttpResponse> {
  const text = await response.text()
  return { ...headOf(response), data: parsed(text) }
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}
