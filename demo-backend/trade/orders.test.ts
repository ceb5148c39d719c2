/*
 * Runs the client's order functions against the demo backend and checks what both sides of a trade
 * see. `connectDemo` signs an account in and gives access to the market, and `signIn` switches to
 * another account on the same market, so one test can play buyer and seller in turn. Steps within
 * a test build on each other and cannot be reordered. Some tests edit the market directly to set
 * up a case that the sample data lacks. The last table calls `allowedActions` without any request.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { fetchAfterSale, submitAfterSale } from '@/api/after-sales'
import { fetchOrderContract, signOrderContract } from '@/api/contracts'
import { fetchMessagePage } from '@/api/messages'
import * as orders from '@/api/orders'
import { isChargePaid, startPayment } from '@/api/payments'
import { fetchMyShopReviews } from '@/api/shop-reviews'
import { fetchSignatureList } from '@/api/signing'
import type { Id } from '@/core/format/id'
import { createErrand } from '@/core/request/errand'
import { connectDemo } from '../../tests/demo'
import { allowedActions } from './orders'

// Vitest hoists this above the imports, so modules that load the message code while being imported
// get the mock as well.
vi.mock('@/platform/messages')

/**
 * At 0.56 per 斤 this comes to 1000 × 0.56 + 30 = 590. The `requestId` is fixed, so placing it
 * twice on one market counts as one order.
 */
const CABBAGE: orders.NewOrder = {
  productId: 2001,
  unitId: 1,
  quantity: 1000,
  feeList: [{ feeItemId: 'LOADING', feeName: '装卸费', amount: 30 }],
  payTiming: 2,
  invoiceIncluded: 0,
  deliveryAddr: '禾汀分拣中心',
  requestId: 'order-1',
}

/**
 * Reads a single page of 50 rows, so a tab with more orders would come back cut off.
 */
const listed = async (view: orders.OrderView, tab: string) =>
  (await orders.fetchOrderPage({ view, tab, page: 1, pageSize: 50 })).rows
const latestNews = async () => (await fetchMessagePage({ page: 1, pageSize: 1 })).rows[0]?.title

/**
 * The personal signature works with an empty `pattern`; the company seals below are used with a
 * gesture. A name that no signature has makes `seal!` throw.
 */
async function sign(id: Id, view: orders.OrderView, pattern = '', name = '我的签名') {
  const seal = (await fetchSignatureList()).find(({ signName }) => signName === name)
  await signOrderContract(id, view, { password: 'fyw123456', pattern, signatureId: seal!.signatureId }, createErrand())
}

it('settles after-sales cases after a minute: a dispute ends, and a refund is booked', async () => {
  // Only `Date` is faked. Real timers keep running, so the awaited requests can still finish.
  vi.useFakeTimers({ toFake: ['Date'] })
  // Registered at once, so the real clock comes back even if an expectation fails.
  onTestFinished(() => void vi.useRealTimers())
  connectDemo('02')
  await submitAfterSale(
    { orderId: 4025, type: '3', amount: null, reason: '少了两筐', requestId: 'case-1' },
    createErrand(),
  )
  const { afterSale, canReceive } = (await orders.fetchOrderDetail(4025, 'buy'))!
  expect(canReceive).toBe(false)
  // Moving the clock fires no timer. The case must therefore be settled when its data is next
  // read, 61 seconds being just past the minute.
  vi.setSystemTime(Date.now() + 61_000)
  expect(await fetchAfterSale(afterSale!.afterSaleId!)).toMatchObject({ statusText: '已完成' })
  expect(await orders.fetchOrderDetail(4025, 'buy')).toMatchObject({ canReceive: true, disputed: 0 })

  await submitAfterSale(
    { orderId: 4011, type: '1', amount: 23, reason: '少了十把', requestId: 'case-2' },
    createErrand(),
  )
  vi.setSystemTime(Date.now() + 61_000)
  // The after-sales case is not fetched this time: reading the order is enough to book the refund,
  // and the seller sees it too.
  expect(await orders.fetchOrderDetail(4011, 'sell')).toMatchObject({ refundStatusText: '已退款', refundAmount: 23 })
})

it('lets the seller name a price if the listing has none', async () => {
  const { signIn } = connectDemo('26')
  await orders.placeOrder({ ...CABBAGE, productId: 2045, unitId: 1, quantity: 20, feeList: [] }, createErrand())
  signIn('03')
  const [{ id }] = (await listed('sell', 'awaitConfirm')) as [orders.Order]
  // Without a price the seller cannot confirm. Naming one passes the decision to the buyer, whose
  // confirmation gives 20 × 4.5 = 90.
  await expect(orders.confirmOrder(id, undefined, createErrand())).rejects.toMatchObject({ msg: '订单状态已变化' })
  await orders.proposeOrderPrice({ orderId: id, unitPrice: 4.5 }, createErrand())
  signIn('26')
  await orders.confirmQuoteOrder(id, createErrand())
  expect(await orders.fetchOrderDetail(id, 'buy')).toMatchObject({ status: 2, amount: 90 })
})

it('takes an order from the purchase to the review, with the same amount on both sides', async () => {
  const { market, signIn } = connectDemo('02')
  await orders.placeOrder(CABBAGE, createErrand())
  await orders.placeOrder(CABBAGE, createErrand()) // sent again after a lost answer
  await orders.placeOrder({ ...CABBAGE, quantity: 2000 }, createErrand()) // ignored: it has the same `requestId`

  signIn('01')
  expect(await latestNews()).toBe('【订单】有新订单待确认')
  const [order, ...others] = await listed('sell', 'awaitConfirm')
  expect(order).toMatchObject({ amount: 590, partyCompany: '石家庄禾汀鲜配供应链有限公司', canConfirm: true })
  // The new order is the first row; a second 590 among the rest would mean that the resent request
  // had created another order.
  expect(others.map(({ amount }) => amount)).not.toContain(590)
  const { id } = order!
  await orders.proposeOrderPrice({ orderId: id, unitPrice: 0.55 }, createErrand())

  signIn('02')
  expect(await latestNews()).toBe('【订单】修改单价')
  // The fee stays while the price changes: 1000 × 0.55 + 30 = 580.
  expect(await orders.fetchOrderDetail(id, 'buy')).toMatchObject({ amount: 580, canConfirmQuote: true })
  await orders.confirmQuoteOrder(id, createErrand())
  await sign(id, 'buy')
  // One signature is not enough for the PDF; it is ready once the seller has signed as well.
  expect(await fetchOrderContract(id, 'buy')).toMatchObject({ canSign: false, mySigned: true, pdfReady: false })

  signIn('01')
  await expect(orders.deliverOrder(id, undefined, createErrand())).rejects.toMatchObject({ msg: /收齐货款/ })
  await expect(sign(id, 'sell', '0,1,2')).rejects.toMatchObject({ msg: '手势不正确' })
  // The gesture is right this time, so the refusal comes from the seal, which belongs to a
  // different company than the seller of this order.
  const other = sign(id, 'sell', '0,1,2,5,8', '保定青垄禾农产品有限公司公章')
  await expect(other).rejects.toMatchObject({ msg: '这是「保定青垄禾农产品有限公司」的公章，请换一枚' })
  await sign(id, 'sell', '0,1,2,5,8', '丰屿湾秦记蔬菜商行公章')
  expect(await fetchOrderContract(id, 'sell')).toMatchObject({ signRequired: 1, pdfReady: true, statusText: '已生效' })

  signIn('02')
  const started = (await startPayment(id, 2, createErrand()))!
  const [chargeNo, jumpUrl] = [String(started.chargeNo), String(started.jumpUrl)]
  // Starting again with another payment method returns the open charge and does not create a
  // second one.
  expect((await startPayment(id, 3, createErrand()))!.chargeNo).toBe(chargeNo)
  // Cancelling leaves the charge unpaid but still usable, since the same URL pays it next.
  await fetch(`${jumpUrl}?cancel=1`, { method: 'POST' })
  expect(await isChargePaid(chargeNo)).toBe(false)
  await fetch(jumpUrl, { method: 'POST' })
  // Confirming twice must book once: `paidAmount` below stays at 580 and does not become 1160.
  await fetch(jumpUrl, { method: 'POST' })
  expect(await isChargePaid(chargeNo)).toBe(true)
  expect(await orders.fetchOrderDetail(id, 'buy')).toMatchObject({ paidAmount: 580, unpaidAmount: 0, canPay: false })

  signIn('01')
  await orders.deliverOrder(id, '物流单号 SF100', createErrand())
  signIn('02')
  expect((await orders.fetchOrderTimeline(id, 'buy'))[0]).toMatchObject({ title: '发货', remark: '物流单号 SF100' })
  await orders.receiveOrder(id, createErrand())
  const review = { orderId: id, rating: 5, content: '菜很新鲜', anonymous: 0 as const, imageIds: [] }
  await orders.submitOrderReview({ ...review, requestId: 'review-1' }, createErrand())
  // The new `requestId` matters: with the old one, this would count as a repeat and be answered
  // without an error.
  await expect(orders.submitOrderReview({ ...review, requestId: 'review-2' }, createErrand())).rejects.toBeTruthy()

  signIn('01')
  expect(await orders.fetchOrderDetail(id, 'sell')).toMatchObject({ partyReview: { content: '菜很新鲜' } })
  const [latest] = (await fetchMyShopReviews({ page: 1, pageSize: 10 })).rows
  expect(latest).toMatchObject({ content: '菜很新鲜', buyerCompany: '禾汀鲜配' })
  // 38,000 less the 1000 of this order, taken once at the confirmation.
  expect(market.listings.find((listing) => listing.id === 2001)?.remainingQuantity).toBe(37_000)
})

it('refuses orders that exceed the stock, and puts the goods of a cancelled order back on sale', async () => {
  const { market, signIn } = connectDemo('02')
  // This is the market's own object, so the expectations below see its stock and status change
  // without looking it up again.
  const listing = market.listings.find(({ id }) => id === 2001)
  const tooMuch = { ...CABBAGE, quantity: 38_001 }
  await expect(orders.placeOrder(tooMuch, createErrand())).rejects.toMatchObject({ msg: /只剩 38000斤/ })
  // Uses the same `requestId` as the refused attempt and still goes through, so a refusal must not
  // use up the id. The quantity is exactly the whole stock.
  await orders.placeOrder({ ...tooMuch, quantity: 38_000 }, createErrand())

  signIn('01')
  const [order] = await listed('sell', 'awaitConfirm')
  await orders.confirmOrder(order!.id, undefined, createErrand())
  expect(listing).toMatchObject({ remainingQuantity: 0, status: 'soldout' })
  signIn('02')
  await orders.cancelOrder(order!.id, '不要了', createErrand())
  expect(listing).toMatchObject({ remainingQuantity: 38_000, status: 'online' })
  await expect(sign(order!.id, 'buy')).rejects.toMatchObject({ msg: '订单已取消，合同不再签署' })
  expect(await fetchOrderContract(order!.id, 'buy')).toMatchObject({ statusText: '已作废' })
})

it('lets the seller confirm an order whose listing was deleted', async () => {
  const { market } = connectDemo('01')
  // Relies on the listing of order 4001 being the first in the market.
  market.listings.splice(0, 1)
  await orders.confirmOrder(4001, undefined, createErrand())
  expect(await orders.fetchOrderDetail(4001, 'sell')).toMatchObject({ status: 2 })
})

it('lets a user take both sides of an order between their own two companies', async () => {
  const { market } = connectDemo('01') // acts for 秦记, the seller
  // Makes the user's other company the buyer, so both sides belong to account 01. The price change
  // below still counts as the seller's, and the same user can then accept it as the buyer.
  market.orders.find(({ id }) => id === 4001)!.buyerTenantCode = '100102'
  await orders.proposeOrderPrice({ orderId: 4001, unitPrice: 0.6 }, createErrand())
  expect(await orders.fetchOrderDetail(4001, 'buy')).toMatchObject({
    priceProposedByText: '卖方',
    canConfirmQuote: true,
  })
  await orders.confirmQuoteOrder(4001, createErrand())
  expect(await startPayment(4001, 1, createErrand())).toMatchObject({ paid: true })
})

it('keeps the unit of an order that the buyer changes, even if the listing has another one by now', async () => {
  const { market } = connectDemo('02')
  const { productId } = market.orders.find(({ id }) => id === 4003)!.items[0]!
  const inKilograms = { unitId: 2, unit: '公斤', baseUnitRatio: 1, packageSpec: undefined }
  Object.assign(
    market.listings.find(({ id }) => id === productId)!,
    inKilograms,
  )
  const terms = { orderId: 4003, unitId: 1, quantity: 22.5, feeList: [], payTiming: 3, invoiceIncluded: 1 }
  await orders.changeOrderTerms(terms, createErrand())
  // 22.5 × 1.1 = 24.75, the price per 斤 from the order and not from the listing, now in 公斤. The
  // buyer proposed these terms, so it is not the buyer who can confirm them.
  expect(await orders.fetchOrderDetail(4003, 'buy')).toMatchObject({ amount: 24.75, canConfirmQuote: false })
  await expect(orders.changeOrderTerms({ ...terms, orderId: 4004 }, createErrand())).rejects.toMatchObject({
    msg: /状态已变化/,
  })
})

it('books a cash payment at once, and only once', async () => {
  connectDemo('01')
  // The awaits run one after the other, so the second call finds the order paid. It still answers
  // `paid: true`, but the amount stays at 4350.
  const paid = [await startPayment(4004, 1, createErrand()), await startPayment(4004, 1, createErrand())]
  expect(paid).toEqual([expect.objectContaining({ paid: true }), expect.objectContaining({ paid: true })])
  expect(await orders.fetchOrderDetail(4004, 'sell')).toMatchObject({ paidAmount: 4350, payStatusText: '已付清' })
})

it.each([
  ['01', 'sell'],
  ['02', 'buy'],
  ['27', 'buy'],
] as const)('gives account %s order counts that equal its lists (%s)', async (account, view) => {
  connectDemo(account)
  const counts = await orders.fetchOrderCounts(view)
  // The server sends sellers no `awaitConfirm` count, only `pending`, so for them this also checks
  // that `fetchOrderCounts` fills it in.
  for (const tab of ['awaitConfirm', 'awaitReview', 'done', 'ended']) {
    expect(counts[tab], tab).toBe((await listed(view, tab)).length)
  }
})

it.each([
  {
    id: 4001,
    buy: ['canCancel', 'canUpdatePrice', 'canAdjustPrice'],
    sell: ['canConfirm', 'canReject', 'canAdjustPrice'],
  },
  { id: 4002, buy: ['canCancel'], sell: ['canConfirm', 'canReject'] },
  { id: 4004, buy: ['canCancel', 'canPay'], sell: ['canCancel', 'canCollect', 'canDeliver'] },
  { id: 4007, buy: ['canCancel'], sell: ['canDeliver', 'canCallTruck'] },
  { id: 4013, buy: ['canPay', 'canReview', 'canAfterSale'], sell: ['canCollect', 'canReview', 'canAfterSale'] },
  { id: 4015, buy: [], sell: [] },
  { id: 4018, buy: ['canBuyerConfirm'], sell: ['canCancel'] },
  { id: 4025, buy: ['canPay', 'canReceive', 'canAfterSale'], sell: ['canCollect', 'canAfterSale'] },
])('allows the buyer of order $id to $buy, and the seller to $sell', ({ id, ...sides }) => {
  const order = connectDemo().market.orders.find((one) => one.id === id)!
  for (const side of ['buy', 'sell'] as const) {
    const offered = Object.entries(allowedActions(order, side)).filter(([, may]) => may)
    // `toEqual` compares the order of the names too, so the table has to list them in the order in
    // which `allowedActions` returns its keys.
    expect(offered.map(([action]) => action)).toEqual(sides[side])
  }
})
