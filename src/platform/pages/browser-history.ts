import { HOME_PAGE_PATH, landingFor } from '@/routes'

// Each entry of the browser's history holds the addresses of the whole stack. So the pages below the top one are known
// again after a reload, or when the user jumps to another entry.

const LONGEST_WALK_MS = 1000

interface Entry {
  pages: string[]
  /**
   * True for an extra entry above that of the lowest page. It exists while a sheet or dialog is open: without it, the
   * back button would leave the app.
   */
  isSpare?: boolean
}

/** The addresses of the stack in the browser's current entry. undefined if the user has typed another address. */
export function entryPages(): string[] | undefined {
  return (history.state as Entry | null)?.pages
}

export function isAtSpareEntry(): boolean {
  return Boolean((history.state as Entry | null)?.isSpare)
}

export function addSpareEntry(): void {
  history.pushState({ ...history.state, isSpare: true } satisfies Entry, '')
}

/** Identifies the browser's current entry, also after a reload. undefined in older browsers. */
export function entryKey(): string | undefined {
  return 'navigation' in window ? navigation.currentEntry?.key : undefined
}

/** The page in the address bar. For the link of a QR code, the page that handles it. By default, the home tab. */
export function typedAddress(): string {
  const address = location.hash.slice(1)
  return address && address !== '/' ? address : landingFor(location.href) || HOME_PAGE_PATH
}

export function writeEntry(how: 'pushState' | 'replaceState', pages: readonly { fullPath: string }[]): void {
  const addresses = pages.map(({ fullPath }) => fullPath)
  const entry: Entry = { pages: addresses }
  history[isAtSpareEntry() ? 'replaceState' : how](entry, '', `#${addresses.at(-1)}`)
}

/** Moves the browser to the entry that belongs to these pages, and writes them into it. */
export async function moveHistoryTo(pages: readonly { fullPath: string }[]): Promise<void> {
  const current = entryPages()
  if (!current) return // the user has typed an address, which is opened next
  await walkHistory(pages.length - current.length - Number(isAtSpareEntry()))
  writeEntry('replaceState', pages)
}

export async function walkHistory(steps: number): Promise<void> {
  if (!steps) return
  if (!('navigation' in window)) return walkBlindly(steps)
  const index = navigation.currentEntry!.index + steps
  const entry = navigation.entries()[Math.max(0, index)] // browsers drop the oldest entries of a long history
  if (entry) await navigation.traverseTo(entry.key).committed?.catch(() => {}) // the user has interrupted it
}

/**
 * For older browsers. There, steps inside an embedded web page count too, and no event tells when such a step is done.
 */
function walkBlindly(steps: number): Promise<void> {
  return new Promise((resolve) => {
    window.addEventListener('popstate', () => resolve(), { once: true })
    setTimeout(resolve, LONGEST_WALK_MS)
    history.go(steps)
  })
}
