import { setTimeout as sleep } from 'node:timers/promises'
import { type Browser, chromium, type Locator, type Page } from 'playwright-core'
import { afterAll, beforeAll, inject, it } from 'vitest'
import { createDemoBackend, type Write, WRITES } from '../demo-backend/app'
import { storedSession } from '../demo-backend/open-as'
import { requireChromium } from '../scripts/chromium'
import { cut, expired, offline, type Send } from './demo'

const origin = inject('origin')
const phones: Phone[] = []
let browser: Browser

beforeAll(async () => {
  browser = await chromium.launch({ executablePath: requireChromium() })
})
afterAll(() => browser.close())

const MISHAPS: Record<string, (phone: Phone, write: Write) => Promise<unknown>> = {
  'the request is lost, then the answer': async (phone, { tap }) => {
    phone.meet(offline, cut)
    await phone.tap(tap)
    await phone.tap(tap)
    await phone.tap(tap)
  },
  'a hasty finger taps twice and leaves': async (phone, { tap }) => {
    phone.meet((send) => sleep(300).then(send))
    await phone.tap(tap, { clickCount: 2 })
    const back = phone.page.getByRole('button', { name: '返回' })
    await back.click({ timeout: 2000 }).catch(() => {}) // on a slow machine the page may have closed by itself
  },
  'the session has expired': async (phone, write) => {
    phone.meet(expired)
    await phone.tap(write.tap)
    await phone.signInAgain(write)
    await fillIn(phone.page, write.secrets)
    await phone.tap(write.tap)
  },
}

const cases = WRITES.flatMap((write) =>
  Object.entries(MISHAPS).map(
    ([name, happen]) => [`${write.url} ${write.tap.join(' ')}: ${name}`, write, happen] as const,
  ),
)

it.concurrent.for(cases)('%s', async ([, write, happen], { expect }) => {
  const phone = phones.pop() ?? (await openPhone())
  const market = await phone.open(write)
  await fillIn(phone.page, { ...write.fill, ...write.secrets })
  await happen(phone, write)
  await expect.poll(() => write.look(market)).toEqual(write.result)
  await sleep(200) // whatever is written twice comes right behind
  expect(write.look(market)).toEqual(write.result)
  phones.push(phone)
})

type Phone = Awaited<ReturnType<typeof openPhone>>

/** Each page that it opens has a market of its own. The next writes may meet something on their way. */
async function openPhone() {
  const context = await browser.newContext({ reducedMotion: 'reduce', viewport: { width: 375, height: 812 } })
  const page = await context.newPage()
  page.setDefaultTimeout(20_000)
  let backend = createDemoBackend()
  let mishaps: ((send: Send) => Promise<Response>)[] = []

  // Not by `context.route`: with it the browser fetches the app anew for each case.
  await context.exposeFunction('answerOfDemo', async (url: string, init: RequestInit) => {
    const request = new Request(url, init)
    const send = async () => backend.fetch(request)
    const happen = request.headers.has('Idempotency-Key') ? mishaps.shift() : undefined
    const answer = await (happen ?? ((send) => send()))(send).catch(() => null)
    return answer && { status: answer.status, body: await answer.text() }
  })
  await context.addInitScript(connectDemo)

  return {
    page,
    meet(...happenings: typeof mishaps) {
      mishaps = happenings
    },
    async open({ as, url, open }: Write) {
      backend = createDemoBackend()
      mishaps = []
      await page.goto('about:blank')
      await page.goto(`${origin}/?as=${as}#${url}`, { waitUntil: 'commit' })
      if (open) await this.openForm(open)
      return backend.market
    },
    /** What the next tap meets in the same place has to be seen first, else the app takes that for a hasty one. */
    async openForm(name: string) {
      await this.tap([name])
      await sleep(300)
    },
    async tap(names: readonly string[], options: { clickCount?: number } = {}) {
      const buttons = names.map((name, index) => {
        const slide = page.getByRole('slider', { name }).and(page.locator('[aria-valuenow="0"]'))
        const turned = page.getByRole('switch', { name, exact: true })
        const tab = page.getByRole('tab', { name, exact: true })
        const alike = page.getByRole('button', { name, exact: true }).or(slide).or(turned).or(tab)
        const isAnswer = names.indexOf(name) < index // to a question that repeats the word
        return isAnswer ? alike.last() : alike.first()
      })
      for (const button of buttons) {
        const last = button === buttons.at(-1) ? options : {}
        if ((await button.getAttribute('role')) === 'slider') await this.slide(button, last)
        else await button.click(last)
      }
    },
    async slide(handle: Locator, { clickCount = 1 }) {
      await handle.hover()
      const { x, y } = (await handle.boundingBox())!
      for (; clickCount; clickCount--) {
        await page.mouse.move(x + 5, y + 5)
        await page.mouse.down()
        await page.mouse.move(x + 370, y + 5, { steps: 3 })
        await page.mouse.up()
      }
    },
    /** As after the login page, which leads back. */
    async signInAgain({ as, url, open }: Write) {
      await page.waitForFunction(() => !localStorage.getItem('token'))
      await page.evaluate(
        (session) => session.forEach(([key, value]) => localStorage.setItem(key, JSON.stringify(value))),
        Object.entries(storedSession(backend.market, as, origin)),
      )
      await page.goto('about:blank')
      await page.goto(`${origin}/#${url}`)
      if (open) await this.openForm(open)
    },
  }
}

declare function answerOfDemo(url: string, init: RequestInit): Promise<{ status: number; body: string } | null>

/** Runs in the page. */
function connectDemo() {
  const realFetch = window.fetch
  window.fetch = async (input, init) => {
    const request = new Request(input, init)
    if (!new URL(request.url).pathname.startsWith('/app/')) return realFetch(request)
    const { url, method, headers } = request
    const body = (await request.text()) || undefined
    const answer = await answerOfDemo(url, { method, headers: Object.fromEntries(headers), body })
    if (!answer) throw new TypeError('Failed to fetch')
    return new Response(answer.body, { status: answer.status, headers: { 'Content-Type': 'application/json' } })
  }
}

async function fillIn(page: Page, fields: Write['fill'] = {}) {
  for (const [label, value] of Object.entries(fields)) {
    const row = page.getByRole('group', { name: label, exact: true })
    if (typeof value === 'string') {
      const field = row.locator('input, textarea, [role=application]')
      const isPad = (await field.getAttribute('role')) === 'application' // for a gesture, which digits can draw
      await (isPad ? field.pressSequentially(`${value}\n`) : field.fill(value))
    } else {
      await row.getByRole('button').last().click()
      for (const name of value) await page.getByRole('dialog').getByRole('button', { name, exact: true }).click()
    }
  }
}
