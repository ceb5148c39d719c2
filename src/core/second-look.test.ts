import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { useRecord } from './record'
import { secondLookAt } from './second-look'
import { CANCELLED, registerDialogHost } from './ui'

interface Deal {
  price: string
  remark?: string
}

vi.spyOn(console, 'warn').mockReturnValue()
const open = vi.fn(async () => CANCELLED)
beforeEach(() => {
  open.mockClear()
  registerDialogHost({ open })
})

const fetchDeal = vi.fn<() => Promise<Deal | null>>()
const look = async () => {
  const record = effectScope().run(() => useRecord(fetchDeal))!
  fetchDeal.mockResolvedValueOnce({ price: '￥0.56/斤' })
  await record.load()
  return { record, answer: secondLookAt(record, ({ price }) => ({ 单价: price }))() }
}

it.each([
  { now: { price: '￥0.56/斤', remark: '去外帮' }, goesOn: true },
  { now: { price: '￥0.55/斤' }, goesOn: false, told: '单价：￥0.56/斤 → ￥0.55/斤' },
  { now: null, goesOn: false },
])('answers $goesOn when the record is now $now', async ({ now, goesOn, told }) => {
  fetchDeal.mockReset().mockResolvedValue(now)
  const { record, answer } = await look()
  expect(await answer).toBe(goesOn)
  expect(record.value).toEqual(now)
  expect(open.mock.calls.length).toBe(told ? 1 : 0)
  if (told) expect(open).toHaveBeenCalledWith(expect.objectContaining({ content: told }))
})

it('does not go on when the record cannot be read', async () => {
  fetchDeal.mockReset().mockRejectedValue({ errMsg: 'request:fail' })
  const { answer } = await look()
  expect(await answer).toBe(false)
})

it('waits for the newest answer when another load overtakes it', async () => {
  fetchDeal.mockReset().mockResolvedValue({ price: '￥0.55/斤' })
  const { record, answer } = await look()
  void record.load()
  expect(await answer).toBe(false)
  expect(open).toHaveBeenCalledOnce()
})
