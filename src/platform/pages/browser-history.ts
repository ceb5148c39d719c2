import { HOME_PAGE_PATH } from '@/routes'

// Each entry of the browser's history holds the addresses of the whole stack: after a reload, or when the
// user jumps, the pages below are known again.

const LONGEST_WALK_MS = 1000

/** The stack at the entry where the browser stands; undefined for an address typed by hand. */
export function entryPages(): string[] | undefined {
  return history.state?.pages
}

export function typedAddress(): string {
  return location.hash.slice(1) || HOME_PAGE_PATH
}

export function writeEntry(how: 'pushState' | 'replaceState', pages: readonly { fullPath: string }[]): void {
  const addresses = pages.map(({ fullPath }) => fullPath)
  history[how]({ pages: addresses }, '', `#${addresses.at(-1)}`)
}

let endWalk: (() => void) | undefined

/** Goes to another entry without anybody hearing of it. */
export async function walkHistory(steps: number): Promise<void> {
  if (!steps) return
  await new Promise<void>((resolve) => {
    endWalk = resolve
    setTimeout(resolve, LONGEST_WALK_MS) // the browser drops its oldest entries: there may be no such one
    goBy(steps)
  })
  endWalk = undefined
}

/** `history.go` counts what the user has opened inside an embedded page too; older browsers know nothing better. */
function goBy(steps: number): void {
  const entry = 'navigation' in window && navigation.entries()[navigation.currentEntry!.index + steps]
  if (entry) navigation.traverseTo(entry.key)
  else history.go(steps)
}

/** Calls when the user has moved with the browser's own keys. */
export function onBrowserMove(run: (event: PopStateEvent) => void): void {
  window.addEventListener('popstate', (event) => (endWalk ? endWalk() : run(event)))
}
