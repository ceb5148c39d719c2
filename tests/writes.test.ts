import { setTimeout as sleep } from 'node:timers/promises'
import { type Browser, chromium } from 'playwright-core'
import { afterAll, beforeAll, inject, it } from 'vitest'
import { createDemoBackend, type Write, WRITES } from '../demo-backend/app'
import { storedSession } from '../demo-backend/open-as'
import { requireChromium } from '../scripts/chromium'
import { emptyPage } from '../scripts/phone'
import { cut, expired, offline, type Send } from './demo'
import { openDemoPhone } from './demo-phone'

const origin = inject('origin')
const phones: Phone[] = []
let browser: Browser

beforeAll(async () => {
  browser = await chromium.launch({ executablePath: requireChromium() })
})
afterAll(() => browser.close())

const MISHAPS: Record<string, (phone: Phone, write: Write) => Promise<unknown>> = {
  'the session has expired, then the request is lost, then the answer': async (phone, write) => {
    phone.meet(expired)
    await phone.tap(write.tap)
    await phone.signInAgain(write)
    await phone.fillIn(write.secrets)
    await phone.goOn(write)
    phone.meet(offline, cut) // not earlier: some pages write as they open
    await phone.tap(write.tap)
    await phone.tap(write.tap)
    if (!write.helpsItself) await phone.tap(write.tap)
  },
  'a hasty finger taps twice and leaves': async (phone, { tap }) => {
    phone.meet((send) => sleep(300).then(send))
    await phone.tap(tap, { clickCount: 2 })
    const back = phone.page.getByRole('button', { name: '返回' })
    await back.click({ timeout: 2000 }).catch(() => {}) // on a slow machine the page may have closed by itself
  },
}

const cases = WRITES.flatMap((write) =>
  Object.entries(MISHAPS).map(
    ([name, happen]) => [`${write.url} ${write.tap.join(' ')}: ${name}`, write, happen] as const,
  ),
)

it.concurrent.for(cases)('%s', { timeout: 120_000 }, async ([, write, happen], { expect, onTestFinished }) => {
  const phone = phones.pop() ?? (await openPhone())
  onTestFinished(async ({ task }) => {
    if (task.result?.state === 'fail') await phone.page.context().close()
    else phones.push(phone)
  })
  const market = await phone.open(write)
  await phone.fillIn({ ...write.fill, ...write.secrets })
  await phone.goOn(write)
  await happen(phone, write)
  await expect.poll(() => write.look(market)).toEqual(write.result)
  await sleep(200) // whatever is written twice comes right behind
  expect(write.look(market)).toEqual(write.result)
})

type Phone = Awaited<ReturnType<typeof openPhone>>

/** Each write that it opens has a market of its own. The next requests to write may meet something on their way. */
async function openPhone() {
  let backend = createDemoBackend()
  let mishaps: ((send: Send) => Promise<Response>)[] = []

  const phone = await openDemoPhone(browser, async (request) => {
    const { fetch } = backend
    const happen = request.headers.has('Idempotency-Key') ? mishaps.shift() : undefined
    return (happen ?? ((send) => send()))(async () => fetch(request)).catch(() => null)
  })

  async function open({ open }: Write, address: string) {
    await emptyPage(phone.page)
    await phone.page.goto(address, { waitUntil: 'commit' })
    if (open) await phone.tap([open])
  }

  return Object.assign(phone, {
    meet(...happenings: typeof mishaps) {
      mishaps = happenings
    },
    async open(write: Write) {
      backend = createDemoBackend()
      mishaps = []
      await open(write, `${origin}/?as=${write.as}#${write.url}`)
      return backend.market
    },
    async goOn({ next }: Write) {
      if (next) await phone.tap([next])
    },
    /** As after the login page, which leads back. */
    async signInAgain(write: Write) {
      await phone.page.waitForFunction(() => !localStorage.getItem('token'))
      await phone.page.evaluate(
        (session) => session.forEach(([key, value]) => localStorage.setItem(key, JSON.stringify(value))),
        Object.entries(storedSession(backend.market, write.as, origin)),
      )
      await open(write, `${origin}/#${write.url}`)
    },
  })
}
