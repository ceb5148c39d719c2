/*
 * Checks on a fake clock both ways in which `untilIdle` ends: after a quiet spell, and at its time
 * limit.
 */
import { expect, it, vi } from 'vitest'
import { trackLoading, untilIdle } from './network-idle'

it('waits for requests that the user waits for, but at most ten seconds', async () => {
  vi.useFakeTimers()
  const settled = vi.fn()
  void trackLoading(new Promise((resolve) => setTimeout(resolve, 2000)))
  void untilIdle().then(settled)
  // The work ends at 2000 ms and 300 quiet ms must follow, so 2200 is too early and 2500 is
  // enough.
  await vi.advanceTimersByTimeAsync(2200)
  expect(settled).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(300)
  expect(settled).toHaveBeenCalledOnce()

  // This work never ends, so only the limit of ten seconds can end the wait. It also stays counted
  // as running for any test added below.
  void trackLoading(new Promise(() => {}))
  void untilIdle().then(settled)
  await vi.advanceTimersByTimeAsync(9000)
  expect(settled).toHaveBeenCalledOnce()
  await vi.advanceTimersByTimeAsync(1100)
  expect(settled).toHaveBeenCalledTimes(2)
  vi.useRealTimers()
})
