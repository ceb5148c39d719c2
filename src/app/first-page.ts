import { untilIdle } from '@/platform/network-idle'

const FADE_MS = 220
const LONGEST_SPLASH_MS = 4000

/**
 * Removes the splash screen of index.html when the first page shows some text, or after four seconds. Resolves when
 * that page has loaded its data, or has taken too long: see `untilIdle`.
 */
export async function watchFirstPage(): Promise<void> {
  await untilText(document.getElementById('app')!)
  const splash = document.getElementById('boot-splash')
  splash?.classList.add('is-hide')
  setTimeout(() => splash?.remove(), FADE_MS)
  await untilIdle()
}

function untilText(element: HTMLElement): Promise<void> {
  return new Promise((resolve) => {
    const observer = new MutationObserver(look)
    const timer = setTimeout(end, LONGEST_SPLASH_MS)
    observer.observe(element, { childList: true, subtree: true, characterData: true })
    look()

    function look() {
      if (element.textContent?.trim()) end()
    }
    function end() {
      observer.disconnect()
      clearTimeout(timer)
      resolve()
    }
  })
}
