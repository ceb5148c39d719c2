/*
 * Checks at which distances from its end an auction counts as about to end, with a fixed `now` in
 * place of the server clock.
 */
import { expect, it } from 'vitest'
import { isAboutToEnd } from './use-fresh-bids'

it.each([
  { left: 121, isLast: false },
  { left: 120, isLast: true },
  { left: 0, isLast: false, note: 'because its time is over' },
  { left: 300, delayThresholdSec: 300, isLast: true, note: 'because a bid would extend it' },
  { left: 60, delayThresholdSec: 30, isLast: true },
  { left: 60, statusKey: 'confirm', isLast: false },
])('$left s before the end, an auction is about to end: $isLast $note', ({ left, isLast, note: _, ...auction }) => {
  const end = new Date(2026, 11, 31, 4, 30).getTime()
  const running = { statusKey: 'running', validUntil: '2026-12-31 04:30:00' }
  // `left: 300` passes exactly at the limit: max(120, 300) seconds.
  expect(isAboutToEnd({ ...running, ...auction }, end - left * 1000)).toBe(isLast)
})
