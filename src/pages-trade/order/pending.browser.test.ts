/*
 * Drives the page of a pending order in a browser against a demo back end. The tests sign in as
 * the seller or the buyer, and change the demo's orders directly, as if the other side had acted
 * meanwhile. They then check that the page notices the change on a tap, on a pull down or on the
 * way back, and that it goes on to the detail page once the order is no longer pending.
 */
import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { back, push, relaunch } from '@/platform/pages'
import { emitPageEvent } from '@/platform/pages/frame'
import { frames } from '@/platform/pages/transition'
import { startApp } from '../../../tests/app'
import { connectDemo } from '../../../tests/demo'
import { button, expectHeading, expectText, tap } from '../../../tests/screen'
import PendingPage from './pending.page.vue'

const PAGE = '/pages-trade/order/pending'

const { user, signIn } = startApp({ 'pages-trade/order/pending': PendingPage })

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  user.clear()
  demo = connectDemo()
  await relaunch('/pages/index/index')
})

/**
 * Reads `demo` at each call, because beforeEach connects a new one. The order is the demo's own
 * object, so writing to it changes what the page gets next.
 */
const orderOf = (id: number) => demo.market.orders.find((order) => order.id === id)!

it('uses the time of payment that the seller has chosen, and confirms only what the seller has seen', async () => {
  signIn(demo, '01')
  await relaunch(`${PAGE}?id=4001&view=sell`)
  // `other` is the option that the order does not have yet: with payTiming 3 the seller taps
  // 卖方确认后付款, and 2 must be stored at the end.
  const [chosen, other] = orderOf(4001).payTiming === 3 ? [2, '卖方确认后付款'] : [3, '货到付款']
  await tap(other)
  await expectText(/确认后以你选的为准/)
  // These changes happen behind the open page. The first confirmation must list them and leave the
  // status at 1.
  orderOf(4001).items[0]!.quantity = 5000
  orderOf(4001).invoiceIncluded = 1

  await tap('确认成交')
  await tap('确定')
  await expectText(/数量：6000斤 → 5000斤/)
  await expectText(/是否含票：不含票 → 含票/)
  expect(orderOf(4001).status).toBe(1)
  await tap('知道了')

  // The second attempt goes through, and the seller's choice has survived the notice.
  await tap('确认成交')
  await expectText(new RegExp(`付款方式按你选择的「${other}」执行`))
  await tap('确定')
  await expectHeading('pages-trade/order/detail')
  expect(orderOf(4001)).toMatchObject({ status: 2, payTiming: chosen })
})

it("follows the buyer's time of payment again once the seller has undone a choice", async () => {
  orderOf(4001).payTiming = 2
  signIn(demo, '01')
  await relaunch(`${PAGE}?id=4001&view=sell`)
  await tap('货到付款')
  await tap('卖方确认后付款')
  // Tapping the buyer's own option again counts as no choice, so the 3 that comes with the refresh
  // must be adopted.
  orderOf(4001).payTiming = 3
  // The event is not awaited. The expectation below retries until the page has caught up.
  void emitPageEvent(frames.at(-1)!, 'pullDown')
  await expect.element(button('货到付款')).toHaveAttribute('aria-pressed', 'true')
  await expectText(/确认前可改/)
})

it('opens the order if it turns out to be confirmed when the page is pulled down', async () => {
  signIn(demo, '02')
  await relaunch(`${PAGE}?id=4001&view=buy`)
  await expectText(/等待商户确认/)
  orderOf(4001).status = 2
  void emitPageEvent(frames.at(-1)!, 'pullDown')
  await expectHeading('pages-trade/order/detail')
})

it('opens the order when the user comes back after it was confirmed elsewhere', async () => {
  signIn(demo, '02')
  await relaunch(`${PAGE}?id=4003&view=buy`)
  await expect.element(button('确认成交')).toBeVisible()
  await push('/pages-trade/order/list')
  // The order changes while the list covers this page, so the page has to look again when it is
  // shown.
  orderOf(4003).status = 2
  await back()
  await expectHeading('pages-trade/order/detail')
})

it('sends the seller to the page on which a missing price is named', async () => {
  orderOf(4001).items[0]!.unitPrice = 0
  orderOf(4001).goodsAmount = 0
  signIn(demo, '01')
  await relaunch(`${PAGE}?id=4001&view=sell`)
  await expectHeading('pages-trade/order/detail')
})

it('cancels no order that was just confirmed, and opens it once the sheet is closed', async () => {
  signIn(demo, '02')
  await relaunch(`${PAGE}?id=4001&view=buy`)
  await tap('取消报价')
  const reason = page.getByRole('textbox')
  await reason.fill('食堂停餐')
  // The order is confirmed while the sheet is open, so the cancellation must stop and leave status
  // 2.
  orderOf(4001).status = 2
  await tap('确定')
  await expectText('状态：待卖方确认 → 待支付')
  expect(orderOf(4001).status).toBe(2)

  // The typed reason outlives the notice, and the page moves on only after the sheet is closed.
  await tap('知道了')
  await expect.element(reason).toHaveValue('食堂停餐')
  await tap('取消')
  await expectHeading('pages-trade/order/detail')
})

it('tells a buyer who cancels that the seller has rejected the order already', async () => {
  signIn(demo, '02')
  await relaunch(`${PAGE}?id=4001&view=buy`)
  await tap('取消报价')
  await page.getByRole('textbox').fill('食堂停餐')
  Object.assign(orderOf(4001), { status: 6, cancelRemark: '没货了' })
  await tap('确定')
  await expectText('状态：待卖方确认 → 已拒绝')
})
