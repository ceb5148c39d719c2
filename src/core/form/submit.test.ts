import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { leaveAfter, withSubmit } from './submit'

const pageStack = vi.hoisted(() => vi.fn())
vi.mock('@/platform/pages', () => ({ pageStack }))

const form = { route: 'pages-trade/order/buy' }

beforeEach(() => {
  vi.useFakeTimers()
  pageStack.mockReturnValue([form])
})
afterEach(() => vi.useRealTimers())

it('submits once for two taps, and again after a failure', async () => {
  const busy = ref(false)
  const onBusy = vi.fn()
  const send = vi.fn(async (id: number) => id)
  const submit = withSubmit(busy, send, { onBusy })
  expect(await Promise.all([submit(1), submit(2)])).toEqual([1, undefined])
  expect(send.mock.calls).toEqual([[1]])
  expect(onBusy).toHaveBeenCalledOnce()

  send.mockRejectedValueOnce('refused')
  await expect(submit(3)).rejects.toBe('refused')
  expect(await submit(4)).toBe(4)
})

it('keeps the form locked until its page is gone', async () => {
  const busy = ref(false)
  const move = vi.fn(() => new Promise((resolve) => setTimeout(resolve, 250)))
  const done = withSubmit(busy, () => leaveAfter(700, move))()
  await vi.advanceTimersByTimeAsync(699)
  expect(move).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(250)
  expect([move.mock.calls.length, busy.value]).toEqual([1, true])
  await vi.advanceTimersByTimeAsync(1)
  await done
  expect(busy.value).toBe(false)
})

it('does not leave the page if the user has opened another one first', async () => {
  const move = vi.fn()
  const done = leaveAfter(700, move)
  pageStack.mockReturnValue([form, { ...form }])
  await vi.advanceTimersByTimeAsync(700)
  await done
  expect(move).not.toHaveBeenCalled()
})
