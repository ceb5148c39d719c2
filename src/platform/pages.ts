import { inject, onMounted, onScopeDispose } from 'vue'
import { isTabPage, type PageUrl, pathOf, type RoutePath, routeOf } from '@/routes'
import { dismissTopLayer, hasLayers, watchLayers } from './back-key'
import { failure } from './failure'
import { watchTaps } from './hasty-taps'
import {
  addSpareEntry,
  entryPages,
  isAtSpareEntry,
  turnTo,
  typedAddress,
  walkHistory,
  writeEntry,
} from './pages/browser-history'
import { createFrame, isTab, type PageEvents, type PageFrame, pageFrameKey, tellPage } from './pages/frame'
import { frames, show, showFirst, type ShowOptions, stack, wait } from './pages/transition'
import { isNative } from './shell'

export type PageQuery = Readonly<Record<string, string | undefined>>

export interface OpenPage {
  readonly route: RoutePath
  /** With its query. */
  readonly fullPath: PageUrl
  readonly query: PageQuery
}

/** Whether the browser has shown a slide of its own, as it does for a gesture. Older ones don't say so. */
let browserSlid: boolean | undefined

/** From bottom to top. Names the new page already while its components are set up. */
export function pageStack(): readonly OpenPage[] {
  return stack
}

// ---- moves: each settles when it is complete and rejects with { errMsg } when it is refused

/** Opens a page on top; tab pages have only `switchTab`. */
export function push(url: PageUrl): Promise<void> {
  return inTurn(async () => {
    refuseUnless(isOrdinaryPage(url), 'push', url)
    await open(createFrame(url))
  })
}

/** Opens a page in the place of the one on top, or of the topmost `count`. */
export function replace(url: PageUrl, count = 1): Promise<void> {
  return inTurn(async () => {
    refuseUnless(isOrdinaryPage(url), 'replace', url)
    await change([...stack.slice(0, -count), createFrame(url)])
  })
}

/** Closes all pages, the waiting tab pages too, and opens this one. */
export function relaunch(url: PageUrl): Promise<void> {
  return inTurn(async () => {
    refuseUnless(routeOf(url), 'relaunch', url)
    await change([createFrame(url)], { keepTabs: false })
  })
}

/** Closes the pages above the tab pages, which keep their state while another one is shown. Takes no query. */
export function switchTab(path: PageUrl): Promise<void> {
  return inTurn(async () => {
    refuseUnless(isTabPage(path), 'switchTab', path)
    await change([tabFrame(path)])
  })
}

export function back(count = 1): Promise<void> {
  return inTurn(async () => {
    refuseUnless(stack.length > 1, 'back', 'from the last page')
    await change(stack.slice(0, Math.max(1, stack.length - count)), { slide: 'out' })
  })
}

/** Asks the page on top. For every way back that the user takes: the bar's arrow, the back key. */
export async function mayLeavePage(): Promise<boolean> {
  if (dismissTopLayer()) return false
  for (const { name, run } of [...(stack.at(-1)?.listeners ?? [])]) {
    try {
      if (name === 'back' && !(await (run as PageEvents['back'])())) return false
    } catch (error) {
      console.error('[pages] back：', error) // a question that fails must not lock the user in
    }
  }
  return true
}

function isOrdinaryPage(url: string): boolean {
  return Boolean(routeOf(url)) && !isTabPage(pathOf(url))
}

function refuseUnless(allowed: unknown, move: string, what: string): void {
  if (!allowed) throw failure(move, what)
}

let lastMove: Promise<unknown> = Promise.resolve()

/** One move after the other, each from where the user has gone by then with the browser's own keys. */
async function inTurn(move: () => Promise<void>): Promise<void> {
  const done = lastMove.then(followBrowser).then(move)
  lastMove = done.catch(() => {})
  await done
  await stack.at(-1)?.opened
}

async function open(frame: PageFrame): Promise<void> {
  const next = [...stack, frame]
  writeEntry('pushState', next)
  await show(next, { slide: 'in' })
}

/** The browser follows at the end: an embedded page must be gone, or it would be the one to go back. */
async function change(next: readonly PageFrame[], how?: ShowOptions): Promise<void> {
  await show(next, how)
  await turnTo(next)
}

function tabFrame(path: string): PageFrame {
  return frames.find(({ route }) => `/${route}` === path) ?? createFrame(path)
}

// ---- what moves without being told: the start, the browser's keys, the phone's back key

/**
 * Opens the page that the address names, over those that were below it before a reload. `goBack` is the way back of the
 * app, which the phone's key takes too.
 */
export function startPages(goBack: () => Promise<void>): void {
  showFirst((entryPages() ?? [typedAddress()]).map(createFrame))
  writeEntry('replaceState', stack)

  window.addEventListener('popstate', ({ hasUAVisualTransition }) => {
    browserSlid = hasUAVisualTransition
    void inTurn(async () => {})
  })
  document.addEventListener('visibilitychange', followApp)
  document.addEventListener('keydown', regainFocus)
  watchTaps()
  if (isNative) {
    void followBackKey(goBack)
    void keepUpdate()
  } else watchLayers(() => void inTurn(keepSpareEntry))
}

/** The shell takes an update back when its first page does not come. */
async function keepUpdate(): Promise<void> {
  if (await stack.at(-1)!.opened) return
  const { keepPackage } = await import('./app-package')
  await keepPackage()
}

let hadSpareEntry = false

/** On the lowest page the browser's back key would leave the app, whatever lies over the page. */
async function keepSpareEntry(): Promise<void> {
  const isNeeded = hasLayers() && stack.length === 1
  if (isNeeded && !isAtSpareEntry()) addSpareEntry()
  else if (!isNeeded && isAtSpareEntry()) await walkHistory(-1)
  hadSpareEntry = isAtSpareEntry()
}

/** A button that is gone has taken the focus along, and without it no key scrolls. Tab still knows where it was. */
function regainFocus({ key }: KeyboardEvent): void {
  const scrolls = /^(Arrow|Page|Home|End| )/.test(key)
  if (scrolls && document.activeElement === document.body && !hasLayers()) stack.at(-1)!.scroller?.focus()
}

function followApp(): void {
  const top = stack.at(-1)!
  if (document.hidden) tellPage(top, 'hide', false)
  else tellPage(top, 'show')
}

/** The browser has moved before we hear of it: the stack goes after it, until it has caught up. */
async function followBrowser(): Promise<void> {
  const pages = entryPages()
  if (!pages) return openTypedAddress()
  const steps = pages.length - stack.length
  if (steps === 0 && pages.at(-1) === stack.at(-1)!.fullPath) {
    if (hadSpareEntry && !isAtSpareEntry() && dismissTopLayer()) await keepSpareEntry()
    return
  }

  const next = pages.map((address, depth) => {
    const frame = stack[depth]
    return frame && (depth < pages.length - 1 || frame.fullPath === address) ? frame : createFrame(address)
  })
  writeEntry('replaceState', next)
  if (steps < 0 && (await isHeldBack(-steps))) return turnTo(stack)
  const slide = steps < 0 ? 'out' : 'in'
  await show(next, { slide: browserSlid === false ? slide : undefined })
  return followBrowser()
}

/** Whether the page on top stays. While it asks the user it does, and goes once he has agreed. */
async function isHeldBack(count: number): Promise<boolean> {
  const top = stack.at(-1)
  const answer = mayLeavePage()
  if (await Promise.race([answer, wait(0)])) return false
  void answer.then(async (leaves) => {
    if (leaves && top === stack.at(-1)) await back(count).catch(() => {}) // he may have gone before its turn
  })
  return true
}

async function openTypedAddress(): Promise<void> {
  const frame = createFrame(typedAddress())
  await walkHistory(-1)
  if (!entryPages()) writeEntry('replaceState', stack) // there was another one below
  await followBrowser()
  if (frame.fullPath === stack.at(-1)!.fullPath) return
  await (isTab(frame) ? change([tabFrame(`/${frame.route}`)]) : open(frame))
}

async function followBackKey(goBack: () => Promise<void>): Promise<void> {
  const { App } = await import('@capacitor/app')
  await App.addListener('backButton', async () => {
    if (!(await mayLeavePage())) return
    await (isTab(stack.at(-1)!) ? App.minimizeApp() : goBack())
  })
}

// ---- for the setup of a page and of any component inside it: what they register ends with the component

/** The page's query, URI-decoded exactly once. A page is set up anew for each opening: its setup is its "load". */
export function usePageQuery(): PageQuery {
  return usePage().query
}

export function onPageReady(run: () => void): void {
  onMounted(run)
}

/**
 * Each time the page is on screen: at first, when uncovered, when the app comes to the front, and at once for a component
 * that is mounted while the page is shown.
 */
export function onPageShow(run: () => void): void {
  const page = usePage()
  listen('show', run)
  onMounted(() => {
    if (page === stack.at(-1) && page.state === 'shown') run()
  })
}

/** Like `onPageShow`, but not for the first time. */
export function onPageReturn(run: () => void): void {
  let seen = false
  onPageShow(() => {
    if (seen) run()
    seen = true
  })
}

/** `covered` is false when only the app has left the screen. */
export function onPageHide(run: (covered: boolean) => void): void {
  listen('hide', run)
}

/** Asked before the user leaves by the bar's arrow, the back key or the gesture; false keeps the page. */
export function onPageBack(ask: () => boolean | Promise<boolean>): void {
  listen('back', ask)
}

/** Asked before the page on screen starts anew for what its user has become; false keeps it. */
export function onPageRenew(ask: () => boolean): void {
  listen('renew', ask)
}

export function onPageScroll(run: (event: { scrollTop: number }) => void): void {
  listen('scroll', run)
}

/** Only on pages that the route table lets be pulled. The indicator ends with the promise, also after a failure. */
export function onPagePullDown(run: () => Promise<unknown> | void): void {
  listen('pullDown', run)
}

export function onPageReachBottom(run: () => void): void {
  listen('reachBottom', run)
}

/** Of the component whose setup asks. */
export function usePage(): PageFrame {
  const page = inject(pageFrameKey)
  if (!page) throw new Error('only a component inside a page has page events')
  return page
}

function listen<K extends keyof PageEvents>(name: K, run: PageEvents[K]): void {
  const { listeners } = usePage()
  const listener = { name, run }
  listeners.add(listener)
  onScopeDispose(() => listeners.delete(listener))
}
