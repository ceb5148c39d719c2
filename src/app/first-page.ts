const FADE_MS = 220
const LONGEST_SPLASH_MS = 4000
const STILL_MS = 800
const LONGEST_DRAWING_MS = 5000

/**
 * Takes the static shell of index.html away when the first page shows something, or after four seconds. Settles when
 * that page has stopped changing: what it asked for is there, and the network is free for the rest.
 */
export async function watchFirstPage(): Promise<void> {
  const root = document.getElementById('app')!
  const hasText = () => Boolean(root.textContent?.trim())
  await untilChanged(root, LONGEST_SPLASH_MS, (end) => hasText() && end())
  hideBootSplash()

  let pause: ReturnType<typeof setTimeout> | undefined
  await untilChanged(root, LONGEST_DRAWING_MS, (end) => {
    clearTimeout(pause)
    pause = setTimeout(end, STILL_MS)
  })
}

function hideBootSplash(): void {
  const splash = document.getElementById('boot-splash')
  splash?.classList.add('is-hide')
  setTimeout(() => splash?.remove(), FADE_MS)
}

/** Calls `check` now and at every change of the element, until it ends the wait or the time is up. */
function untilChanged(element: HTMLElement, longest: number, check: (end: () => void) => void): Promise<void> {
  return new Promise((resolve) => {
    const observer = new MutationObserver(() => check(end))
    const timer = setTimeout(end, longest)
    observer.observe(element, { childList: true, subtree: true, characterData: true })
    check(end)

    function end() {
      observer.disconnect()
      clearTimeout(timer)
      resolve()
    }
  })
}
