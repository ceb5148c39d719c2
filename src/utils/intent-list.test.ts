/*
 * Runs the intent list and its buttons against the demo back end, so the tests can compare what
 * the user sees with what is stored there. `once` changes how the next request to a path is
 * answered: offline, late or lost.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { modal, toast } from '@/core/ui/feedback'
import { intents } from '../../demo-backend/trade/cart'
import { connectDemo, lostAnswer, lateAnswer, offline } from '../../tests/demo'
import { addToIntentList, forgetRecentIntentAdd, markIntents, useIntent } from './intent-list'

vi.mock('@/core/ui/feedback', () => ({
  toast: vi.fn(),
  toastOk: vi.fn(),
  modal: vi.fn(async () => ({ confirm: false })),
}))
// Clears the recorded calls but keeps the implementations, so `modal` still declines.
beforeEach(() => void vi.clearAllMocks())

const CABBAGE = { id: 2001 }
const toasts = () => vi.mocked(toast).mock.calls

it('adds a product once, however often it is tapped', async () => {
  // Fakes the date alone. The 5-second window can then be stepped through while real timers go on
  // working.
  vi.useFakeTimers({ toFake: ['Date'] })
  const { market, once } = connectDemo('02')
  const late = lateAnswer()
  once('app/trade/cart/add', late.answer)
  const first = addToIntentList(CABBAGE)
  // `productId` wins over `id`, and the text "2001" is the same key as the number 2001. The first
  // add is still under way, so this tap ends without a message.
  expect(await addToIntentList({ id: 7, productId: '2001' })).toBe(false)
  expect(toasts()).toEqual([])
  late.arrive()
  expect(await first).toBe(true)
  expect(toasts()).toEqual([['已加入我的意向', 1500]])

  // Waits for the next add that is really sent. The tap after 4999 ms is answered from memory and
  // leaves it unused; at 5000 ms the request goes out and fails.
  once('app/trade/cart/add', offline)
  vi.advanceTimersByTime(4999)
  expect(await addToIntentList(CABBAGE)).toBe(true)
  expect(toasts().at(-1)).toEqual(['已在「我的意向」里了', 1500])
  vi.advanceTimersByTime(1)
  expect(await addToIntentList(CABBAGE)).toBe(false)
  expect(toasts().at(-1)).toEqual(['加入失败，请重试', 2000])

  expect(await addToIntentList(CABBAGE)).toBe(true)
  // Forgets the time of the last add. The failure of the next tap shows that it sent a request
  // instead of repeating 已在「我的意向」里了.
  forgetRecentIntentAdd('2001')
  once('app/trade/cart/add', offline)
  expect(await addToIntentList(CABBAGE)).toBe(false)
  // Several successful adds have left one entry.
  expect(intents(market)).toMatchObject([{ userId: 102, productId: 2001 }])
  vi.useRealTimers()
})

it('shows why the back end refuses', async () => {
  connectDemo('02')
  expect(await addToIntentList({ id: 99 })).toBe(false)
  // The reason comes from the back end and replaces the general 加入失败，请重试.
  expect(toasts()).toEqual([['这批货已下架', 2000]])
})

it('asks a guest to sign in', async () => {
  const { market } = connectDemo()
  expect(await addToIntentList({ id: 2002 })).toBe(false)
  expect(modal).toHaveBeenCalledWith(expect.objectContaining({ content: '登录后即可加入「我的意向」' }))
  // A call without a product gives false too, and nothing has reached the list.
  expect([await addToIntentList(), intents(market)]).toEqual([false, []])
})

it('says on every button whether a product is on the list', async () => {
  const { market, once } = connectDemo('02')
  // One id is a number, the other text. Both buttons read the same entry, so a tap on one changes
  // the other.
  const [onCard, onDetail] = [useIntent(() => ({ id: 2008 })), useIntent(() => ({ id: '2008' }))]
  await onCard.toggle()
  await nextTick()
  expect([onCard.on, onDetail.on]).toEqual([true, true])

  // After an add, the id of the entry isn't known yet, so removing takes two requests: one to look
  // it up and one to remove it. Each fails in turn, and the button has to stay on.
  for (const path of ['app/trade/cart/mine/ids', 'app/trade/cart/remove']) {
    once(path, offline)
    await onDetail.toggle()
    expect(onDetail.on).toBe(true)
  }
  await onDetail.toggle()
  await nextTick()
  expect([onCard.on, onDetail.on, intents(market)]).toEqual([false, false, []])
})

it('adds a removed product again, though the first answer was lost', async () => {
  const { market, once } = connectDemo('02')
  const button = useIntent(() => ({ id: 2010 }))
  // The back end adds the product, but the app doesn't hear of it and keeps the errand for another
  // try.
  once('app/trade/cart/add', lostAnswer)
  await button.toggle()
  // Brings the button in line with the back end, so the next tap removes the product.
  await markIntents([{ id: 2010 }])
  await nextTick()
  await button.toggle()
  await nextTick()
  expect([button.on, intents(market)]).toEqual([false, []])
  // Removing has dropped the kept errand. This add therefore gets a new one and isn't taken for a
  // repeat of the first.
  await button.toggle()
  expect(intents(market)).toMatchObject([{ productId: 2010 }])
})

it('ignores marks that were requested before the user changed them', async () => {
  const { once } = connectDemo('02')
  const button = useIntent(() => ({ id: 2009 }))
  const late = lateAnswer()
  // Fetches the answer at once but holds it back, so it describes the list as it was before the
  // tap.
  once('app/trade/cart/mine/ids', async (send) => {
    const answer = await send()
    await late.answer(async () => answer)
    return answer
  })
  const marking = markIntents([{ id: 2009 }])
  await button.toggle()
  // The outdated answer arrives after the add. `markIntents` sees that the list has changed
  // meanwhile and asks again; otherwise the old answer would switch the button off.
  late.arrive()
  await marking
  await nextTick()
  expect(button.on).toBe(true)
})
