import type { Context } from 'hono'
import type { FeeRow } from '@/api/catalogue'
import type { OrderActions, OrderTimelineEntry, OrderView } from '@/api/orders'
import type { Id } from '@/core/format/id'
import { formatYuan } from '@/core/format/numbers'
import { roundMoney, sumMoney, multiplyPrice } from '@/domain/money'
import { unitPriceOf } from '@/domain/sales-units'
import { ORDER_SOURCE } from '@/domain/trade-const'
import { datedNumber, timeText } from '../dates'
import { refuse } from '../envelope'
import { recordPayment, recordRefund } from '../finance/charges'
import { companyOf, perMarket, isSameId, type Market, type Person } from '../market'
import { aboutOrder, momentNews, ORDER_MOMENTS, type OrderMoment, notify, usualSide } from '../messages/news'
import { signedIn, type Demo, type Session } from '../session'
import { feeNameOf } from './fee-items'
import { checkStock, listingOf, saleUnits } from './stock'

type OrderRecord = Market['orders'][number]

/** An order as the market stores it. */
export type DemoOrder = Omit<OrderRecord, 'items'> & {
  items: Line[]
  /** The name and phone number of a buyer without an account. Such orders have '' as `buyerTenantCode`. */
  buyerName?: string
  buyerPhone?: string
}
export type Line = OrderRecord['items'][number] & {
  /** The variety. Many lines lack it: use `categoryOf`, which also looks at the listing. */
  categoryId?: number
}

export const SIDES: readonly OrderView[] = ['buy', 'sell']

// ---- new orders and amounts

interface NewDemoOrder
  extends
    Pick<DemoOrder, 'sourceType' | 'sourceId' | 'sellerTenantCode' | 'buyerTenantCode'>,
    Partial<Pick<DemoOrder, 'buyerName' | 'buyerPhone' | 'siteText' | 'payMode' | 'isCredit' | 'creditDueDate'>> {
  /**
   * Quantities to order from listings, or complete lines for goods that were agreed on in another way, such as by a
   * quote.
   */
  lines: (OrderedLine | Line)[]
  feeList?: FeeRow[]
  payTiming: number
  invoiceIncluded?: number
  deliveryType?: number
  deliveryAddr?: string
  receiveTimeNote?: string
  buyerRemark?: string
  agreementId?: number
  agreementPeriodNo?: number
  initiatorSide?: string
}

interface OrderedLine {
  productId: Id
  unitId: Id
  quantity: number
}

/**
 * Creates an order and calculates its amounts. All new orders are created here. Refuses an `OrderedLine` that exceeds
 * the stock.
 */
export function makeOrder(market: Market, { lines, feeList = [], ...terms }: NewDemoOrder, by: Actor): DemoOrder {
  const id = market.nextId()
  const { deliveryAddr = '', deliveryType = deliveryAddr ? 2 : 1, invoiceIncluded = 0 } = terms
  const order: DemoOrder = {
    ...terms,
    deliveryAddr,
    deliveryType,
    invoiceIncluded,
    id,
    bizNo: datedNumber('DD', id),
    status: 1,
    disputed: 0,
    items: lines.map((line) => ('variety' in line ? line : orderedLine(market, line))),
    feeList: feeList.map((fee) => feeRecord(market, fee)),
    goodsAmount: 0,
    freightAmount: 0,
    amount: 0,
    payStatus: 0,
    paidAmount: 0,
    createTime: timeText(),
  }
  updateTotals(order)
  // Must run before `push`: the first call makes up a history for all stored orders. The new order starts without one.
  orderTimeline(market, order)
  market.orders.push(order)
  applyStep(market, order, by, { moment: 'createTime' })
  return order
}

export function orderedLine(market: Market, { productId, unitId, quantity }: OrderedLine): Line {
  const listing = listingOf(market, productId)
  const unit = saleUnits(market, listing).find((one) => isSameId(one.unitId, unitId)) ?? refuse('请选择采购单位')
  checkStock(market, productId, quantity * unit.ratio)
  const { id, variety, grade = '', spec = '' } = listing
  return {
    productId: id,
    variety,
    grade,
    spec,
    unitId: unit.unitId,
    unit: unit.unitName,
    unitRatio: unit.ratio,
    unitPrice: unitPriceOf(listing, unit) ?? 0,
    quantity,
    amount: 0,
  }
}

export function feeRecord(market: Market, { feeItemId, feeName, amount }: FeeRow) {
  const name = feeNameOf(market, feeItemId) ?? feeName ?? ''
  return { feeItemId: String(feeItemId), feeName: name, amount: roundMoney(amount) }
}

/** Calculates all amounts of an order from its lines and fees. */
export function updateTotals(order: DemoOrder): void {
  for (const line of order.items) line.amount = multiplyPrice(line.unitPrice, line.quantity)
  order.goodsAmount = sumMoney(order.items.map(({ amount }) => amount))
  if (order.feeList) order.freightAmount = sumMoney(order.feeList.map(({ amount }) => amount))
  order.amount = sumMoney([order.goodsAmount, order.freightAmount])
}

export function unpaidOf({ amount, paidAmount }: DemoOrder): number {
  return sumMoney([amount, -paidAmount])
}

// ---- what each side may do

/** The side that has to confirm a new order. */
function awaitedSide({ sourceType, initiatorSide, priceProposedBy }: DemoOrder): OrderView {
  if (sourceType === ORDER_SOURCE.AGREEMENT) return initiatorSide === 'A' ? 'sell' : 'buy'
  if (sourceType === ORDER_SOURCE.STALL) return 'buy'
  return priceProposedBy === 2 ? 'buy' : 'sell'
}

/** Whether both sides have agreed to the order, and it was not cancelled since. */
export function isDeal({ status }: DemoOrder): boolean {
  return status > 1 && status < 5
}

/** Whether the buyer can pay now. On credit or with payment on arrival, this is possible once the goods were sent. */
export function isPayable(order: DemoOrder): boolean {
  if (unpaidOf(order) <= 0) return false
  return order.status === 2 ? order.payTiming !== 3 && !order.isCredit : order.status === 3 || order.status === 4
}

/** Whether the goods must not be sent: the buyer has asked for a refund, or has got all the money back. */
function isHeldBack(order: DemoOrder): boolean {
  const { afterSale, refundAmount } = order
  return refundAmount ? netPaid(order) <= 0 : Boolean(afterSale?.refundAmount)
}

export function allowedActions(order: DemoOrder, side: OrderView): OrderActions {
  const { status, sourceType, items, reviews = [] } = order
  const [buys, sells] = [side === 'buy', side === 'sell']
  const isPeriod = sourceType === ORDER_SOURCE.AGREEMENT
  /** The deal was made at the stall or in an agreement, so its price can't be negotiated here. */
  const isDrawnUp = isPeriod || sourceType === ORDER_SOURCE.STALL
  const isPending = status === 1
  const isAwaited = isPending && awaitedSide(order) === side
  /** Both sides can still change the price. This isn't possible for orders with several lines. */
  const isOpen = isPending && sourceType === ORDER_SOURCE.LISTING && items.length === 1
  const isReady = !order.waybillId && !isHeldBack(order)
  const isToShip = status === 2 && isReady
  const hasPrice = sourceType !== ORDER_SOURCE.LISTING || order.goodsAmount > 0 // some listings have no price
  const isToPay = isPayable(order)
  return {
    canConfirm: isAwaited && sells && hasPrice,
    canReject: isPending && sells && (isAwaited || !isDrawnUp),
    canConfirmQuote: isAwaited && buys && !isPeriod,
    canRejectQuote: isAwaited && buys && !isPeriod,
    canBuyerConfirm: isAwaited && buys && isPeriod,
    canCancel: isPending ? (isDrawnUp ? !isAwaited : buys) : isToShip && (buys ? !order.paidAmount : isToPay),
    canUpdatePrice: isOpen && buys,
    canAdjustPrice: isOpen,
    canPay: buys && isToPay,
    canCollect: sells && isToPay,
    canDeliver: sells && isToShip,
    canReceive: buys && status === 3 && !order.disputed,
    canReview: status === 4 && !reviews.some((review) => review.side === side),
    canAfterSale: (status === 3 || status === 4) && !order.afterSale,
    canCallTruck:
      order.deliveryType === 1
        ? buys && isReady && (status === 3 || (status === 2 && !isToPay)) // the buyer picks up the goods
        : sells && isToShip && !isToPay,
  }
}

// ---- steps, payments and history

/**
 * Who takes a step: one of the two sides, and the person if known. If not, the history names the contact of the
 * company.
 */
export interface Actor {
  side: OrderView
  person?: Person
}

interface OrderStep {
  /** The field of the order that stores the time of this step. It also decides the text of the message. */
  moment?: OrderMoment
  /** The title in the history. Needed if there is no `moment`, which has a title of its own. */
  title?: string
  remark?: string
}

const MOMENT_TITLES: Readonly<Record<OrderMoment, string>> = {
  createTime: '提交订单',
  confirmTime: '确认成交',
  payTime: '付款',
  deliveryTime: '发货',
  receiptTime: '确认签收',
  cancelTime: '取消订单',
}

/** The history of each order, by its id. The newest step comes first. */
const timelines = perMarket(
  (market) => new Map(market.orders.map((order) => [order.id, seedTimeline(market, order)] as const)),
)

export function orderTimeline(market: Market, { id }: DemoOrder): OrderTimelineEntry[] {
  const entries = timelines(market).get(id) ?? []
  timelines(market).set(id, entries)
  return entries
}

function seedTimeline(market: Market, order: DemoOrder): OrderTimelineEntry[] {
  return ORDER_MOMENTS.filter((moment) => order[moment])
    .map((moment, index) => ({
      id: `${order.id}-${index}`,
      title: moment === 'cancelTime' && order.status === 6 ? '拒绝订单' : MOMENT_TITLES[moment],
      operatorNickName: companyOf(market, tenantCodeOf(order, usualSide(moment, order)))?.contactUserName,
      remark: moment === 'cancelTime' ? order.cancelRemark : undefined,
      time: order[moment],
    }))
    .reverse() // so that of two steps at the same time, the later one comes first
    .sort((a, b) => b.time!.localeCompare(a.time!))
}

/**
 * Takes a step of an order: applies `change`, adds the step to the history and sends a message to the other side. All
 * steps go through here.
 */
export function applyStep(
  market: Market,
  order: DemoOrder,
  { side, person }: Actor,
  { moment, title = MOMENT_TITLES[moment!], remark }: OrderStep,
  change: Partial<DemoOrder> = {},
): void {
  const entries = orderTimeline(market, order)
  const time = timeText()
  Object.assign(order, change, moment && { [moment]: time })
  const operatorNickName = person?.nickName ?? companyOf(market, tenantCodeOf(order, side))?.contactUserName
  entries.unshift({ id: market.nextId(), title, operatorNickName, remark, time })
  const news = { title: `【订单】${title}`, content: [`订单号：${order.bizNo}`, remark].filter(Boolean).join('\n') }
  notify(market, moment ? momentNews(market, order, moment, side) : { ...aboutOrder(market, order, side), ...news })
}

/**
 * Books a payment, in the order and in the settlements of both sides. All payments go through here. `amount` is all
 * that is unpaid, unless another one is given.
 */
export function settle(
  market: Market,
  order: DemoOrder,
  by: Actor,
  payMode: string,
  { amount = unpaidOf(order), title = by.side === 'sell' ? '登记收款' : undefined } = {},
): void {
  recordPayment(market, order, amount, payMode)
  const paidAmount = sumMoney([order.paidAmount, amount])
  const payStatus = paidAmount < order.amount ? 1 : 2
  const step = { moment: 'payTime', title, remark: formatYuan(amount) } as const
  applyStep(market, order, by, step, { paidAmount, payStatus, payMode })
}

/** Like `settle`, for money that goes back to the buyer. */
export function refund(market: Market, order: DemoOrder, by: Actor, title: string, amount: number): void {
  recordRefund(market, order, amount)
  const refundAmount = sumMoney([order.refundAmount, amount])
  applyStep(market, order, by, { title, remark: formatYuan(amount) }, { refundAmount, refundStatusText: '已退款' })
}

/** The money that the seller has received and not refunded. */
export function netPaid({ paidAmount, refundAmount = 0 }: DemoOrder): number {
  return sumMoney([paidAmount, -refundAmount])
}

// ---- the sides of an order

export function tenantCodeOf(order: DemoOrder, side: OrderView): string {
  return side === 'buy' ? order.buyerTenantCode : order.sellerTenantCode
}

/** The orders that the user's companies have bought (`buy`) or sold (`sell`), the newest first. */
export function ordersOf({ orders }: Market, { person }: Session, side: OrderView): DemoOrder[] {
  return orders
    .filter((order) => person.tenants.includes(tenantCodeOf(order, side)))
    .sort((a, b) => b.createTime.localeCompare(a.createTime) || b.id - a.id)
}

/**
 * The user's sides of an order. If the user's companies are on both sides, the side of the current company comes first.
 */
function sidesOf(order: DemoOrder, { person, tenantCode }: Session): OrderView[] {
  const own = SIDES.filter((side) => person.tenants.includes(tenantCodeOf(order, side)))
  return tenantCodeOf(order, 'sell') === tenantCode ? own.reverse() : own
}

/**
 * One of the user's orders, and the user's side of it. If the user's companies are on both sides, `view` chooses one.
 * Refuses orders of others.
 */
export function ownOrder(c: Context<Demo>, id: unknown, view?: unknown): { order: DemoOrder; side: OrderView } {
  const order = c.var.market.orders.find((one) => isSameId(one.id, id))
  const sides = order ? sidesOf(order, signedIn(c)) : []
  const side = sides.find((one) => one === view) ?? sides[0]
  return order && side ? { order, side } : refuse('订单不存在或无权查看')
}

/** Like `ownOrder`, for requests that change the order. Refuses an `action` that is not possible now. */
export function orderToChange(c: Context<Demo>, id: unknown, action: keyof OrderActions) {
  const session = signedIn(c)
  const { order } = ownOrder(c, id)
  const side = sidesOf(order, session).find((one) => allowedActions(order, one)[action]) ?? refuse('订单状态已变化')
  return { market: c.var.market, order, by: { side, person: session.person } }
}
