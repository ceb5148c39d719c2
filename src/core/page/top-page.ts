import { pageStack } from '@/platform/pages'

/**
 * For a move that follows a request or a pause. Call it before: the result tells whether the page that asked for the
 * move is still on top, and `const isHere = whileOnTop()` then reads `if (isHere()) void openPage(…)`.
 */
export function whileOnTop(): () => boolean {
  const page = pageStack().at(-1)
  return () => pageStack().at(-1) === page
}
