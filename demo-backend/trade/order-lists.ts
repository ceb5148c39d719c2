import { Hono, type Context } from 'hono'
import type { OrderActions, OrderItem, OrderView, PendingOrder } from '@/api/orders'
import { WAYBILL_STATUS_TEXT } from '@/domain/logistics-const'
import { ORDER_SOURCE, ORDER_STATUS_TEXT } from '@/domain/trade-const'
import type { Tour, Write } from '../app'
import { timeText } from '../dates'
import { ok, okPage } from '../envelope'
import { companyOf, type Market, nameOf, isSameId } from '../market'
import { signedIn, type Demo } from '../session'
import { intents } from './cart'
import { varietyPicture } from './listings'
import { tenantCodeOf, type DemoOrder, type Line, allowedActions, ordersOf, SIDES } from './orders'
import { categoryOf } from './stock'

export const TOUR: Tour[] = [
  { url: '/pages-trade/order/list', as: '02' },
  { url: '/pages-trade/order/list?tab=awaitReview', as: '02' },
  { url: '/pages-trade/order/list?status=confirmed', as: '28', note: '有运单' },
  { url: '/pages-trade/order/list?tab=ongoing', as: '26', note: '多一个标签' },
  { url: '/pages-trade/order/list', as: '12', note: '没有订单' },
  { url: '/pages-trade/order/list', note: '未登录' },
  { url: '/pages-trade/order/sell', as: '01' },
  { url: '/pages-trade/order/sell?tab=awaitCollect', as: '01' },
  { url: '/pages-trade/order/sell?productId=2001', as: '01', note: '一种商品的订单' },
]

const TO_REVIEW = { url: '/pages-trade/order/list?tab=awaitReview', as: '02' } as const

export const WRITES: Write[] = [
  {
    ...TO_REVIEW,
    open: '去评价',
    tap: ['提交评价'],
    look: ({ orders }) => orders.flatMap(({ reviews = [] }) => reviews).length,
    result: 3,
  },
  {
    ...TO_REVIEW,
    tap: ['加入意向'],
    look: (market) => intents(market).map(({ userId, productId }) => [userId, productId]),
    result: [[102, 2005]],
  },
]

type Tab = (order: DemoOrder, may: OrderActions) => boolean | null | undefined

const COMMON_TABS: Readonly<Record<string, Tab>> = {
  awaitConfirm: ({ status }) => status === 1,
  awaitReview: (_, { canReview }) => canReview,
  ongoing: ({ status }) => status < 4,
  done: ({ status }) => status === 4,
  ended: ({ status }) => status > 4,
  disputed: ({ disputed }) => Boolean(disputed),
}

/** Which orders each tab shows. The lists and the counts on the tabs both use this. */
const TABS: Readonly<Record<OrderView, Readonly<Record<string, Tab>>>> = {
  buy: {
    ...COMMON_TABS,
    myQuote: ({ status }) => status === 1,
    awaitPay: (_, { canPay }) => canPay,
    awaitGoods: ({ status }, { canPay }) => status === 3 || (status === 2 && !canPay),
  },
  sell: {
    ...COMMON_TABS,
    awaitCollect: (_, { canCollect }) => canCollect,
    awaitShip: (_, { canDeliver, canCollect }) => canDeliver && !canCollect,
    awaitReceive: ({ status }) => status === 3,
  },
}

/** The order counts also have an entry for each status: the number of orders in the tab that is given here. */
const TABS_OF_STATES: Readonly<Record<OrderView, Readonly<Record<string, string>>>> = {
  buy: { pending: 'myQuote', confirmed: 'awaitGoods', delivering: 'awaitGoods', cancelled: 'ended', rejected: 'ended' },
  sell: {
    pending: 'awaitConfirm',
    confirmed: 'awaitShip',
    delivering: 'awaitReceive',
    cancelled: 'ended',
    rejected: 'ended',
  },
}

export const routes = new Hono<Demo>()

routes.get('/app/trade/order/page', (c) => {
  const { market } = c.var
  const { view, tab = '', tradeType, keyword = '', productId } = c.req.query()
  if (!view) return okPage(c, ordersOfBothSides(c))
  const side = viewOf(c)
  const isInTab = TABS[side][tab] ?? (() => true)
  const rows = ordersOf(market, signedIn(c), side).filter(
    (order) =>
      isInTab(order, allowedActions(order, side)) &&
      (!tradeType || (tradeType === 'bid') === (order.sourceType === ORDER_SOURCE.AUCTION)) &&
      (!productId || order.items.some((line) => isSameId(line.productId, productId))),
  )
  const found = rows
    .map((order) => orderRow(market, order, side, c.req.url))
    .filter(({ bizNo, partyCompany, variety }) => `${bizNo} ${partyCompany} ${variety}`.includes(keyword.trim()))
  return okPage(c, found)
})

/** For requests without `view`: all orders that the user has bought or sold, the newest first. */
function ordersOfBothSides(c: Context<Demo>): PendingOrder[] {
  const { market } = c.var
  return SIDES.flatMap((side) =>
    ordersOf(market, signedIn(c), side).map((order) => orderRow(market, order, side, c.req.url)),
  ).sort((a, b) => b.createTime!.localeCompare(a.createTime!))
}

routes.get('/app/trade/order/count', (c) => {
  const side = viewOf(c)
  const orders = ordersOf(c.var.market, signedIn(c), side)
  const count = (tab: string) => orders.filter((order) => TABS[side][tab]!(order, allowedActions(order, side))).length
  // For sellers, `awaitConfirm` is left out: they get this count as `pending`.
  const sentTabs = Object.keys(TABS[side]).filter((tab) => side === 'buy' || tab !== 'awaitConfirm')
  const tabs = sentTabs.map((tab) => [tab, count(tab)])
  const states = Object.entries(TABS_OF_STATES[side]).map(([state, tab]) => [state, count(tab)])
  return ok(c, Object.fromEntries([...tabs, ...states]))
})

function viewOf(c: Context<Demo>): OrderView {
  return c.req.query('view') === 'sell' ? 'sell' : 'buy'
}

// ---- responses

export function itemOf(market: Market, line: Line, url: string): OrderItem {
  return { ...line, cover: varietyPicture(market, categoryOf(market, line), url) }
}

/** An order as a row of a list. Its product, quantity and unit price are those of the first line. */
export function orderRow(market: Market, order: DemoOrder, side: OrderView, url: string): PendingOrder {
  const [self, party] = [side, side === 'buy' ? 'sell' : 'buy'].map((one) =>
    companyOf(market, tenantCodeOf(order, one as OrderView)),
  )
  const may = allowedActions(order, side)
  const waybill = market.waybills.find(({ id }) => id === order.waybillId)
  const { amount: _, ...first } = itemOf(market, order.items[0]!, url)
  return {
    ...first,
    ...may,
    // Only the details of an order contain these:
    canRejectQuote: undefined,
    canUpdatePrice: undefined,
    canAdjustPrice: undefined,
    canCollect: undefined,
    canAfterSale: undefined,
    id: order.id,
    bizNo: order.bizNo,
    myRole: side,
    status: order.status,
    statusText: stateText(order, side, may),
    disputed: order.disputed,
    sourceType: order.sourceType,
    createTime: order.createTime,
    partyCompany: party?.companyName,
    partyName: party?.contactUserName ?? order.buyerName,
    partyContact: party?.contactUserName ?? order.buyerName,
    partyPhone: party?.contactPhone ?? order.buyerPhone,
    storeId: party?.store?.storeId,
    selfCompany: nameOf(self),
    itemCount: order.items.length,
    goodsAmount: order.goodsAmount,
    freightAmount: order.freightAmount,
    amount: order.amount,
    deliveryType: order.deliveryType,
    deliveryAddr: order.deliveryAddr,
    logisticsId: waybill?.id,
    logisticsStatusText: waybill && waybillText(waybill),
    logisticsArriveTime: waybill && arrivalOf(waybill),
  }
}

/** The status text. For open orders, it says what has to happen next, such as 待发货. */
function stateText({ status }: DemoOrder, side: OrderView, { canPay, canCollect }: OrderActions): string | undefined {
  if (status === 2) return canPay ? '待支付' : canCollect ? '待收款' : '待发货'
  if (status === 3) return side === 'buy' ? '待收货' : '待签收'
  return ORDER_STATUS_TEXT[status]
}

/**
 * The status of a waybill on the pages of its order. A delivery counts as 已送达 there, even before the shipper has
 * confirmed it.
 */
export function waybillText({ status }: Market['waybills'][number]): string {
  return status === 'DELIVERED' ? '已送达' : WAYBILL_STATUS_TEXT[status]!
}

/** When the truck will arrive, at 60 km/h. Undefined if it is not on the road. */
function arrivalOf({ status, pickedUpAt, distanceKm = 0 }: Market['waybills'][number]): string | undefined {
  if (status !== 'PICKED_UP' || !pickedUpAt) return undefined
  return timeText(new Date(new Date(pickedUpAt).getTime() + distanceKm * 60_000))
}
