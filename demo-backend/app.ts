import { Hono } from 'hono'
import type { PageUrl } from '@/routes'
import { isUnderReview } from './accounts/applications'
import { refuse } from './envelope'
import { charges } from './finance/charges'
import { openMarket, type Market } from './market'
import { messages } from './messages/news'
import { runDueSteps } from './scheduled-steps'
import { sessionOf, type Demo } from './session'
import * as signInAs from './sign-in-as'
import { sparseAnswer } from './sparse-answers'
import { auctionsNow } from './trade/auctions'
import { deductedGoods } from './trade/stock'

/** A page to visit, and how. `tests/pages.test.ts` and `scripts/tour.ts` open all of them. */
export interface Tour {
  url: PageUrl
  /** The account that opens the page: the last two digits of its phone number. Undefined for a guest. */
  as?: string
  /** A button to tap first, such as one that opens a sheet. */
  open?: string
  /** What is special about the page at this address. A remark for developers: no code uses it. */
  note?: string
}

/**
 * Something that the user can do on a page and that changes data. `tests/writes.test.ts` tries it with failing requests,
 * double taps and an expired session.
 */
export interface Write {
  url: PageUrl
  as: string
  /** The button that opens the form or sheet, if the page doesn't show it at once. */
  open?: string
  /**
   * The values to fill in, by the label of the row: a text to type, or a list of options to tap one after the other.
   */
  fill?: Readonly<Record<string, string | readonly string[]>>
  /** More values to fill in. The phone never stores these, so they are filled in again after a new sign-in. */
  secrets?: Write['fill']
  /** For forms that are sent from a second page: the button that opens that page. */
  next?: string
  /** The buttons and sliders to use once the form is filled in. The last one sends the request. */
  tap: readonly string[]
  /**
   * Another option, and the `result` that it leads to. The test taps it after a lost request. The app must then send
   * this option, not the first one.
   */
  other?: { choice: string; result: unknown }
  /** Reads from the market what the request has changed. This has to equal `result`. */
  look: (market: Market) => unknown
  result: unknown
}

interface RouteFile {
  routes?: Hono<Demo>
  TOUR?: readonly Tour[]
  WRITES?: readonly Write[]
}

/** All files in subfolders, such as `trade/orders.ts`. Each of them can export `routes`, `TOUR` and `WRITES`. */
const files = import.meta.glob<RouteFile>(['./*/*.ts', '!./*/*.test.ts'], { eager: true })
const ROUTE_FILES: readonly RouteFile[] = [signInAs, ...Object.values(files)]

export const TOUR = ROUTE_FILES.flatMap((file) => file.TOUR ?? [])
export const WRITES = ROUTE_FILES.flatMap((file) => file.WRITES ?? [])

/** All routes except those for GET, such as "PUT /app/friend/:id/remark". */
export const WRITING_PATHS = ROUTE_FILES.flatMap(({ routes }) => routes?.routes ?? []).flatMap(({ method, path }) =>
  method === 'GET' ? [] : `${method} ${path}`,
)

/** Prefixes of the paths that still accept writes while the user's application to join the market is under review. */
const OPEN_DURING_REVIEW = [
  '/app/auth/',
  '/app/account/initialPassword',
  '/app/account/reset-password',
  '/app/common/oss/',
  '/app/message/',
  '/app/scan/',
  '/app/tillpay/',
  '/app/trade/merchant-cert',
  '/app/trade/cart/mine/ids',
  '/app/visit/report',
]

export type DemoBackend = ReturnType<typeof createDemoBackend>

/**
 * Creates a sample back end with a market of its own, all in memory. With `isSparse`, its answers are as incomplete and
 * irregular as those of a real back end can be: see `sparseAnswer`.
 */
export function createDemoBackend({ isSparse = false, start = new Date() } = {}) {
  const market = openMarket(start)
  // The first read derives these records from the sample data. So read them now, before that data changes.
  for (const seed of [messages, charges, deductedGoods]) seed(market)
  const answers = new Map<string, Promise<Response>>()
  const app = new Hono<Demo>()

  app.use(async (c, next) => {
    runDueSteps(market)
    auctionsNow(market)
    c.set('market', market)
    c.set('session', sessionOf(market, c.req.header('Authorization')))
    if (c.req.method !== 'GET') refuseDuringReview(c.req.path, c.var)
    await next()
  })
  for (const { routes } of ROUTE_FILES) if (routes) app.route('/', routes)
  app.notFound((c) => c.json({ code: 404, msg: `示例后端没有 ${c.req.method} ${c.req.path}` }, 404))

  /**
   * Handles each `Idempotency-Key` once: if a write is repeated, it gets the first answer again. After a refusal, the
   * same key can be used for another attempt.
   */
  async function fetch(request: Request): Promise<Response> {
    const key = request.headers.get('Idempotency-Key')
    if (!key || request.method === 'GET') return app.fetch(request)
    let answer = answers.get(key)
    if (!answer) {
      answer = Promise.resolve(app.fetch(request))
      answers.set(key, answer)
      if (!(await isDone(answer))) answers.delete(key)
    }
    return (await answer).clone()
  }

  return {
    market,
    fetch: isSparse ? async (request: Request) => sparseAnswer(request, await fetch(request)) : fetch,
  }
}

async function isDone(answer: Promise<Response>): Promise<boolean> {
  const envelope = await (
    await answer
  )
    .clone()
    .json()
    .catch(() => null)
  return envelope?.code === 200
}

function refuseDuringReview(path: string, { market, session }: Demo['Variables']): void {
  if (isUnderReview(market, session) && !OPEN_DURING_REVIEW.some((open) => path.startsWith(open))) {
    refuse('企业入驻申请正在审核中，审核通过后才能操作')
  }
}
