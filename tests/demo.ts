import { onTestFinished } from 'vitest'
import { createDemoBackend } from '../demo-backend/app'
import { storedSession } from '../demo-backend/sign-in-as'

export type Send = () => Promise<Response>

/**
 * Connects `fetch` to a new sample market until the test ends. Signs in the account whose phone number ends in the two
 * digits of `account`. If it is left out, the user is a guest. Tests can read and change the records in `market`.
 */
export function connectDemo(account?: string) {
  const { market, fetch: answer } = createDemoBackend()
  const realFetch = globalThis.fetch
  const origin = globalThis.location?.origin ?? 'http://localhost'
  /** What happens to the next requests, by path. */
  const mishaps: { path: string; happen: (send: Send) => Promise<Response> }[] = []

  globalThis.fetch = async (input, init) => {
    const request = new Request(input instanceof Request ? input : new URL(input, origin), init)
    const { pathname } = new URL(request.url)
    if (!pathname.startsWith('/app/')) return realFetch(request)
    const next = mishaps.findIndex(({ path }) => pathname === `/${path}`)
    const [mishap] = next < 0 ? [] : mishaps.splice(next, 1)
    const send = () => answer(request)
    return mishap ? mishap.happen(send) : send()
  }
  const RealXhr = globalThis.XMLHttpRequest
  globalThis.XMLHttpRequest = DemoXhr as unknown as typeof XMLHttpRequest
  onTestFinished(() => {
    globalThis.fetch = realFetch
    globalThis.XMLHttpRequest = RealXhr
  })

  function signIn(account: string) {
    const session = storedSession(market, account, origin)
    for (const [key, value] of Object.entries(session)) localStorage.setItem(key, JSON.stringify(value))
  }
  localStorage.clear()
  if (account) signIn(account)

  return {
    market,
    /** Signs in another account. For tests that don't start the app. */
    signIn,
    /** Decides what happens to the next request to `path`, such as `once('app/trade/order/confirm', lostAnswer)`. */
    once(path: string, happen: (send: Send) => Promise<Response>): void {
      mishaps.push({ path, happen })
    },
  }
}

/**
 * Replaces `XMLHttpRequest`, which uploads use because `fetch` reports no progress. Here they go through `fetch` after
 * all, and so to the sample market.
 */
class DemoXhr {
  upload: { onprogress?: (event: { loaded: number; total: number }) => void } = {}
  onload?: () => void
  onerror?: (error: unknown) => void
  status = 0
  responseText = ''
  private url = ''
  private headers = new Headers()

  open(_method: 'POST', url: string) {
    this.url = url
  }
  setRequestHeader(name: string, value: string) {
    this.headers.set(name, value)
  }
  getAllResponseHeaders() {
    return ''
  }
  abort() {}

  async send(body: FormData) {
    this.upload.onprogress?.({ loaded: 1, total: 2 })
    try {
      const answer = await fetch(this.url, { method: 'POST', headers: this.headers, body })
      this.status = answer.status
      this.responseText = await answer.text()
      this.onload?.()
    } catch (error) {
      this.onerror?.(error)
    }
  }
}

/** The back end handles the request, but the answer is lost. */
export async function lostAnswer(send: Send): Promise<Response> {
  await send()
  return offline()
}

/** Like `lostAnswer`, but others change the record before the user can try again. */
export const lostAnswerThen = (change: () => void) => (send: Send) =>
  lostAnswer(async () => {
    const answer = await send()
    change()
    return answer
  })

export async function offline(): Promise<never> {
  throw new TypeError('Failed to fetch')
}

export async function serverError(): Promise<Response> {
  return new Response('', { status: 500 })
}

export async function expired(): Promise<Response> {
  return Response.json({ code: 401, msg: '认证失败，无法访问系统资源' })
}

/** An answer that comes when the test wants it: `once(path, late.answer)`, and `late.arrive()`. */
export function lateAnswer() {
  let arrive!: () => void
  const arrival = new Promise<void>((resolve) => (arrive = resolve))
  const answer = async (send: Send) => {
    const response = await send()
    await arrival
    return response
  }
  return { answer, arrive }
}

/** An answer with this `data`, in place of the back end's own. */
export function answering(data: unknown) {
  return async (): Promise<Response> => Response.json({ code: 200, data })
}

/** The back end refuses the request with this message. */
export function refusing(msg: string) {
  return async (): Promise<Response> => Response.json({ code: 500, msg })
}

/** Runs `happening` after the back end has handled the request, but before its answer arrives. */
export function after(happening: () => void) {
  return async (send: Send): Promise<Response> => {
    const answer = await send()
    happening()
    return answer
  }
}
