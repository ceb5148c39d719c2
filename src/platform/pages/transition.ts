import { nextTick, ref, shallowReactive } from 'vue'
import { routeOf } from '@/routes'
import { forgetLastTap, hastyTapsLeft } from '../hasty-taps'
import { isTab, type PageFrame, tellPage } from './frame'

/** A page that takes longer than this to be drawn comes onto the screen before its content. */
const DRAWING_MS = 150
const SLIDE_MS = 220
const LONGEST_SLIDE_MS = 1000

/** For the app to draw: the pages of the stack that have been seen, and the tab pages that wait beside it. */
export const frames = shallowReactive<PageFrame[]>([])
/** While one page makes way for another, a tap would meet the wrong one. */
export const moving = ref(false)

/** From bottom to top. */
export let stack: readonly PageFrame[] = []
let appTitle = ''

/** Begins with the last page of `pages`; those below are opened when the user comes back to them. */
export function showFirst(pages: readonly PageFrame[]): void {
  const top = pages.at(-1)!
  top.state = 'shown'
  frames.splice(0, Infinity, top)
  setStack(pages)
}

export interface ShowOptions {
  /** Of the new page over the old one, or of the old one off the new. */
  slide?: 'in' | 'out'
  /** Whether tab pages that are closed wait for their next turn. */
  keepTabs?: boolean
}

/** Makes `pages` the stack and brings the last of them onto the screen. */
export async function show(pages: readonly PageFrame[], { slide, keepTabs = true }: ShowOptions = {}): Promise<void> {
  const from = stack.at(-1)!
  const to = pages.at(-1)!
  if (from === to) return
  const closed = frames.filter((frame) => !pages.includes(frame) && !(keepTabs && isTab(frame)))

  moving.value = true
  tellPage(from, 'hide', true)
  for (const frame of [...closed].reverse()) tellPage(frame, 'unload')
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur() // the keyboard goes before the page
  setStack(pages)

  to.state = 'drawing'
  if (!frames.includes(to)) frames.push(to)
  await nextTick().catch(() => {}) // what throws while it is drawn must not hold up the move
  await Promise.race([to.opened, wait(DRAWING_MS)])
  to.state = 'shown'
  if (slide === 'out') from.state = 'leaving'
  tellPage(to, 'show')

  if (slide) await slideBox(slide === 'in' ? to : from, slide)
  from.state = 'covered'
  for (const frame of closed) {
    frames.splice(frames.indexOf(frame), 1)
    frame.endOpening()
  }
  if (slide || !isTab(to)) await wait(hastyTapsLeft()) // between tab pages fingers are quick, and meant it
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
  await Promise.race([slide.finished, wait(LONGEST_SLIDE_MS)]) // it stands still while the app is out of sight
}

export function wait(ms: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, ms))
}
