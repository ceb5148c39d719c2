import { Hono } from 'hono'
import type { PageUrl } from '@/routes'
import { isUnderReview } from './accounts/applications'
import { bareAnswer } from './sparse-answers'
import { refuse } from './envelope'
import { charges } from './finance/charges'
import { catchUp } from './scheduled-steps'
import { openMarket, type Market } from './market'
import { messages } from './messages/news'
import * as openAs from './sign-in-as'
import { sessionOf, type Demo } from './session'
import { auctionsNow } from './trade/auctions'
import { taken } from './trade/stock'

/** An address at which a page has something to show. */
export interface Tour {
  url: PageUrl
  /** The last two digits of the account that sees it; a guest without. */
  as?: string
  /** A button that is tapped there first, such as one that opens a sheet. */
  open?: string
  /** What is to be seen, when the address doesn't say it. */
  note?: string
}

/** Something that a page writes. A test does it with lost answers, hasty taps and an ended session. */
export interface Write {
  url: PageUrl
  as: string
  /** The button that opens the form, where the page doesn't show it at once. */
  open?: string
  /** What is filled in, by the label of its row: typed text, or a list of what is tapped one after the other. */
  fill?: Readonly<Record<string, string | readonly string[]>>
  /** Filled in as well, and again after a new sign-in: the phone never keeps it. */
  secrets?: Write['fill']
  /** The button that leads on to the page that sends what was filled in. */
  next?: string
  /** The buttons and slides, the one that sends last. */
  tap: readonly string[]
  /** What can be chosen in place of what is chosen at first, and the result with it. */
  other?: { choice: string; result: unknown }
  /** What the market holds afterwards: `look` finds it, `result` is what it must be. */
  look: (market: Market) => unknown
  result: unknown
}

interface Domain {
  routes?: Hono<Demo>
  TOUR?: readonly Tour[]
  WRITES?: readonly Write[]
}

/** Every file of an area's folder. */
const files = import.meta.glob<Domain>(['./*/*.ts', '!./*/*.test.ts'], { eager: true })
const DOMAINS: readonly Domain[] = [openAs, ...Object.values(files)]

export const TOUR = DOMAINS.flatMap((domain) => domain.TOUR ?? [])
export const WRITES = DOMAINS.flatMap((domain) => domain.WRITES ?? [])

/** All that can change something: "PUT /app/friend/:id/remark". */
export const WRITING_PATHS = DOMAINS.flatMap(({ routes }) => routes?.routes ?? []).flatMap(({ method, path }) =>
  method === 'GET' ? [] : `${method} ${path}`,
)

/** Writes that stay open while the application to trade is under review. */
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

/** The sample back end with a market of its own, which forgets everything when it is dropped. */
export function createDemoBackend({ isBare = false, start = new Date() } = {}) {
  const market = openMarket(start)
  for (const past of [messages, charges, taken]) past(market) // as it was before anything changed
  const answers = new Map<string, Promise<Response>>()
  const app = new Hono<Demo>()

  app.use(async (c, next) => {
    catchUp(market)
    auctionsNow(market)
    c.set('market', market)
    c.set('session', sessionOf(market, c.req.header('Authorization')))
    if (c.req.method !== 'GET') refuseDuringReview(c.req.path, c.var)
    await next()
  })
  for (const { routes } of DOMAINS) if (routes) app.route('/', routes)
  app.notFound((c) => c.json({ code: 404, msg: `示例后端没有 ${c.req.method} ${c.req.path}` }, 404))

  /** A write whose key is known is not done again: its first answer is repeated. A refused one leaves its key free. */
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
    fetch: isBare ? async (request: Request) => bareAnswer(request, await fetch(request)) : fetch,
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
