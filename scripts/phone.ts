import { setTimeout as sleep } from 'node:timers/promises'
import type { Browser, Page, Request } from 'playwright-core'
import { isTabPage, pathOf } from '@/routes'
import type { Tour } from '../demo-backend/app'
import { UNKNOWN_RECORD } from '../demo-backend/sparse-answers'
import { findHurdles } from './hurdles'

export const HEIGHT = 812
export const LONGEST_PICTURE = 6000
/** A page counts as complete once nothing has been loading for this long. */
export const QUIET_MS = 150
export const PATIENCE_MS = 60_000 // pages can take that long on a busy machine
/**
 * Requests that may be sent twice. The shops are requested again if the first answer lacks them. The profile is loaded
 * at the start of the app, and again by pages that show whether an application was approved.
 */
const MAY_REPEAT = ['/app/shop/mine', '/app/auth/profile']
/** How many pages are opened on top of each other before the app restarts. */
const MAX_PAGES = 10

export type Phone = Awaited<ReturnType<typeof openPhone>>

/**
 * Opens a phone that visits one address of the app after the other. If possible, it opens a page on top of the last
 * one, because a restart of the app takes longer. Requests to paths that begin with `unreachable` fail.
 */
export async function openPhone(browser: Browser, origin: string, unreachable?: string) {
  const context = await browser.newContext({
    deviceScaleFactor: 2,
    isMobile: true,
    hasTouch: true,
    locale: 'zh-CN',
    reducedMotion: 'reduce',
  })
  await context.routeWebSocket('**', () => {}) // else the development server reloads the page when a file is saved
  if (unreachable) {
    await context.route(`${new URL(unreachable, origin)}**`, (route) => route.abort('internetdisconnected'))
  }
  const page = await context.newPage()
  const { errors, repeated, forgetAll, untilQuiet } = watch(page)
  let running = { as: '', url: '', pages: 0 }

  /**
   * Opens an address and returns what went wrong: errors in the console, requests that failed, were refused or were
   * sent twice, and a page that is empty or hard to use.
   */
  async function visit({ url, as = 'guest', open }: Tour, width = 375): Promise<string[]> {
    await page.setViewportSize({ width, height: HEIGHT })
    forgetAll()
    try {
      if (!(await openOnTop(url, as))) await start(url, as)
      await untilQuiet()
      if (open) await tap(open)
      for (const error of [...(await page.evaluate(listGaps)), ...(await findHurdles(page))]) errors.add(error)
      const wasRedirected = !page.url().includes(pathOf(url)) // then two pages have loaded, maybe with the same data
      if (!wasRedirected) for (const key of repeated) errors.add(`Sent twice: ${key}`)
    } catch (error) {
      errors.add(`The page did not open: ${error}`)
    }
    return [...errors]
  }

  async function tap(name: string): Promise<void> {
    const shown = page.locator('.frame.shown')
    const button = shown.getByRole('button', { name, exact: true }).or(shown.getByRole('tab', { name, exact: true }))
    await button.first().tap()
    await untilQuiet()
  }

  async function start(url: string, as: string): Promise<void> {
    await emptyPage(page)
    await page.goto(`${origin}/?as=${as}#${url}`, { waitUntil: 'commit' })
    forgetAll() // the errors of the previous page
    await page.locator('.frame.shown').waitFor({ timeout: PATIENCE_MS })
    running = { as, url, pages: 1 }
  }

  /** Opens a page on top of the last one. Resolves to false if the app has to restart for it. */
  async function openOnTop(url: string, as: string): Promise<boolean> {
    const { pages } = running
    const needsStart = isTabPage(pathOf(url)) && url.includes('?') // an open tab page ignores a new query
    const isPossible = running.as === as && running.url !== url && pages < MAX_PAGES && !needsStart
    running = { as: '', url, pages: 0 }
    if (!isPossible) return false
    const last = await page.locator('.frame.shown').elementHandle()
    await page.evaluate((hash) => void (location.hash = hash), url)
    const isOpen = page.waitForFunction(
      (frame) => {
        const shown = document.querySelector('.frame.shown')
        return shown && shown !== frame
      },
      last,
      { timeout: 5000 },
    )
    return isOpen.then(
      () => {
        running = { as, url, pages: pages + 1 }
        return true
      },
      () => false,
    )
  }

  /** Takes a screenshot of the whole page, up to `LONGEST_PICTURE` px. */
  async function takePicture(file: string): Promise<void> {
    await page.locator('#boot-splash').waitFor({ state: 'detached' })
    const height = await page.evaluate(() => document.querySelector('.frame.shown > .scroller')?.scrollHeight ?? 0)
    if (height > HEIGHT + 1) {
      await page.setViewportSize({ width: page.viewportSize()!.width, height: Math.min(height, LONGEST_PICTURE) })
      await untilQuiet()
    }
    await page.screenshot({ path: file })
  }

  return { visit, takePicture, close: () => context.close() }
}

/**
 * Opens a blank page and clears the history. Otherwise a step back that is still in progress would disturb the next
 * visit. A new browser page would do as well, but takes longer than starting the app.
 */
export async function emptyPage(page: Page): Promise<void> {
  const devTools = await page.context().newCDPSession(page)
  const address = `about:blank?${Date.now()}` // unique, since a step back may end on another blank page
  async function empty() {
    // A step back may interrupt `goto`. Usually the blank page still opens a moment later. Wait for it, or it would
    // interrupt the next attempt.
    await page.goto(address).catch(() => page.waitForURL(address, { timeout: 5000 }))
    await devTools.send('Page.resetNavigationHistory')
  }
  await empty().catch(empty).catch(empty)
  await devTools.detach()
}

/**
 * Runs in the browser. Lists missing content, such as broken pictures, and words that should not be there, such as
 * "undefined".
 */
export function listGaps(): string[] {
  const page = document.querySelector<HTMLElement>('.frame.shown > .scroller')!
  const bar = page.querySelector<HTMLElement>('.navbar')
  const hasText = page.innerText.length > (bar?.innerText.length ?? 0)
  const isEmpty = !hasText && !page.querySelector('img, canvas, iframe')
  const lostPictures = [...page.querySelectorAll('img')].filter((img) => img.complete && !img.naturalWidth)
  const strayWords = page.innerText.match(/\b(null|undefined|NaN)\b|\[object /g) ?? []
  return [
    ...(isEmpty ? ['The page is empty.'] : []),
    ...lostPictures.map(({ src }) => `No picture: ${src}`),
    ...strayWords.map((word) => `The page says "${word}".`),
  ]
}

function watch(page: Page) {
  const errors = new Set<string>()
  const pending = new Set<Request>()
  const sent = new Set<string>()
  const repeated = new Set<string>()
  let lastAnswer = Date.now()

  // Errors without a stack are ignored: they are refused requests that no code was waiting for.
  page.on('pageerror', ({ stack }) => stack && errors.add(stack))
  page.on('console', (message) => {
    const text = message.text()
    const isError = message.type() === 'error' && !text.startsWith('Failed to load resource')
    if (isError || text.startsWith('[Vue warn]')) errors.add(text)
  })
  page.on('request', (request) => {
    pending.add(request)
    // A write may change the data. So after it, the page may send the same requests again.
    if (request.headers()['idempotency-key']) return sent.clear()
    const key = keyOf(request)
    if (!key) return
    if (sent.has(key)) repeated.add(key)
    sent.add(key)
  })
  page.on('requestfailed', (request) => end(request, request.failure()!.errorText))
  page.on('requestfinished', async (request) => end(request, await refusalOf(request).catch(() => undefined)))

  function end(request: Request, error: string | undefined) {
    pending.delete(request)
    lastAnswer = Date.now()
    if (error) sent.delete(keyOf(request))
    const isExpected = error === 'net::ERR_ABORTED' || error === 'net::ERR_INTERNET_DISCONNECTED'
    if (error && !isExpected) errors.add(`${request.method()} ${request.url()}: ${error}`)
  }

  async function untilQuiet() {
    const deadline = Date.now() + PATIENCE_MS
    do {
      await page.evaluate(() => new Promise((resolve) => requestIdleCallback(resolve, { timeout: 2000 })))
      await sleep(QUIET_MS)
    } while ((pending.size || Date.now() - lastAnswer < QUIET_MS) && Date.now() < deadline)
  }

  function forgetAll() {
    for (const list of [errors, sent, repeated]) list.clear()
  }

  return { errors, repeated, forgetAll, untilQuiet }
}

/**
 * Identifies a request to the back end, to find those that are sent twice. '' for files, and for requests that may be
 * repeated.
 */
function keyOf(request: Request): string {
  const { pathname, search } = new URL(request.url())
  const isOfBackEnd = pathname.startsWith('/app/') && !MAY_REPEAT.includes(pathname)
  return isOfBackEnd ? [request.method(), pathname + search, request.postData()].filter(Boolean).join(' ') : ''
}

async function refusalOf(request: Request): Promise<string | undefined> {
  const response = await request.response()
  const isOfBackEnd = new URL(request.url()).pathname.startsWith('/app/')
  const answer = isOfBackEnd && (await response?.json().catch(() => null))
  if (answer && answer.code !== 1 && answer.code !== 200 && answer.msg !== UNKNOWN_RECORD) return answer.msg
  return response && response.status() >= 400 ? String(response.status()) : undefined
}
