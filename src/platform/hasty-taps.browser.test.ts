/*
 * Checks which taps get past the filter while content is being refreshed and shortly afterwards.
 * The tests send clicks to the body and see whether a listener on the document receives them. They
 * run on the real clock and share the module's state.
 */
import { beforeAll, expect, it, vi } from 'vitest'
import { wait } from '../../tests/screen'
import { forgetLastTap, skipTapsDuring, watchTaps } from './hasty-taps'

const tapped = vi.fn()
beforeAll(() => {
  watchTaps()
  document.addEventListener('click', tapped)
})

/** Taps, and returns whether the page has received the tap. */
function tap(clientX: number, clientY: number): boolean {
  tapped.mockClear()
  // With `detail` 0, the click would count as coming from the keyboard and always pass.
  document.body.dispatchEvent(new MouseEvent('click', { clientX, clientY, detail: 1, bubbles: true }))
  return tapped.mock.calls.length > 0
}

it.each<{ what: string; happen?: () => unknown; isReceived: boolean }>([
  { what: 'at once', isReceived: false },
  { what: 'after a tap elsewhere', happen: () => tap(200, 500), isReceived: true },
  {
    what: 'after scrolling',
    happen: () => document.body.dispatchEvent(new PointerEvent('pointercancel', { bubbles: true })),
    isReceived: true,
  },
  { what: 'after a change of pages', happen: forgetLastTap, isReceived: true },
  { what: 'after a long wait', happen: () => wait(2100), isReceived: true },
])('during a refresh, lets a tap in the same place through $what: $isReceived', async ({ happen, isReceived }) => {
  tap(28, 22)
  await wait(350) // longer than `HASTY_MS`, so that only the refresh can block the next tap
  let arrive = () => {}
  const refreshing = skipTapsDuring(new Promise<void>((resolve) => (arrive = resolve)))
  await happen?.()
  expect(tap(28, 22)).toBe(isReceived)
  arrive()
  await refreshing
})

it('lets taps through again a moment after the refresh', async () => {
  tap(28, 22)
  // The refresh outlasts `HASTY_MS`, so only the `SEEING_MS` that follow it can block this tap.
  await skipTapsDuring(wait(350))
  expect(tap(28, 22)).toBe(false)
  await wait(750)
  expect(tap(28, 22)).toBe(true)
})
