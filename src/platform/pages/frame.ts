import { type InjectionKey, shallowReactive } from 'vue'
import { isTabPage, linkFrom, routeOf } from '@/routes'
import type { OpenPage } from '../pages'
import { readQuery } from '../query'

export interface PageEvents {
  show(): void
  hide(covered: boolean): void
  unload(): void
  back(): boolean | Promise<boolean>
  reset(): boolean
  scroll(event: { scrollTop: number }): void
  pullDown(): Promise<unknown> | void
  reachBottom(): void
}

export interface PageListener<K extends keyof PageEvents = keyof PageEvents> {
  name: K
  run: PageEvents[K]
}

/** A page of the stack, with its state on screen and its listeners. */
export interface PageFrame extends OpenPage {
  readonly key: number
  /** "drawing": in the document, but not visible yet. "covered": not in the document, but its state is kept. */
  state: 'drawing' | 'shown' | 'leaving' | 'covered'
  /** The element that scrolls. Its parent is the one that slides. */
  scroller?: HTMLElement
  readonly listeners: Set<PageListener>
  /** Resolves when the page has been drawn or was closed before that. Resolves to true if it could not be opened. */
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

/**
 * Calls the page's listeners for an event, in the order in which they were added. One that throws does not stop the
 * others.
 */
export function emitPageEvent<K extends keyof PageEvents>(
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
      console.error(`[pages] ${frame.route} ${name}：`, error) // without the query, which may hold secrets
    }
  }
  return answers
}
