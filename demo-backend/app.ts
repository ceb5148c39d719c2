import { Hono } from 'hono'
import type { PageUrl } from '@/routes'
import * as account from './accounts/account'
import * as addresses from './accounts/addresses'
import * as auth from './accounts/auth'
import * as captcha from './accounts/captcha'
import * as cart from './trade/cart'
import * as companies from './accounts/companies'
import { refuse } from './envelope'
import * as home from './designed/home'
import * as listings from './trade/listings'
import * as lookups from './lookups'
import { openMarket } from './market'
import * as messages from './messages/messages'
import * as mine from './designed/mine'
import * as notices from './messages/notices'
import * as openAs from './open-as'
import * as pages from './designed/pages'
import * as prices from './trade/prices'
import * as regions from './regions'
import * as scan from './scan'
import { sessionOf, type Demo, type Session } from './session'
import * as shops from './trade/shops'
import * as signing from './accounts/signing'
import * as uploads from './uploads'

/** An address at which a page has something to show. */
export interface Tour {
  url: PageUrl
  /** The last two digits of the account that sees it; a guest without. */
  as?: string
  /** What is to be seen, when the address doesn't say it. */
  note?: string
}

interface Domain {
  routes: Hono<Demo>
  TOUR?: readonly Tour[]
}

const DOMAINS: readonly Domain[] = [
  account,
  addresses,
  auth,
  captcha,
  cart,
  companies,
  home,
  listings,
  lookups,
  messages,
  mine,
  notices,
  openAs,
  pages,
  prices,
  regions,
  scan,
  shops,
  signing,
  uploads,
]

export const TOUR = DOMAINS.flatMap((domain) => domain.TOUR ?? [])

/** Writes that stay open while the application to trade is under review. */
const OPEN_DURING_REVIEW = [
  '/app/auth/',
  '/app/account/initialPassword',
  '/app/account/reset-password',
  '/app/common/oss/',
  '/app/message/',
  '/app/tillpay/',
  '/app/trade/merchant-cert',
]

export type DemoBackend = ReturnType<typeof createDemoBackend>

/** The sample back end with a market of its own, which forgets everything when it is dropped. */
export function createDemoBackend() {
  const market = openMarket()
  const answers = new Map<string, Promise<Response>>()
  const app = new Hono<Demo>()

  app.use(async (c, next) => {
    c.set('market', market)
    c.set('session', sessionOf(market, c.req.header('Authorization')))
    if (c.req.method !== 'GET') refuseDuringReview(c.req.path, c.var.session)
    await next()
  })
  for (const { routes } of DOMAINS) app.route('/', routes)
  app.notFound((c) => c.json({ code: 404, msg: `示例后端没有 ${c.req.method} ${c.req.path}` }, 404))

  /** A write whose key is known is not done again: its first answer is repeated. */
  async function fetch(request: Request): Promise<Response> {
    const key = request.headers.get('Idempotency-Key')
    if (!key) return app.fetch(request)
    const answer = answers.get(key) ?? Promise.resolve(app.fetch(request))
    answers.set(key, answer)
    return (await answer).clone()
  }

  return { market, fetch }
}

function refuseDuringReview(path: string, session: Session | undefined): void {
  const underReview = session?.person.application?.applyStatus === '0'
  if (underReview && !OPEN_DURING_REVIEW.some((open) => path.startsWith(open))) {
    refuse('企业入驻申请正在审核中，审核通过后才能操作')
  }
}
