import { pageStack } from '@/platform/pages'
import type { PageUrl } from '@/routes'

/** The full address of the page on top, or '' without one. */
export function currentPagePath(): PageUrl | '' {
  return pageStack().at(-1)?.fullPath ?? ''
}

/**
 * For opening or closing a page after a request or a pause, when the user may have gone elsewhere. Call this before the
 * request: `const isHere = markTopPage()`. The returned function tells whether the same page is still on top:
 * `if (isHere()) void openPage(…)`.
 */
export function markTopPage(): () => boolean {
  const page = pageStack().at(-1)
  return () => pageStack().at(-1) === page
}
