import { type InjectionKey, shallowReactive } from 'vue'
import { isTabPage, linkFrom, routeOf } from '@/routes'
import type { OpenPage } from '../pages'
import { readQuery } from '../query'

export interface PageEvents {
  show(): void
  hide(covered: boolean): void
  unload(): void
  back(): boolean | Promise<boolean>
  renew(): boolean
  scroll(event: { scrollTop: number }): void
  pullDown(): Promise<unknown> | void
  reachBottom(): void
}

export interface PageListener<K extends keyof PageEvents = keyof PageEvents> {
  name: K
  run: PageEvents[K]
}

/** A page of the stack with its box on the screen. */
export interface PageFrame extends OpenPage {
  readonly key: number
  /** "drawing": there, but out of sight. "covered": out of the document, with its state kept. */
  state: 'drawing' | 'shown' | 'leaving' | 'covered'
  /** What scrolls, inside the box that slides. */
  scroller?: HTMLElement
  readonly listeners: Set<PageListener>
  /** Settles when the page has been drawn, has failed (with true), or is gone before that. */
  readonly opened: Promise<boolean | void>
  endOpening(hasFailed?: boolean): void
}

export const pageFrameKey: InjectionKey<PageFrame> = Symbol('page')

let lastKey = 0

export function createFrame(address: string): PageFrame {
  const fullPath = linkFrom(address)
  let endOpening: PageFrame['endOpening'] = () => {}
  const opened = new Promise<boolean | void>((resolve) => {
    endOpening = resolve
  })
  return shallowReactive<PageFrame>({
    key: ++lastKey,
    route: routeOf(fullPath)!.path as OpenPage['route'],
    fullPath,
    query: readQuery(fullPath),
    state: 'drawing',
    listeners: new Set(),
    opened,
    endOpening,
  })
}

export function isTab(frame: PageFrame): boolean {
  return isTabPage(`/${frame.route}`)
}

/** Calls the page's listeners, in the order of their coming. One that throws does not stop the others. */
export function tellPage<K extends keyof PageEvents>(
  frame: PageFrame,
  name: K,
  ...details: Parameters<PageEvents[K]>
): ReturnType<PageEvents[K]>[] {
  const answers: ReturnType<PageEvents[K]>[] = []
  for (const listener of [...frame.listeners]) {
    if (listener.name !== name) continue
    try {
      answers.push((listener.run as (...details: unknown[]) => ReturnType<PageEvents[K]>)(...details))
    } catch (error) {
      console.error(`[pages] ${frame.route} ${name}：`, error) // a query may hold secrets
    }
  }
  return answers
}
