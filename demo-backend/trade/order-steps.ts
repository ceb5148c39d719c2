/*
 * Serves the requests that take an order from purchase to review, and scripts page tests for them.
 * Apart from placing, the routes pass an action name to `orderToChange` for the market, the order
 * and the acting side, then give `applyStep` the timeline entry and the fields to set. Status goes
 * from 2 (confirmed) through 3 (shipped) to 4 (received), or to 5 or 6 when the order is called
 * off. Stock leaves at confirmation through `takeGoods`; rejecting, cancelling and
 * `cancelIfRefunded` share `callOff`, which returns it. Changed lines or fees need `updateTotals`
 * afterwards.
 */
import { Hono } from 'hono'
import type { changeOrderTerms, NewOrder, NewOrderReview, proposeOrderPrice } from '@/api/orders'
import { dayAfter } from '@/core/format/days'
import type { Id } from '@/core/format/id'
import { formatYuan } from '@/core/format/numbers'
import { ORDER_SOURCE } from '@/domain/trade-const'
import { publishTenants } from '../accounts/companies'
import type { Write } from '../app'
import { timeText } from '../dates'
import { ok, refuse } from '../envelope'
import { doOnce } from '../idempotency'
import { isSameId, type Market } from '../market'
import { signedIn, type Demo } from '../session'
import { reopenDemand } from './demand-publishing'
import {
  type Actor,
  type DemoOrder,
  applyStep,
  isPayable,
  feeRecord,
  netPaid,
  makeOrder,
  orderedLine,
  orderToChange,
  updateTotals,
  refund,
  settle,
  orderTimeline,
} from './orders'
import { checkStock, returnGoods, listingOf, takeGoods } from './stock'

export const WRITES: Write[] = [
  {
    url: '/pages-trade/order/detail?id=4001&view=sell',
    as: '01',
    open: '改价',
    fill: { '新单价（元/斤）': '0.55' },
    tap: ['确定'],
    // The order is for 6000 斤: 3360 at 0.56 becomes 3300 at 0.55.
    look: (market) => stepsOf(market, 4001),
    result: [3300, '修改单价', '提交订单'],
  },
  {
    url: '/pages-trade/order/detail?id=4001&view=buy',
    as: '02',
    open: '改信息',
    fill: { 采购数量: '5000' },
    tap: ['确定'],
    look: (market) => stepsOf(market, 4001),
    result: [2800, '修改采购信息', '提交订单'],
  },
  {
    url: '/pages-trade/order/detail?id=4001&view=sell',
    as: '01',
    open: '确认成交',
    tap: ['确定'],
    look: (market) => stepsOf(market, 4001),
    result: [3360, '确认成交', '提交订单'],
  },
  {
    url: '/pages-trade/order/detail?id=4001&view=sell',
    as: '01',
    open: '拒绝',
    secrets: { 拒绝: '今天的货已订完' },
    tap: ['确定'],
    look: (market) => stepsOf(market, 4001),
    result: [3360, '拒绝订单', '提交订单'],
  },
  {
    url: '/pages-trade/order/detail?id=4003&view=buy',
    as: '02',
    tap: ['确认成交', '确定'],
    look: (market) => stepsOf(market, 4003),
    result: [2200, '确认成交', '提交订单'],
  },
  {
    url: '/pages-trade/order/detail?id=4018&view=buy',
    as: '27',
    tap: ['确认本期履约', '确定'],
    look: (market) => stepsOf(market, 4018),
    result: [8640, '确认本期履约', '提交订单'],
  },
  {
    url: '/pages-trade/order/detail?id=4004&view=buy',
    as: '02',
    open: '取消',
    secrets: { 取消订单: '食堂明天停餐' },
    tap: ['确定'],
    look: (market) => stepsOf(market, 4004),
    result: [4350, '取消订单', '确认成交', '提交订单'],
  },
  {
    url: '/pages-trade/order/detail?id=4005&view=sell',
    as: '01',
    open: '发货',
    fill: { 物流单号: '7312 0045' },
    tap: ['确定'],
    look: (market) => stepsOf(market, 4005),
    result: [3300, '发货', '付款', '确认成交', '提交订单'],
  },
  {
    url: '/pages-trade/order/detail?id=4025&view=buy',
    as: '02',
    open: '确认签收',
    tap: ['确定'],
    look: (market) => stepsOf(market, 4025),
    result: [2750, '确认签收', '发货', '确认成交', '提交订单'],
  },
]

/** For the tests in `WRITES`: the amount of an order, and the titles of its steps, the newest first. */
export function stepsOf(market: Market, id: number) {
  // The id has to exist in the sample data; with an unknown one, reading `amount` throws.
  const order = market.orders.find((one) => one.id === id)!
  return [order.amount, ...orderTimeline(market, order).map(({ title }) => title)]
}

export const routes = new Hono<Demo>()

// ---- placing, changing and confirming

routes.post('/app/trade/order/quote', async (c) => {
  const { market } = c.var
  const session = signedIn(c)
  const order = await c.req.json<NewOrder>()
  // A repeat with the same `requestId` creates no second order. The checks run inside, so a repeat
  // is not judged again against a listing that has changed since.
  await doOnce(c, order, () => {
    const { productId, unitId, quantity, buyerTenantCode = session.tenantCode } = order
    const { payTiming, invoiceIncluded, feeList, deliveryAddr, receiveTimeNote, buyerRemark } = order
    const listing = listingOf(market, productId)
    // The client may name another buying company than the one of the session, so the code must be
    // among those the user may purchase for.
    const mayBuy = publishTenants(market, session, 'purchase').some(({ tenantCode }) => tenantCode === buyerTenantCode)
    if (!mayBuy) refuse('当前账号没有可以采购的企业')
    if (listing.status !== 'online') refuse(listing.status === 'soldout' ? '这批货已售罄' : '这批货已下架')
    if (listing.tenantCode === buyerTenantCode) refuse('不能采购自家的商品')
    const deal = {
      sourceType: ORDER_SOURCE.LISTING,
      sourceId: listing.id,
      sellerTenantCode: listing.tenantCode,
      buyerTenantCode,
      lines: [{ productId, unitId, quantity }],
      payTiming,
      invoiceIncluded,
      feeList,
      deliveryAddr,
      receiveTimeNote,
      buyerRemark,
    }
    // The deal carries product, unit and quantity but no price, so the amount is worked out by
    // `makeOrder`. No goods are taken yet; that waits for the confirmation.
    return makeOrder(market, deal, { side: 'buy', person: session.person }).id
  })
  return ok(c, null)
})

routes.post('/app/trade/order/price', async (c) => {
  const { orderId, unitPrice, reason } = await c.req.json<Parameters<typeof proposeOrderPrice>[0]>()
  const { market, order, by } = orderToChange(c, orderId, 'canAdjustPrice')
  // Written as a negated comparison so that a missing price is refused too: `undefined > 0` is
  // false, while `undefined <= 0` would be false as well and let it pass.
  if (!(unitPrice > 0)) refuse('请填写大于 0 的单价')
  const [line] = order.items
  // Built before the line is changed, because it quotes the old price next to the new one. Without
  // a reason, the filter drops the empty part and no comma is left at the end.
  const remark = [`${formatYuan(line!.unitPrice)} → ${formatYuan(unitPrice)}/${line!.unit}`, reason]
    .filter(Boolean)
    .join('，')
  // The proposer is stored as 2 for the seller and 1 for the buyer. The other side then has to
  // agree: after a seller's change, the buyer gets `canConfirmQuote`.
  applyStep(market, order, by, { title: '修改单价', remark }, proposal(order, by.side === 'sell' ? 2 : 1))
  line!.unitPrice = unitPrice
  updateTotals(order)
  return ok(c, null)
})

routes.post('/app/trade/order/purchase', async (c) => {
  const change = await c.req.json<Parameters<typeof changeOrderTerms>[0]>()
  const { market, order, by } = orderToChange(c, change.orderId, 'canUpdatePrice')
  const line = order.items[0]!
  const { productId } = line
  // The buyer can keep the unit of the order, even if the listing is no longer sold in it.
  const isSameUnit = isSameId(line.unitId, change.unitId)
  // With the same unit, the copied line keeps its agreed price and ratio, and just the quantity
  // changes. With another unit, `orderedLine` builds the line anew.
  const changed = isSameUnit ? { ...line, quantity: change.quantity } : orderedLine(market, { ...change, productId })
  // Stock is compared in base units, hence the ratio. The check comes before `applyStep`, so a
  // refused change leaves the order as it was.
  checkStock(market, productId, changed.quantity * changed.unitRatio)
  const { payTiming, invoiceIncluded, deliveryAddr = '', buyerRemark, feeList = [] } = change
  applyStep(
    market,
    order,
    by,
    { title: '修改采购信息', remark: `${changed.quantity}${changed.unit}` },
    {
      priceProposedBy: 1, // the seller has to agree to the new terms
      payTiming,
      invoiceIncluded,
      deliveryAddr,
      buyerRemark,
      items: [changed],
      feeList: feeList.map((fee) => feeRecord(market, fee)),
    },
  )
  // Has to follow `applyStep`, which puts the new line and fees into the order; run earlier, it
  // would add up the old ones.
  updateTotals(order)
  return ok(c, null)
})

/**
 * Counts price changes: an order without a `priceRevision` starts from 0 and gets 1.
 */
function proposal({ priceRevision = 0 }: DemoOrder, priceProposedBy: number) {
  return { priceProposedBy, priceRevision: priceRevision + 1, priceChangedTime: timeText() }
}

routes.post('/app/trade/order/confirm', async (c) => {
  const body = await c.req.json<{ id: Id; deductStock?: false; payTiming?: number }>()
  const { id, deductStock = true, payTiming } = body
  const { market, order, by } = orderToChange(c, id, 'canConfirm')
  // Goods leave the stock here and not when the order is placed. A client can send `deductStock:
  // false` to confirm without touching the stock; leaving it out means true.
  if (deductStock) takeGoods(market, order)
  applyStep(market, order, by, { moment: 'confirmTime' }, { status: 2, payTiming: payTiming ?? order.payTiming })
  return ok(c, null)
})

routes.post('/app/trade/order/quote/confirm', async (c) => {
  const { market, order, by } = orderToChange(c, (await c.req.json<{ id: Id }>()).id, 'canConfirmQuote')
  if (order.sourceType === ORDER_SOURCE.STALL) {
    // The buyer already has the goods. With a `payMode`, the seller already has the money.
    applyStep(market, order, by, { moment: 'confirmTime' }, { status: 4, receiptTime: timeText() })
    // Stall orders go straight to status 4 and return before `takeGoods`, so confirming one leaves
    // the stock alone.
    if (order.payMode) settle(market, order, by, order.payMode)
    return ok(c, null)
  }
  takeGoods(market, order)
  applyStep(market, order, by, { moment: 'confirmTime' }, { status: 2 })
  return ok(c, null)
})

routes.post('/app/trade/order/buyerConfirm', async (c) => {
  const { market, order, by } = orderToChange(c, (await c.req.json<{ id: Id }>()).id, 'canBuyerConfirm')
  // Unlike the other two confirmations, this one does not call `takeGoods`. It passes its own
  // title, which the timeline shows in place of 确认成交.
  applyStep(market, order, by, { moment: 'confirmTime', title: '确认本期履约' }, { status: 2 })
  return ok(c, null)
})

// ---- rejecting and cancelling

const ENDS = [
  { path: 'reject', action: 'canReject', title: '拒绝订单', status: 6 },
  { path: 'quote/reject', action: 'canRejectQuote', title: '拒绝报价', status: 5 },
  { path: 'cancel', action: 'canCancel', title: '取消订单', status: 5 },
] as const

for (const { path, action, title, status } of ENDS) {
  routes.post(`/app/trade/order/${path}`, async (c) => {
    const { id, remark } = await c.req.json<{ id: Id; remark: string }>()
    const { market, order, by } = orderToChange(c, id, action)
    // A reason of spaces counts as empty. `orderToChange` has run by now, so an action that is no
    // longer allowed is reported before a missing reason.
    if (!remark?.trim()) refuse('请填写原因')
    callOff(market, order, by, { title, remark, status })
    return ok(c, null)
  })
}

/** Ends an order before delivery: puts the goods back on sale, and refunds what the buyer has paid. */
function callOff(
  market: Market,
  order: DemoOrder,
  by: Actor,
  end: { title: string; remark: string; status: number },
): void {
  const { title, remark, status } = end
  // Skipped when nothing is left to pay back: for an unpaid order, or one that `cancelIfRefunded`
  // hands over after a full refund.
  if (netPaid(order) > 0) refund(market, order, by, '退还已付货款', netPaid(order))
  // Rejecting a pending order also comes through here, before any `takeGoods` has run for it.
  returnGoods(market, order)
  applyStep(market, order, by, { moment: 'cancelTime', title, remark }, { status, cancelRemark: remark })
  if (order.sourceType === ORDER_SOURCE.QUOTE) reopenDemand(market, order)
}

/**
 * Cancels an order if all its money was refunded and the seller has the goods. Call this after a refund, and after a
 * truck has brought the goods back.
 */
export function cancelIfRefunded(market: Market, order: DemoOrder, by: Actor): void {
  // Status 2 limits this to confirmed orders that have not shipped. The `refundAmount` test keeps
  // unpaid orders alive, since their net payment is 0 too. A partial refund leaves money paid and
  // cancels nothing. A second call does nothing, because the status is 5 by then.
  if (order.status !== 2 || !order.refundAmount || netPaid(order) > 0) return
  callOff(market, order, by, { title: '取消订单', remark: '货款已全部退还', status: 5 })
}

// ---- delivery and review

routes.post('/app/trade/order/deliver', async (c) => {
  const { id, remark } = await c.req.json<{ id: Id; remark?: string }>()
  const { market, order, by } = orderToChange(c, id, 'canDeliver')
  // `canDeliver` can be true while money is still due, as for order 4004, where the seller may
  // both collect and deliver. So the payment needs this check of its own.
  if (isPayable(order)) refuse('本单需收齐货款后才能发货')
  applyStep(market, order, by, { moment: 'deliveryTime', remark }, { status: 3 })
  return ok(c, null)
})

routes.post('/app/trade/order/receive', async (c) => {
  const { market, order, by } = orderToChange(c, (await c.req.json<{ id: Id }>()).id, 'canReceive')
  const { isCredit, creditDays, creditDueDate } = order
  // Credit days run from the day of receipt, so the due date is fixed here. Without credit, or
  // with no days given, the order keeps the date it has.
  const due = isCredit && creditDays ? dayAfter(creditDays) : creditDueDate
  applyStep(market, order, by, { moment: 'receiptTime' }, { status: 4, creditDueDate: due })
  return ok(c, null)
})

routes.post('/app/trade/order/review', async (c) => {
  const review = await c.req.json<NewOrderReview>()
  await doOnce(c, review, () => {
    // `doOnce` absorbs a resent review; a second review under a new `requestId` gets this far and
    // is refused, because `canReview` no longer holds.
    const { market, order, by } = orderToChange(c, review.orderId, 'canReview')
    const { rating, content, anonymous, imageIds } = review
    const written = { rating, content: content ?? '', anonymous, imageIds: imageIds.map(String) }
    // Buyer and seller can both review, so `side` records who wrote it and earlier reviews are
    // kept.
    const reviews = [...(order.reviews ?? []), { side: by.side, ...written, createTime: timeText() }]
    applyStep(market, order, by, { title: '评价', remark: `${rating} 星` }, { reviews })
  })
  return ok(c, null)
})
