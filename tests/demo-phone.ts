import { setTimeout as sleep } from 'node:timers/promises'
import type { Browser, Locator } from 'playwright-core'
import type { Write } from '../demo-backend/app'
import { QUIET_MS } from '../scripts/phone'

/**
 * The shortest pause between two taps. The app ignores a faster second tap in the same place, because the user can't
 * have seen yet what is there now.
 */
const BETWEEN_TAPS_MS = 300

export type DemoPhone = Awaited<ReturnType<typeof openDemoPhone>>

/** Opens a phone. `answer` responds to its requests to the back end; null stands for a lost connection. */
export async function openDemoPhone(browser: Browser, answer: (request: Request) => Promise<Response | null>) {
  const context = await browser.newContext({ reducedMotion: 'reduce', viewport: { width: 375, height: 812 } })
  // Requests go through an exposed function. `context.route` would turn off the browser's cache, and each page would
  // load the whole app again.
  const unanswered = new Set<Request>()
  let lastAnswer = -Infinity
  await context.exposeFunction('answerOfDemo', async (url: string, init: RequestInit) => {
    const request = new Request(url, init)
    unanswered.add(request)
    const response = await answer(request).finally(() => {
      unanswered.delete(request)
      lastAnswer = performance.now()
    })
    return response && { status: response.status, body: await response.text() }
  })
  await context.addInitScript(preparePage)
  const page = await context.newPage()
  // When the browser loads a new page, `untilQuiet` no longer waits for the requests of the old one.
  page.on('request', (request) => request.isNavigationRequest() && unanswered.clear())
  page.setDefaultTimeout(60_000) // pages can take that long on a busy machine

  let lastTap = -Infinity

  /** All buttons, switches and tabs with this name, and sliders that have not been moved yet. */
  function named(name: string) {
    const slider = page.getByRole('slider', { name }).and(page.locator('[aria-valuenow="0"]'))
    const toggle = page.getByRole('switch', { name, exact: true })
    const tab = page.getByRole('tab', { name, exact: true })
    return page.getByRole('button', { name, exact: true }).or(slider).or(toggle).or(tab)
  }

  /** Waits up to five seconds for one of these buttons. Resolves to whether there is one. */
  async function finds(...names: string[]) {
    const any = names.map(named).reduce((found, other) => found.or(other))
    const isThere = () => any.filter({ visible: true }).count()
    for (let tries = 0; tries < 100 && !(await isThere()); tries++) await sleep(50)
    return (await isThere()) > 0
  }

  /** Taps these buttons one after the other. With `clickCount`, the last one is tapped several times. */
  async function tap(names: readonly string[], options: { clickCount?: number } = {}) {
    const buttons = names.map((name, index) => {
      const isAnswer = names.indexOf(name) < index // the second button with this name is in a dialog
      return isAnswer ? named(name).last() : named(name).first()
    })
    for (const button of buttons) {
      const last = button === buttons.at(-1) ? options : {}
      const isSlider = (await button.getAttribute('role')) === 'slider'
      await sleep(Math.max(0, lastTap + BETWEEN_TAPS_MS - performance.now()))
      await (isSlider ? slideToEnd(button, last) : button.click(last))
      lastTap = performance.now()
    }
  }

  async function slideToEnd(handle: Locator, { clickCount = 1 }) {
    await handle.hover()
    const { x, y } = (await handle.boundingBox())!
    for (; clickCount; clickCount--) {
      await page.mouse.move(x + 5, y + 5)
      await page.mouse.down()
      await page.mouse.move(x + 370, y + 5, { steps: 3 })
      await page.mouse.up()
    }
  }

  /**
   * Fills in fields, by the label of their row or by their own label. A text is typed. A list contains the buttons to
   * tap in the sheet that the row opens.
   */
  async function fillIn(fields: Write['fill'] = {}) {
    for (const [label, value] of Object.entries(fields)) {
      const row = page.getByRole('group', { name: label, exact: true })
      if (typeof value === 'string') {
        const alone = page.getByRole('textbox', { name: label, exact: true })
        const field = row.locator('input, textarea, [role=application]').or(alone).first()
        // A pad for drawing a gesture. It also takes digits from the keyboard.
        const isPad = (await field.getAttribute('role')) === 'application'
        await (isPad ? field.pressSequentially(`${value}\n`) : field.fill(value))
      } else {
        await row.getByRole('button').last().click()
        for (const name of value) await page.getByRole('dialog').getByRole('button', { name, exact: true }).click()
        lastTap = performance.now()
      }
    }
  }

  /** Waits until the page has no open requests and has rendered the answers. */
  async function untilQuiet() {
    do {
      await page.evaluate(() => new Promise((resolve) => requestIdleCallback(resolve, { timeout: 2000 })))
      await sleep(QUIET_MS)
    } while (unanswered.size || performance.now() - lastAnswer < QUIET_MS)
  }

  /** Makes the phone tap once more in the same place after its next write, whatever is there by then. */
  async function tapAgainAfterWrite() {
    await page.locator('.frame.shown').waitFor()
    await page.evaluate(() => void (window.tapsAgainAfterWrite = true))
  }

  return { page, tap, finds, untilQuiet, tapAgainAfterWrite, fillIn }
}

/** Waits until all of these are on screen. */
export async function sees({ page }: DemoPhone, ...texts: string[]) {
  for (const text of texts) await page.getByText(text).filter({ visible: true }).first().waitFor()
}

/** Goes back once for each text, and waits until the page below shows it. */
export async function goesBack(phone: DemoPhone, ...texts: string[]) {
  for (const text of texts) {
    await phone.tap(['返回'])
    await sees(phone, text)
  }
}

declare function answerOfDemo(url: string, init: RequestInit): Promise<{ status: number; body: string } | null>

declare global {
  interface Window {
    tapsAgainAfterWrite?: boolean
  }
}

/**
 * Runs in the page: sends its requests to the back end through `answerOfDemo`, and does the extra tap of
 * `tapAgainAfterWrite`.
 */
function preparePage() {
  let place = { clientX: 0, clientY: 0 }
  addEventListener('pointerdown', ({ clientX, clientY }) => (place = { clientX, clientY }), { capture: true })
  function tapOnceMore() {
    const there = document.elementFromPoint(place.clientX, place.clientY)
    there?.dispatchEvent(new MouseEvent('click', { ...place, detail: 1, bubbles: true, cancelable: true }))
  }

  const realFetch = window.fetch
  window.fetch = async (input, init) => {
    const request = new Request(input, init)
    if (!new URL(request.url).pathname.startsWith('/app/')) return realFetch(request)
    const { url, method, headers } = request
    const body = (await request.text()) || undefined
    const answer = await answerOfDemo(url, { method, headers: Object.fromEntries(headers), body })
    if (!answer) throw new TypeError('Failed to fetch')
    if (window.tapsAgainAfterWrite && method !== 'GET' && headers.has('Idempotency-Key')) {
      window.tapsAgainAfterWrite = false
      setTimeout(tapOnceMore, 200) // while the success message is on screen
    }
    return new Response(answer.body, { status: answer.status, headers: { 'Content-Type': 'application/json' } })
  }
}
