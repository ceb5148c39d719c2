import { nextTick, ref, shallowReactive } from 'vue'
import { routeOf } from '@/routes'
import { forgetLastTap, hastyMsLeft } from '../hasty-taps'
import { isTab, type PageFrame, emitPageEvent } from './frame'

/** A page that takes longer than this to draw is shown before its content is there. */
const DRAWING_MS = 150
const SLIDE_MS = 220
const LONGEST_SLIDE_MS = 1000

/** The pages that the app draws: those of the stack that have been opened, and the hidden tab pages. */
export const frames = shallowReactive<PageFrame[]>([])
/** True while one page replaces another. The app ignores taps then, since they could hit the wrong page. */
export const moving = ref(false)

/** The open pages, from bottom to top. */
export let stack: readonly PageFrame[] = []
let appTitle = ''

/** Shows the last page of `pages` at the start. Those below it are set up when the user comes back to them. */
export function showFirst(pages: readonly PageFrame[]): void {
  const top = pages.at(-1)!
  top.state = 'shown'
  frames.splice(0, Infinity, top)
  setStack(pages)
}

export interface ShowOptions {
  /** 'in': the new page slides over the old one. 'out': the old page slides away. */
  slide?: 'in' | 'out'
  /** Whether tab pages keep their state when they are closed. Default: true. */
  keepTabs?: boolean
}

/** Makes `pages` the stack and brings the last of them onto the screen. */
export async function show(pages: readonly PageFrame[], { slide, keepTabs = true }: ShowOptions = {}): Promise<void> {
  const from = stack.at(-1)!
  const to = pages.at(-1)!
  if (from === to) return
  const closed = frames.filter((frame) => !pages.includes(frame) && !(keepTabs && isTab(frame)))

  moving.value = true
  emitPageEvent(from, 'hide', true)
  for (const frame of [...closed].reverse()) emitPageEvent(frame, 'unload')
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur() // hides the phone's keyboard first
  setStack(pages)

  to.state = 'drawing'
  if (!frames.includes(to)) frames.push(to)
  await nextTick().catch(() => {}) // an error in the page must not stop the move
  await Promise.race([to.opened, wait(DRAWING_MS)])
  to.state = 'shown'
  if (slide === 'out') from.state = 'leaving'
  emitPageEvent(to, 'show')

  if (slide) await slideBox(slide === 'in' ? to : from, slide)
  from.state = 'covered'
  for (const frame of closed) {
    frames.splice(frames.indexOf(frame), 1)
    frame.endOpening()
  }
  // Ignores a quick second tap, which was meant for the old page. Not between tabs, where users tap quickly on purpose.
  if (slide || !isTab(to)) await wait(hastyMsLeft())
  forgetLastTap()
  moving.value = false
}

function setStack(pages: readonly PageFrame[]): void {
  appTitle ||= document.title
  stack = pages
  document.title = routeOf(pages.at(-1)!.route)?.title || appTitle
}

async function slideBox({ scroller }: PageFrame, way: 'in' | 'out'): Promise<void> {
  const box = scroller?.parentElement
  if (!box || document.hidden || matchMedia('(prefers-reduced-motion: reduce)').matches) return
  const slide = box.animate(
    { transform: ['translateX(100%)', 'none'] },
    way === 'in'
      ? { duration: SLIDE_MS, easing: 'ease-out' }
      : { duration: SLIDE_MS, easing: 'ease-in', direction: 'reverse', fill: 'forwards' },
  )
  await Promise.race([slide.finished, wait(LONGEST_SLIDE_MS)]) // the animation pauses while the app is not on screen
}

export function wait(ms: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, ms))
}
