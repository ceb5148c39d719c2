/*
 * Runs the second look against a real record whose fetches are faked, with a fake dialog host and
 * toast to see what the user is told. `look` loads the old price first, then starts the check,
 * which meets whatever default answer the test has given `fetchDeal`. The outcome is true to go
 * on, false after a change that was shown, or null without a deal to compare.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { setStored } from '@/platform/storage'
import { useRecord } from './record'
import { secondLookAt } from './second-look'
import { CANCELLED, registerDialogHost } from './ui'

interface Deal {
  price: string
  remark?: string
}

vi.spyOn(console, 'warn').mockReturnValue()
const toast = vi.hoisted(() => vi.fn())
vi.mock('@/platform/messages', () => ({ toast }))
const open = vi.fn(async () => CANCELLED)
beforeEach(() => {
  open.mockClear()
  toast.mockClear()
  setStored('token', 'here')
  registerDialogHost({ open })
})

const fetchDeal = vi.fn<() => Promise<Deal | null>>()
const look = async () => {
  const record = effectScope().run(() => useRecord(fetchDeal))!
  // Used up by the first load; later loads get the default set by the test.
  fetchDeal.mockResolvedValueOnce({ price: '￥0.56/斤' })
  await record.load()
  // The promise is wrapped in an object, since `await look()` would otherwise wait for the answer
  // itself.
  return { record, answer: secondLookAt(record, ({ price }) => ({ 单价: price }))() }
}

// A new remark does not count, because the facts name only the price.
it.each([
  { now: { price: '￥0.56/斤', remark: '去外帮' }, goesOn: true },
  { now: { price: '￥0.55/斤' }, goesOn: false, told: '单价：￥0.56/斤 → ￥0.55/斤' },
  { now: null, goesOn: null },
])('answers $goesOn when the record is now $now', async ({ now, goesOn, told }) => {
  fetchDeal.mockReset().mockResolvedValue(now)
  const { record, answer } = await look()
  expect(await answer).toBe(goesOn)
  expect(record.value).toEqual(now)
  expect(open.mock.calls.length).toBe(told ? 1 : 0)
  if (told) expect(open).toHaveBeenCalledWith(expect.objectContaining({ content: told }))
})

it.each([
  { error: { errMsg: 'request:fail' }, says: '网络异常，没能核对最新内容，请重试' },
  { error: { code: 500, msg: '订单已取消' }, says: '订单已取消' },
])('does not go on without an answer, and tells why: $says', async ({ error, says }) => {
  fetchDeal.mockReset().mockRejectedValue(error)
  const { answer } = await look()
  expect(await answer).toBeNull()
  expect(toast).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ title: says }))
})

it('waits for the newest answer when another load overtakes it', async () => {
  fetchDeal.mockReset().mockResolvedValue({ price: '￥0.55/斤' })
  const { record, answer } = await look()
  // Starts another load while the check is still waiting for its own.
  void record.load()
  expect(await answer).toBe(false)
  expect(open).toHaveBeenCalledOnce()
})
