import { setTimeout as sleep } from 'node:timers/promises'
import { type Browser, chromium, type Page } from 'playwright-core'
import { afterAll, beforeAll, inject, it, type TestContext } from 'vitest'
import { groupBy } from '@/core/format/group-by'
import { ORDER_STATUS, PAY_STATUS } from '@/domain/tillpay-order'
import { SEEING_MS } from '@/platform/hasty-taps'
import { createDemoBackend, type Write, WRITES, WRITING_PATHS } from '../demo-backend/app'
import type { Market } from '../demo-backend/market'
import { storedSession } from '../demo-backend/sign-in-as'
import { orders } from '../demo-backend/tillpay/seed-orders'
import { requireChromium } from '../scripts/chromium'
import { emptyPage } from '../scripts/phone'
import { lostAnswer, expired, offline, type Send } from './demo'
import { openDemoPhone } from './demo-phone'

const origin = inject('origin')
/** The dates in `WRITES` belong to this day, even if midnight passes while the tests run. */
const runStart = new Date()

/**
 * Creates a sample market. Its time starts now, because one of its auctions ends within half an hour. If midnight has
 * passed meanwhile, its time starts at `runStart` instead.
 */
function createMarket() {
  const now = new Date()
  return createDemoBackend({ isSparse: true, start: now.getDate() === runStart.getDate() ? now : runStart })
}

/** The phones that no test is using. */
const phones: Phone[] = []
/** All writes that the phones have sent, such as "PUT /app/friend/102/remark". */
const written = new Set<string>()
let browser: Browser

beforeAll(async () => {
  browser = await chromium.launch({ executablePath: requireChromium() })
})
afterAll(() => browser.close())

/** What may go wrong while a write is sent. The back end must still carry it out only once. */
const SCENARIOS: Record<string, (phone: Phone, write: Write) => Promise<unknown>> = {
  'is done once after an expired session, a lost request and a lost answer': async (phone, write) => {
    phone.injectFailures(expired)
    await phone.tap(write.tap)
    await phone.signInAgain(write)
    await phone.fillIn(write.secrets)
    await phone.tapNext(write)
    phone.injectFailures(offline, lostAnswer) // not earlier, because some pages write when they open
    await phone.untilQuiet() // some pages fill in fields that load late
    await phone.tap(write.tap)
    await phone.untilFirstFailure()
    // The user looks at the refreshed page. Earlier taps would be ignored.
    await sleep(SEEING_MS + 500)
    await phone.tap(write.tap)
    if (write.fill || (await phone.needsAnotherTap(write))) await phone.tap(write.tap)
  },
  'is done once although the user taps too often and leaves at once': async (phone, { tap }) => {
    phone.injectFailures(beLate)
    await phone.tapAgainAfterWrite()
    await phone.tap(tap, { clickCount: 2 })
    await phone.untilWritten()
    const back = phone.page.getByRole('button', { name: '返回' })
    await back.click({ timeout: 2000 }).catch(() => {}) // on a slow machine the page may have closed by itself
  },
}

/** The buttons of "还是上次那一份吗？" and "已带回上次填写的内容". They show that a form has restored its draft. */
const [REPEAT, CLEAR] = ['还是那份', '清空']

/** Only for forms, because buttons store nothing on the phone. */
const SCENARIO_FOR_FORMS = {
  'is done once although the app is killed before the answer': async (phone: Phone, write: Write) => {
    const { open, tap, fill, secrets } = write
    const killAndRestart = await phone.rememberStorage()
    phone.injectFailures(hang)
    await phone.tap(tap)
    await phone.untilWritten()
    await killAndRestart(write)
    const isThere = (name: string) => phone.page.getByRole('button', { name, exact: true }).count()
    if (open && (await phone.finds(REPEAT, CLEAR, open))) {
      await sleep(SEEING_MS)
      if (!(await isThere(REPEAT)) && !(await isThere(CLEAR))) await phone.tap([open])
    }
    const isBack = await phone.finds(REPEAT, CLEAR)
    if (await isThere(REPEAT)) await phone.tap([REPEAT])
    if (!(await phone.finds(write.next ?? tap[0]!))) return // no form to send again: the page shows the new record
    await phone.fillIn({ ...(!isBack && fill), ...secrets })
    await phone.tapNext(write)
    await phone.tap(tap)
  },
}

/** The request reaches the back end late. */
const beLate = (send: Send) => sleep(300).then(send)

/** The back end handles the request, but the phone never gets an answer. */
async function hang(send: Send): Promise<Response> {
  await send()
  return new Promise(() => {})
}

/** Whether the write saves a draft of a publication. After a crash there may be two of them, which does no harm. */
const isDraft = ({ url, tap: [name] }: Write) => url.includes('/publish') && name === '保存'

const cases = WRITES.flatMap((write) =>
  Object.entries({ ...SCENARIOS, ...(write.fill && !isDraft(write) && SCENARIO_FOR_FORMS) }).map(
    ([name, play]) => [`${write.url} ${write.tap.join(' ')}: ${name}`, write, play] as const,
  ),
)

it.concurrent.for(cases)('%s', { timeout: 120_000 }, async ([, write, play], { expect, onTestFinished }) => {
  const phone = await takePhone(onTestFinished)
  const market = await phone.open(write)
  await phone.fillIn({ ...write.fill, ...write.secrets })
  await phone.tapNext(write)
  await play(phone, write)
  await expect.poll(() => write.look(market)).toEqual(write.result)
  await sleep(200) // a second write would follow at once
  expect(write.look(market)).toEqual(write.result)
  expect(phone.listRepeatErrors()).toEqual([])
})

/** Returns a phone that no test is using, or opens one. After a failure, it is not used again. */
async function takePhone(onTestFinished: TestContext['onTestFinished']): Promise<Phone> {
  const phone = phones.pop() ?? (await openPhone())
  onTestFinished(async ({ task }) => {
    if (task.result?.state === 'fail') await phone.page.context().close()
    else phones.push(phone)
  })
  return phone
}

// ---- trying again when no answer has come

const writeAt = (url: string, open?: string) => WRITES.find((write) => write.url === url && write.open === open)!

/** Writes that create something. Their `look` returns a list, to which each new record adds its values. */
const CREATING_WRITES: { kind: string; write: Write; other: { fill: Write['fill']; result: unknown[] } }[] = [
  {
    kind: 'a form',
    write: writeAt('/pages-logistics/warehouse/self/inbound'),
    other: { fill: { 数量: '500' }, result: [['inbound', '大白菜', 500, 6122]] },
  },
  {
    kind: 'a sheet',
    write: writeAt('/pages-logistics/warehouse/appointment/index', '＋ 预约入库'),
    other: { fill: { '预计重量(吨)': '4' }, result: [[1, 4]] },
  },
  {
    kind: 'a form of two writes',
    write: writeAt('/pages-tillpay/broker/order/form?copyFrom=9402'),
    other: { fill: { 采购数量: '110' }, result: [110, ORDER_STATUS.SUBMITTED, PAY_STATUS.OPEN] },
  },
]

/** The buttons to tap to send another record. After a lost answer, the app first asks whether it is a new one. */
const tapsForAnother = ([first, ...others]: readonly string[]) => [first!, '这是另一份，提交', ...others]

async function loseAnswer(write: Write, { onTestFinished }: TestContext) {
  const phone = await takePhone(onTestFinished)
  const market = await phone.open(write)
  await phone.fillIn(write.fill)
  await phone.loseAnswer(write)
  return { phone, market, lost: write.look(market) as unknown[] }
}

it.concurrent.for(CREATING_WRITES)(
  'creates a second record if $kind is left after a lost answer and filled in again',
  async ({ write }, context) => {
    const { phone, market, lost } = await loseAnswer(write, context)
    await phone.tap([write.open ? '取消' : '返回', '离开'])
    await phone.openAgain(write)
    await phone.fillIn(write.fill)
    await phone.tap(tapsForAnother(write.tap))
    await context.expect.poll(() => write.look(market)).toEqual([...lost, ...(write.result as unknown[])])
  },
)

it.concurrent.for(CREATING_WRITES)(
  'creates a second record if $kind is sent with other values after a lost answer',
  async ({ write, other }, context) => {
    const { phone, market, lost } = await loseAnswer(write, context)
    await phone.fillIn(other.fill)
    await phone.tap(tapsForAnother(write.tap))
    await context.expect.poll(() => write.look(market)).toEqual([...lost, ...other.result])
  },
)

const CHOICES = WRITES.flatMap(({ other, ...write }) => (other ? [{ ...write, other }] : []))

it.concurrent.for(CHOICES)(
  '$url $tap: sends the newest choice after a lost request',
  async ({ other, ...write }, context) => {
    const phone = await takePhone(context.onTestFinished)
    const market = await phone.open(write)
    await phone.fillIn(write.fill)
    await phone.loseAnswer(write, offline)
    await phone.tap([other.choice, ...write.tap])
    await context.expect.poll(() => write.look(market)).toEqual(other.result)
  },
)

/** Writes that arrive but get no answer. `undo` then changes the record back, as another user may do. */
const UNDONE_WRITES = [
  {
    kind: 'a button',
    write: writeAt('/pages-tillpay/broker/order/detail?id=9401'),
    undo: (market: Market) =>
      changeOrder(market, 9401, { orderStatus: ORDER_STATUS.DRAFT, rejectReason: '少记了 20 公斤' }),
    result: [120, ORDER_STATUS.SUBMITTED, PAY_STATUS.OPEN],
  },
  {
    kind: 'a sheet',
    write: writeAt('/pages-tillpay/order/detail?id=9403', '驳回'),
    undo: (market: Market) => changeOrder(market, 9403, { orderStatus: ORDER_STATUS.SUBMITTED }),
    result: [ORDER_STATUS.REJECTED, ['农户驳回了采购单', '农户驳回了采购单']],
  },
  {
    kind: 'a form',
    write: writeAt('/pages-trade/product/publish?id=2001'),
    undo: ({ listings }: Market) => void (listings.find(({ id }) => id === 2001)!.remainingQuantity = 38_000),
    result: 120,
  },
]

function changeOrder(market: Market, id: number, change: object) {
  Object.assign(
    orders(market).find((order) => order.id === id)!,
    change,
  )
}

it.concurrent.for(UNDONE_WRITES)(
  'repeats a change that others have undone, with $kind',
  async ({ write, undo, result }, context) => {
    const { expect } = context
    const phone = await takePhone(context.onTestFinished)
    const market = await phone.open(write)
    await phone.fillIn({ ...write.fill, ...write.secrets })
    await phone.loseAnswer(write)
    undo(market)
    if (write.open) await phone.tap(['取消'])
    await phone.leaveAndReturn()
    if (write.open) await phone.tap([write.open])
    await phone.fillIn({ ...write.fill, ...write.secrets })
    await phone.tap(write.tap)
    await expect.poll(() => write.look(market)).toEqual(result)
  },
)

// ---- all writes are tested

/** Writes that are not in `WRITES`. The keys say why. */
const ELSEWHERE: Record<string, readonly string[]> = {
  'signing in': [
    'POST /app/auth/sms',
    'POST /app/auth/register',
    'POST /app/auth/login',
    'POST /app/auth/logout',
    'POST /app/auth/captcha/verify',
    'POST /app/auth/org-switch',
    'PUT /app/account/initialPassword',
    'POST /app/account/reset-password',
  ],
  'with a file': [
    'POST /app/account/profile/avatar',
    'POST /app/common/oss/upload',
    'POST /app/finance/documents/:id/upload',
    'POST /app/tillpay/qualifications',
    'POST /app/trade/merchant-cert',
    'POST /app/trade/signature',
    'POST /app/trade/signature/image',
  ],
  'only reads, or returns what exists already': [
    'POST /app/inventory/check/prefill',
    'POST /app/scan/decrypt',
    'POST /app/scan/resolve',
    'POST /app/tillpay/bank/recognize',
    'POST /app/tillpay/broker/order/:id/payment-refresh',
    'POST /app/trade/cart/mine/ids',
    'POST /app/trade/cert-type/resolve',
    'POST /app/trade/fee-item/resolve',
  ],
  'sent by itself when a page opens': [
    'POST /app/finance/documents/init',
    'POST /app/logistics/message/read',
    'POST /app/logistics/message/readAll',
    'POST /app/message/read',
    'POST /app/trade/auction/record/read',
    'POST /app/trade/quote/read',
    'POST /app/visit/report',
    'POST /app/warehouse/spec/remember',
  ],
  'sent by the form of another write': [
    'POST /app/trade/agreement/from-product/:id',
    'POST /app/trade/agreement/from-purchase/:id',
  ],
  'possible only after another step': [
    'POST /app/finance/release/apply',
    'POST /app/logistics/order/vehicle',
    'POST /app/tillpay/broker/register',
    'POST /app/trade/cart/remove',
    'POST /app/trade/pay/:chargeNo',
    'POST /app/warehouse/lease/demand/accept',
    'PUT /app/warehouse/putaway/:id/scan-finish',
  ],
}

it('covers every write of the back end', ({ expect }) => {
  const elsewhere = new Set(Object.values(ELSEWHERE).flat())
  const isWritten = (path: string) => {
    const pattern = new RegExp(`^${path.replace(/:\w+/g, '[^/]+')}$`)
    return [...written].some((call) => pattern.test(call))
  }
  expect(WRITING_PATHS.filter((path) => !elsewhere.has(path) && !isWritten(path))).toEqual([])
})

// ---- a phone that sends writes

interface Sent {
  call: string
  /** Query and body, without random ids and times of day, which may differ. */
  content: string
  key: string
  isDone: boolean
}

type Phone = Awaited<ReturnType<typeof openPhone>>

/**
 * Opens a phone that does one write after the other, each in a new sample market. `injectFailures` decides what happens
 * to the next requests that write, such as a lost answer.
 */
async function openPhone() {
  let backend = createMarket()
  let failures: ((send: Send) => Promise<Response>)[] = []
  let sent: Sent[] = []
  /** Whether the newest request only reads. */
  let lastOnlyReads = false
  /** True once the last of the injected `failures` has lost its answer. */
  let areFailuresOver = false

  const phone = await openDemoPhone(browser, async (request) => {
    const { fetch } = backend
    const key = request.headers.get('Idempotency-Key')
    lastOnlyReads = !key || request.method === 'GET'
    if (lastOnlyReads) return fetch(request)

    const { pathname, search } = new URL(request.url)
    const body = await request.clone().text()
    const content = search + body.replace(/\\?"(requestId|idempotencyKey|key)\\?":\\?"[^"]*"|\d\d:\d\d/g, '')
    const write: Sent = { call: `${request.method} ${pathname}`, content, key: key!, isDone: false }
    sent.push(write)
    written.add(write.call)
    const happen = failures.shift() ?? ((send) => send())
    return happen(async () => {
      const answer = await fetch(request)
      write.isDone = (await answer.clone().json()).code === 200
      return answer
    }).catch(() => {
      areFailuresOver = !failures.length
      return null
    })
  })

  // Keeps the app from preloading other pages, which takes longer than the page itself.
  const devTools = await phone.page.context().newCDPSession(phone.page)
  await devTools.send('Network.enable')
  await devTools.send('Network.setBlockedURLs', { urls: ['*/after-first-page-*'] })

  async function start(address: string) {
    await emptyPage(phone.page)
    await phone.page.goto(address, { waitUntil: 'commit' })
  }

  async function storeSession(page: Page, session: object) {
    await page.evaluate(
      (session) => session.forEach(([key, value]) => localStorage.setItem(key, JSON.stringify(value))),
      Object.entries(session),
    )
  }

  /** Changes the company in another tab. The app in the first tab follows by itself. */
  async function switchCompanyInOtherTab(session: object) {
    await phone.page.locator('.frame.shown').waitFor()
    await phone.untilQuiet() // let the page load for the previous company first
    const tab = await phone.page.context().newPage()
    await tab.goto(`${origin}/favicon.svg`)
    await Promise.all([phone.page.waitForEvent('domcontentloaded'), storeSession(tab, session)])
    await tab.close()
  }

  return Object.assign(phone, {
    injectFailures(...newFailures: typeof failures) {
      failures = newFailures
      areFailuresOver = false
    },
    async open(write: Write) {
      backend = createMarket()
      failures = []
      sent = []
      await start(`${origin}/?as=${write.as}#${write.url}`)
      if (write.open) await phone.tap([write.open])
      return backend.market
    },
    /** Opens the form once more, without restarting the app. */
    async openAgain({ url, open }: Write) {
      if (open) return phone.tap([open])
      await phone.page.evaluate((url) => void (location.hash = url), url)
    },
    /** Does the write, and waits until the user sees that there is no answer. */
    async loseAnswer({ tap }: Write, failure = lostAnswer) {
      failures = [failure]
      await phone.tap(tap)
      await phone.page.getByText('网络连接失败，请检查网络后重试').waitFor()
    },
    /** Opens another page and comes back. The first page then refreshes its record. */
    async leaveAndReturn() {
      await phone.page.evaluate(() => void (location.hash = '/pages-message/index/index'))
      await phone.page.getByRole('heading', { name: '消息' }).waitFor()
      await phone.page.goBack()
    },
    /** Goes on to the next page of the form, if it has one. */
    async tapNext({ next }: Write) {
      if (next) await phone.tap([next])
    },
    /**
     * Signs in again and opens the page, as the login page does. Forms get an extra hurdle: if the user has two
     * companies, they sign in for the other one, and then change back in another tab.
     */
    async signInAgain({ url, as, open, fill }: Write) {
      const { market } = backend
      const [, company] = market.people.find(({ phonenumber }) => phonenumber.endsWith(as))!.tenants
      const other = fill && company
      await phone.page.waitForFunction(() => !localStorage.getItem('token'))
      await storeSession(phone.page, storedSession(market, as, origin, other))
      await start(`${origin}/#${url}`)
      if (other) await switchCompanyInOtherTab(storedSession(market, as, origin))
      if (open) await phone.tap([open])
    },
    /** Waits until the first of two failures has happened, and the page has loaded its data again. */
    async untilFirstFailure() {
      for (let tries = 0; tries < 200 && failures.length > 1; tries++) await sleep(50)
      await phone.untilQuiet()
    },
    /**
     * Call this after a lost answer. Resolves to true if the button is still there and the page has not refreshed its
     * record. After a refresh, the user would see whether the write has arrived.
     */
    async needsAnotherTap({ tap: [name = ''] }: Write) {
      for (let tries = 0; tries < 200 && !areFailuresOver; tries++) await sleep(50)
      for (let tries = 0; tries < 80 && !lastOnlyReads; tries++) await sleep(50)
      return !lastOnlyReads && (await phone.page.getByRole('button', { name, exact: true }).count()) > 0
    },
    /**
     * Remembers what is in `localStorage` now. The returned function kills the app and starts it with these values
     * again: a killed app fires no events, and browsers write `localStorage` to the disk late.
     */
    async rememberStorage() {
      const stored = await phone.page.evaluate(() => ({ ...localStorage }))
      return async ({ url }: Write) => {
        await sleep(700) // the app backs up typed values after a pause
        await phone.page.evaluate(() => {
          for (const farewell of ['visibilitychange', 'pagehide']) {
            addEventListener(farewell, (event) => event.stopImmediatePropagation(), { capture: true })
          }
        })
        await start(`${origin}/favicon.svg`)
        await phone.page.evaluate((stored) => {
          localStorage.clear()
          Object.assign(localStorage, stored)
        }, stored)
        await start(`${origin}/#${url}`)
      }
    },
    async untilWritten() {
      for (let tries = 0; tries < 500 && !sent.some(({ isDone }) => isDone); tries++) await sleep(20)
      await sleep(300)
    },
    /**
     * Lists what went wrong when writes were sent again: their content differs, or the back end has carried out more
     * than one of them. A PUT may be carried out twice.
     */
    listRepeatErrors() {
      return groupBy(sent, ({ call }) => call).flatMap(([call, tries]) => {
        const contents = new Set(tries.map(({ content }) => content))
        const done = new Set(tries.filter(({ isDone }) => isDone).map(({ key }) => key))
        return [
          ...(contents.size > 1 ? [`${call} differs: ${[...contents].join(' ')}`] : []),
          ...(done.size > 1 && !call.startsWith('PUT') ? [`${call} was done ${done.size} times`] : []),
        ]
      })
    },
  })
}
