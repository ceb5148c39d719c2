import { HOME_PAGE_PATH, landingFor } from '@/routes'

// Each entry of the browser's history holds the addresses of the whole stack: after a reload, or when the
// user jumps, the pages below are known again.

const LONGEST_WALK_MS = 1000

interface Entry {
  pages: string[]
  /** An entry above that of the lowest page, for what lies over it: else the back key would leave the app. */
  isSpare?: boolean
}

/** The stack at the entry where the browser stands; undefined for an address typed by hand. */
export function entryPages(): string[] | undefined {
  return (history.state as Entry | null)?.pages
}

export function isAtSpareEntry(): boolean {
  return Boolean((history.state as Entry | null)?.isSpare)
}

export function addSpareEntry(): void {
  history.pushState({ ...history.state, isSpare: true } satisfies Entry, '')
}

/** The same after a reload. Older browsers don't tell. */
export function entryKey(): string | undefined {
  return 'navigation' in window ? navigation.currentEntry?.key : undefined
}

export function typedAddress(): string {
  const address = location.hash.slice(1)
  return address && address !== '/' ? address : landingFor(location.href) || HOME_PAGE_PATH
}

export function writeEntry(how: 'pushState' | 'replaceState', pages: readonly { fullPath: string }[]): void {
  const addresses = pages.map(({ fullPath }) => fullPath)
  const entry: Entry = { pages: addresses }
  history[isAtSpareEntry() ? 'replaceState' : how](entry, '', `#${addresses.at(-1)}`)
}

/** Brings the browser to the entry where these pages belong, and makes it theirs. */
export async function turnTo(pages: readonly { fullPath: string }[]): Promise<void> {
  const current = entryPages()
  if (!current) return // an address was typed meanwhile: it is next
  await walkHistory(pages.length - current.length - Number(isAtSpareEntry()))
  writeEntry('replaceState', pages)
}

export async function walkHistory(steps: number): Promise<void> {
  if (!steps) return
  if (!('navigation' in window)) return walkBlindly(steps)
  const place = navigation.currentEntry!.index + steps
  const entry = navigation.entries()[Math.max(0, place)] // of a long history, the browser forgets the beginning
  if (entry) await navigation.traverseTo(entry.key).committed?.catch(() => {}) // the user was faster
}

/** Older browsers count what the user has opened inside an embedded page too, and stay silent when they go there. */
function walkBlindly(steps: number): Promise<void> {
  return new Promise((resolve) => {
    window.addEventListener('popstate', () => resolve(), { once: true })
    setTimeout(resolve, LONGEST_WALK_MS)
    history.go(steps)
  })
}
