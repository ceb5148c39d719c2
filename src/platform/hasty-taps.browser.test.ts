import { beforeAll, expect, it, vi } from 'vitest'
import { forgetLastTap, skipTapsDuring, watchTaps } from './hasty-taps'

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

const tapped = vi.fn()
beforeAll(() => {
  watchTaps()
  document.addEventListener('click', tapped)
})

/** Taps, and returns whether the page has received the tap. */
function tap(clientX: number, clientY: number): boolean {
  tapped.mockClear()
  document.body.dispatchEvent(new MouseEvent('click', { clientX, clientY, detail: 1, bubbles: true }))
  return tapped.mock.calls.length > 0
}

it.each<{ what: string; happen?: () => unknown; meets: boolean }>([
  { what: 'at once', meets: false },
  { what: 'after a tap elsewhere', happen: () => tap(200, 500), meets: true },
  {
    what: 'after scrolling',
    happen: () => document.body.dispatchEvent(new PointerEvent('pointercancel', { bubbles: true })),
    meets: true,
  },
  { what: 'on another page, at its way back', happen: forgetLastTap, meets: true },
  { what: 'when nothing has come for long', happen: () => wait(2100), meets: true },
])('while a step is renewed, a tap in the same place $what meets something: $meets', async ({ happen, meets }) => {
  tap(28, 22)
  await wait(350) // longer than a second tap of the same finger takes
  let arrive = () => {}
  const renewed = skipTapsDuring(new Promise<void>((resolve) => (arrive = resolve)))
  await happen?.()
  expect(tap(28, 22)).toBe(meets)
  arrive()
  await renewed
})

it('a moment after the renewal has come, all is free', async () => {
  tap(28, 22)
  await skipTapsDuring(wait(350))
  expect(tap(28, 22)).toBe(false)
  await wait(750)
  expect(tap(28, 22)).toBe(true)
})
