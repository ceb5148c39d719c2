import { inject, onMounted, onScopeDispose } from 'vue'
import { isTabPage, type PageUrl, pathOf, type RoutePath, routeOf } from '@/routes'
import { dismissTopOverlay, hasOverlays, watchOverlays } from './back-key'
import { failure } from './failure'
import { watchTaps } from './hasty-taps'
import {
  addSpareEntry,
  entryPages,
  isAtSpareEntry,
  moveHistoryTo,
  typedAddress,
  walkHistory,
  writeEntry,
} from './pages/browser-history'
import { createFrame, isTab, type PageEvents, type PageFrame, pageFrameKey, emitPageEvent } from './pages/frame'
import { frames, show, showFirst, type ShowOptions, stack, wait } from './pages/transition'
import { isNative } from './shell'

export type PageQuery = Readonly<Record<string, string | undefined>>

export interface OpenPage {
  readonly route: RoutePath
  /** The address of the page, with its query. */
  readonly fullPath: PageUrl
  readonly query: PageQuery
}

/**
 * Whether the browser has already animated the last step back or forward, as it does for a swipe. undefined in older
 * browsers, which don't tell.
 */
let hasBrowserAnimated: boolean | undefined

/** The open pages, from bottom to top. A new page is already among them while its components are set up. */
export function pageStack(): readonly OpenPage[] {
  return stack
}

// ---- navigation: a move resolves when it is complete, and rejects with { errMsg } if it is refused

/** Opens a page on top of the stack. For tab pages, use `switchTab`. */
export function push(url: PageUrl): Promise<void> {
  return enqueueMove(async () => {
    assertAllowed(isOrdinaryPage(url), 'push', url)
    await open(createFrame(url))
  })
}

/** Replaces the page on top, or the topmost `count` pages, with a new one. */
export function replace(url: PageUrl, count = 1): Promise<void> {
  return enqueueMove(async () => {
    assertAllowed(isOrdinaryPage(url), 'replace', url)
    await showStack([...stack.slice(0, -count), createFrame(url)])
  })
}

/** Closes all pages, hidden tab pages too, and opens this one. */
export function relaunch(url: PageUrl): Promise<void> {
  return enqueueMove(async () => {
    assertAllowed(routeOf(url), 'relaunch', url)
    await showStack([createFrame(url)], { keepTabs: false })
  })
}

/**
 * Shows a tab page and closes all pages that are not tabs. Tab pages keep their state while another one is shown.
 * `path` can't have a query.
 */
export function switchTab(path: PageUrl): Promise<void> {
  return enqueueMove(async () => {
    assertAllowed(isTabPage(path), 'switchTab', path)
    await showStack([tabFrame(path)])
  })
}

export function back(count = 1): Promise<void> {
  return enqueueMove(async () => {
    assertAllowed(stack.length > 1, 'back', 'from the last page')
    await showStack(stack.slice(0, Math.max(1, stack.length - count)), { slide: 'out' })
  })
}

/**
 * Call this before the user goes back, by the navbar's arrow or the back key. Resolves to true if the page on top may
 * close. An open sheet or dialog is closed instead. Otherwise the page decides, see `onBeforePageLeave`.
 */
export async function confirmPageLeave(): Promise<boolean> {
  if (dismissTopOverlay()) return false
  for (const { name, run } of [...(stack.at(-1)?.listeners ?? [])]) {
    try {
      if (name === 'back' && !(await (run as PageEvents['back'])())) return false
    } catch (error) {
      console.error('[pages] back：', error) // an error here must not trap the user on the page
    }
  }
  return true
}

function isOrdinaryPage(url: string): boolean {
  return Boolean(routeOf(url)) && !isTabPage(pathOf(url))
}

function assertAllowed(allowed: unknown, move: string, what: string): void {
  if (!allowed) throw failure(move, what)
}

let lastMove: Promise<unknown> = Promise.resolve()

/**
 * Runs the moves one after the other. Before each, the stack catches up with the browser's back and forward buttons.
 */
async function enqueueMove(move: () => Promise<void>): Promise<void> {
  const done = lastMove.then(syncWithBrowser).then(move)
  lastMove = done.catch(() => {})
  await done
  await stack.at(-1)?.opened
}

async function open(frame: PageFrame): Promise<void> {
  const next = [...stack, frame]
  writeEntry('pushState', next)
  await show(next, { slide: 'in' })
}

/**
 * Makes `next` the stack and shows its last page. Changes the browser's history only when the closed pages are out of
 * the document. Before that, a step back could navigate an iframe in one of them instead.
 */
async function showStack(next: readonly PageFrame[], how?: ShowOptions): Promise<void> {
  await show(next, how)
  await moveHistoryTo(next)
}

function tabFrame(path: string): PageFrame {
  return frames.find(({ route }) => `/${route}` === path) ?? createFrame(path)
}

// ---- events from outside, such as the start of the app, the browser's buttons and the phone's back key

/**
 * Opens the page in the address bar. After a reload, the pages that were below it are in the stack again. The phone's
 * back key calls `goBack`, or minimises the app on a tab page.
 */
export function startPages(goBack: () => Promise<void>): void {
  showFirst((entryPages() ?? [typedAddress()]).map(createFrame))
  writeEntry('replaceState', stack)

  window.addEventListener('popstate', ({ hasUAVisualTransition }) => {
    hasBrowserAnimated = hasUAVisualTransition
    void enqueueMove(async () => {})
  })
  document.addEventListener('visibilitychange', notifyTopPage)
  document.addEventListener('keydown', regainFocus)
  watchTaps()
  if (isNative) {
    void followBackKey(goBack)
    void confirmUpdate()
  } else watchOverlays(() => void enqueueMove(keepSpareEntry))
}

/** Confirms a hot update once its first page has opened. The shell takes back an update that is not confirmed. */
async function confirmUpdate(): Promise<void> {
  if (await stack.at(-1)!.opened) return
  const { confirmPackage } = await import('./app-package')
  await confirmPackage()
}

/** Whether the browser was at the spare entry before its latest step back or forward. See `keepSpareEntry`. */
let hadSpareEntry = false

/**
 * On the lowest page, the browser's back button would leave the app even when a sheet or dialog is open. So the history
 * has a spare entry while one is open.
 */
async function keepSpareEntry(): Promise<void> {
  const isNeeded = hasOverlays() && stack.length === 1
  if (isNeeded && !isAtSpareEntry()) addSpareEntry()
  else if (!isNeeded && isAtSpareEntry()) await walkHistory(-1)
  hadSpareEntry = isAtSpareEntry()
}

/**
 * When a focused button is removed, no element has the focus, and keys no longer scroll. So the next key that scrolls
 * gives the focus to the page. Tab needs no help: browsers remember where the button was.
 */
function regainFocus({ key }: KeyboardEvent): void {
  const scrolls = /^(Arrow|Page|Home|End| )/.test(key)
  if (scrolls && document.activeElement === document.body && !hasOverlays()) stack.at(-1)!.scroller?.focus()
}

/** Fires the page's own events when the whole app leaves the screen or returns. */
function notifyTopPage(): void {
  const top = stack.at(-1)!
  if (document.hidden) emitPageEvent(top, 'hide', false)
  else emitPageEvent(top, 'show')
}

/**
 * Brings the stack to the browser's current history entry, after the user has gone back or forward. Repeats this until
 * both agree, since the user may go on meanwhile.
 */
async function syncWithBrowser(): Promise<void> {
  const pages = entryPages()
  if (!pages) return openTypedAddress()
  const steps = pages.length - stack.length
  if (steps === 0 && pages.at(-1) === stack.at(-1)!.fullPath) {
    // The user has gone back from the spare entry (see `keepSpareEntry`), which closes the open sheet or dialog.
    if (hadSpareEntry && !isAtSpareEntry() && dismissTopOverlay()) await keepSpareEntry()
    return
  }

  const next = pages.map((address, depth) => {
    const frame = stack[depth]
    return frame && (depth < pages.length - 1 || frame.fullPath === address) ? frame : createFrame(address)
  })
  writeEntry('replaceState', next)
  if (steps < 0 && (await isBackBlocked(-steps))) return moveHistoryTo(stack)
  const slide = steps < 0 ? 'out' : 'in'
  await show(next, { slide: hasBrowserAnimated === false ? slide : undefined })
  return syncWithBrowser()
}

/** Whether the page on top refuses to close. A page that first asks the user stays open, and closes once they agree. */
async function isBackBlocked(count: number): Promise<boolean> {
  const top = stack.at(-1)
  const answer = confirmPageLeave()
  if (await Promise.race([answer, wait(0)])) return false
  void answer.then(async (leaves) => {
    if (leaves && top === stack.at(-1)) await back(count).catch(() => {}) // the user may have left already
  })
  return true
}

/** Opens an address that the user has typed. The entry that the browser has added for it is replaced by our own. */
async function openTypedAddress(): Promise<void> {
  const frame = createFrame(typedAddress())
  await walkHistory(-1)
  if (!entryPages()) writeEntry('replaceState', stack) // the user has typed two addresses, one after the other
  await syncWithBrowser()
  if (frame.fullPath === stack.at(-1)!.fullPath) return
  await (isTab(frame) ? showStack([tabFrame(`/${frame.route}`)]) : open(frame))
}

async function followBackKey(goBack: () => Promise<void>): Promise<void> {
  const { App } = await import('@capacitor/app')
  await App.addListener('backButton', async () => {
    if (!(await confirmPageLeave())) return
    await (isTab(stack.at(-1)!) ? App.minimizeApp() : goBack())
  })
}

// ---- for the setup of a page and of any component in it; listeners are removed with their component

/**
 * The page's query, URI-decoded exactly once. It never changes, since each opening sets up a new page: read it in the
 * setup.
 */
export function usePageQuery(): PageQuery {
  return usePage().query
}

export function onPageReady(run: () => void): void {
  onMounted(run)
}

/**
 * Calls `run` each time the page comes on screen: when it opens, when the user returns to it, and when the app comes to
 * the front. If a component is mounted while the page is shown, `run` is called at once.
 */
export function onPageShow(run: () => void): void {
  const page = usePage()
  listen('show', run)
  onMounted(() => {
    if (page === stack.at(-1) && page.state === 'shown') run()
  })
}

/** Like `onPageShow`, but `run` is not called the first time. */
export function onPageReturn(run: () => void): void {
  let wasShown = false
  onPageShow(() => {
    if (wasShown) run()
    wasShown = true
  })
}

/**
 * Calls `run` each time the page leaves the screen. `covered` is false if the page is still on top and the whole app
 * has left.
 */
export function onPageHide(run: (covered: boolean) => void): void {
  listen('hide', run)
}

/** Called before the user goes back by the navbar's arrow, a key, a swipe or the browser. Return false to stay. */
export function onBeforePageLeave(ask: () => boolean | Promise<boolean>): void {
  listen('back', ask)
}

/**
 * Called before the page on screen is set up again, because the user's onboarding may have been approved. Return false
 * to keep the page as it is.
 */
export function onBeforePageReset(ask: () => boolean): void {
  listen('reset', ask)
}

export function onPageScroll(run: (event: { scrollTop: number }) => void): void {
  listen('scroll', run)
}

/**
 * Calls `run` when the user pulls the page down. Only for pages with `pullDown` in `routes.ts`. The spinner stays until
 * the promise settles, even if it rejects.
 */
export function onPagePullDown(run: () => Promise<unknown> | void): void {
  listen('pullDown', run)
}

export function onPageReachBottom(run: () => void): void {
  listen('reachBottom', run)
}

/** The page that the component belongs to. Call this in the setup. */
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
