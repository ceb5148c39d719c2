import { setTimeout as sleep } from 'node:timers/promises'
import type { Browser, Page, Request } from 'playwright-core'
import { isTabPage, pathOf } from '@/routes'
import type { Tour } from '../demo-backend/app'
import { UNKNOWN_RECORD } from '../demo-backend/sparse-answers'
import { findHurdles } from './hurdles'

export const HEIGHT = 812
export const LONGEST_PICTURE = 6000
export const QUIET_MS = 150
export const PATIENCE_MS = 60_000 // on a busy machine a page takes that long to come
/**
 * What may be asked twice: one's own shops, whose first answer may have come too early, and the account, by the app's
 * start and then by a page that tells of a decision about it.
 */
const ASKED_AGAIN = ['/app/shop/mine', '/app/auth/profile']
/** Pages that are opened one over the other before the app starts anew. */
const MOST_PAGES = 10

export type Phone = Awaited<ReturnType<typeof openPhone>>

/**
 * A phone that opens one address of the app after the other. The app starts anew for another account, and now and then:
 * a start costs more than most pages. It gets no answer from paths of the back end that begin with `unreachable`.
 */
export async function openPhone(browser: Browser, origin: string, unreachable?: string) {
  const context = await browser.newContext({
    deviceScaleFactor: 2,
    isMobile: true,
    hasTouch: true,
    locale: 'zh-CN',
    reducedMotion: 'reduce',
  })
  await context.routeWebSocket('**', () => {}) // else a saved file reloads the page in the middle of the visit
  if (unreachable) {
    await context.route(`${new URL(unreachable, origin)}**`, (route) => route.abort('internetdisconnected'))
  }
  const page = await context.newPage()
  const { faults, repeated, startAnew, untilQuiet } = watch(page)
  let running = { as: '', url: '', pages: 0 }

  /**
   * Answers what went wrong: errors on the console, requests that failed, were refused or made twice, a page without
   * content or one that is hard to use.
   */
  async function visit({ url, as = 'guest', open }: Tour, width = 375): Promise<string[]> {
    await page.setViewportSize({ width, height: HEIGHT })
    startAnew()
    try {
      if (!(await goOn(url, as))) await start(url, as)
      await untilQuiet()
      if (open) await tap(open)
      for (const fault of [...(await page.evaluate(listGaps)), ...(await findHurdles(page))]) faults.add(fault)
      const hasLedOn = !page.url().includes(pathOf(url)) // to a page that may ask the same
      if (!hasLedOn) for (const question of repeated) faults.add(`Asked twice: ${question}`)
    } catch (error) {
      faults.add(`The page did not open: ${error}`)
    }
    return [...faults]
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
    startAnew() // what went wrong on the page before
    await page.locator('.frame.shown').waitFor({ timeout: PATIENCE_MS })
    running = { as, url, pages: 1 }
  }

  /** Opens a page over the last one, if that lets it. */
  async function goOn(url: string, as: string): Promise<boolean> {
    const { pages } = running
    const isAskedAtStart = isTabPage(pathOf(url)) && url.includes('?') // a tab page that is there takes no query
    const canGoOn = running.as === as && running.url !== url && pages < MOST_PAGES && !isAskedAtStart
    running = { as: '', url, pages: 0 }
    if (!canGoOn) return false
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

  /** The whole page, however long. */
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
 * Ends what runs in a page, with its history: a step back that is still under way would lead the next visit away. A new
 * page would do as well, but takes longer than the app's start.
 */
export async function emptyPage(page: Page): Promise<void> {
  const devTools = await page.context().newCDPSession(page)
  const address = `about:blank?${Date.now()}` // the step may lead to another blank page
  async function empty() {
    // The step may just have come between. Mostly the blank page then comes behind it, and would interrupt another try.
    await page.goto(address).catch(() => page.waitForURL(address, { timeout: 5000 }))
    await devTools.send('Page.resetNavigationHistory')
  }
  await empty().catch(empty).catch(empty)
  await devTools.detach()
}

/** Runs in the browser: what should be on the page and is not, or the other way round. */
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
  const faults = new Set<string>()
  const pending = new Set<Request>()
  const questions = new Set<string>()
  const repeated = new Set<string>()
  let lastAnswer = Date.now()

  page.on('pageerror', ({ stack }) => stack && faults.add(stack)) // without one, it is an answer that nobody waited for
  page.on('console', (message) => {
    const text = message.text()
    const isError = message.type() === 'error' && !text.startsWith('Failed to load resource')
    if (isError || text.startsWith('[Vue warn]')) faults.add(text)
  })
  page.on('request', (request) => {
    pending.add(request)
    if (request.headers()['idempotency-key']) return questions.clear() // a write: it may have changed the answers
    const question = questionOf(request)
    if (!question) return
    if (questions.has(question)) repeated.add(question)
    questions.add(question)
  })
  page.on('requestfailed', (request) => end(request, request.failure()!.errorText))
  page.on('requestfinished', async (request) => end(request, await refusalOf(request).catch(() => undefined)))

  function end(request: Request, fault: string | undefined) {
    pending.delete(request)
    lastAnswer = Date.now()
    if (fault) questions.delete(questionOf(request))
    const isMeant = fault === 'net::ERR_ABORTED' || fault === 'net::ERR_INTERNET_DISCONNECTED'
    if (fault && !isMeant) faults.add(`${request.method()} ${request.url()}: ${fault}`)
  }

  async function untilQuiet() {
    const deadline = Date.now() + PATIENCE_MS
    do {
      await page.evaluate(() => new Promise((resolve) => requestIdleCallback(resolve, { timeout: 2000 })))
      await sleep(QUIET_MS)
    } while ((pending.size || Date.now() - lastAnswer < QUIET_MS) && Date.now() < deadline)
  }

  function startAnew() {
    for (const list of [faults, questions, repeated]) list.clear()
  }

  return { faults, repeated, startAnew, untilQuiet }
}

/** What a page asks the back end; '' for files. */
function questionOf(request: Request): string {
  const { pathname, search } = new URL(request.url())
  const isOfBackEnd = pathname.startsWith('/app/') && !ASKED_AGAIN.includes(pathname)
  return isOfBackEnd ? [request.method(), pathname + search, request.postData()].filter(Boolean).join(' ') : ''
}

async function refusalOf(request: Request): Promise<string | undefined> {
  const response = await request.response()
  const isOfBackEnd = new URL(request.url()).pathname.startsWith('/app/')
  const answer = isOfBackEnd && (await response?.json().catch(() => null))
  if (answer && answer.code !== 1 && answer.code !== 200 && answer.msg !== UNKNOWN_RECORD) return answer.msg
  return response && response.status() >= 400 ? String(response.status()) : undefined
}
