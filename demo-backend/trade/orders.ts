import type { Context } from 'hono'
import type { FeeRow } from '@/api/catalogue'
import type { OrderActions, OrderTimelineEntry, OrderView } from '@/api/orders'
import { formatYuan } from '@/core/format/numbers'
import type { Id } from '@/core/format/id'
import { roundMoney, sumMoney, timesPrice } from '@/domain/money'
import { unitPriceOf } from '@/domain/sales-units'
import { ORDER_SOURCE } from '@/domain/trade-const'
import { datedNumber, timeText } from '../dates'
import { refuse } from '../envelope'
import { recordPayment, recordRefund } from '../finance/charges'
import { companyOf, ownRecords, same, type Market, type Person } from '../market'
import { aboutOrder, momentNews, ORDER_MOMENTS, type OrderMoment, tell, usualSide } from '../messages/news'
import { signedIn, type Demo, type Session } from '../session'
import { feeNameOf } from './fee-items'
import { checkStock, listingOf, saleUnits } from './stock'

type Kept = Market['orders'][number]

/** An order as the market keeps it. */
export type Deal = Omit<Kept, 'items'> & {
  items: Line[]
  /** Somebody without a company. */
  buyerName?: string
  buyerPhone?: string
}
export type Line = Kept['items'][number] & {
  /** Of goods that no listing names. */
  categoryId?: number
}

export const SIDES: readonly OrderView[] = ['buy', 'sell']

// ---- making an order

interface NewDeal
  extends
    Pick<Deal, 'sourceType' | 'sourceId' | 'sellerTenantCode' | 'buyerTenantCode'>,
    Partial<Pick<Deal, 'buyerName' | 'buyerPhone' | 'siteText' | 'payMode' | 'isCredit' | 'creditDueDate'>> {
  /** Of listings, or goods that were handed over already. */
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

/** Every order comes from here, whatever has led to it. It refuses more than is left, and works out all sums itself. */
export function makeOrder(market: Market, { lines, feeList = [], ...terms }: NewDeal, by: Actor): Deal {
  const id = market.nextId()
  const { deliveryAddr = '', deliveryType = deliveryAddr ? 2 : 1, invoiceIncluded = 0 } = terms
  const order: Deal = {
    ...terms,
    deliveryAddr,
    deliveryType,
    invoiceIncluded,
    id,
    bizNo: datedNumber('DD', id),
    status: 1,
    disputed: 0,
    items: lines.map((line) => ('variety' in line ? line : orderedLine(market, line))),
    feeList: feeList.map((fee) => keptFee(market, fee)),
    goodsAmount: 0,
    freightAmount: 0,
    amount: 0,
    payStatus: 0,
    paidAmount: 0,
    createTime: timeText(),
  }
  reckon(order)
  track(market, order) // what has happened before is written down first
  market.orders.push(order)
  happen(market, order, by, { moment: 'createTime' })
  return order
}

export function orderedLine(market: Market, { productId, unitId, quantity }: OrderedLine): Line {
  const listing = listingOf(market, productId)
  const unit = saleUnits(market, listing).find((one) => same(one.unitId, unitId)) ?? refuse('请选择采购单位')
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

export function keptFee(market: Market, { feeItemId, feeName, amount }: FeeRow) {
  const name = feeNameOf(market, feeItemId) ?? feeName ?? ''
  return { feeItemId: String(feeItemId), feeName: name, amount: roundMoney(amount) }
}

/** All sums, anew. */
export function reckon(order: Deal): void {
  for (const line of order.items) line.amount = timesPrice(line.unitPrice, line.quantity)
  order.goodsAmount = sumMoney(order.items.map(({ amount }) => amount))
  if (order.feeList) order.freightAmount = sumMoney(order.feeList.map(({ amount }) => amount))
  order.amount = sumMoney([order.goodsAmount, order.freightAmount])
}

export function unpaidOf({ amount, paidAmount }: Deal): number {
  return sumMoney([amount, -paidAmount])
}

// ---- what each side may do

/** The side whose word a new order waits for. */
function awaitedSide({ sourceType, initiatorSide, priceProposedBy }: Deal): OrderView {
  if (sourceType === ORDER_SOURCE.AGREEMENT) return initiatorSide === 'A' ? 'sell' : 'buy'
  if (sourceType === ORDER_SOURCE.STALL) return 'buy'
  return priceProposedBy === 2 ? 'buy' : 'sell'
}

/** Agreed on, and not called off. */
export function isDeal({ status }: Deal): boolean {
  return status > 1 && status < 5
}

/** Whether money is to change hands now. */
export function isDue(order: Deal): boolean {
  if (unpaidOf(order) <= 0) return false
  return order.status === 2 ? order.payTiming !== 3 && !order.isCredit : order.status === 3 || order.status === 4
}

/** Goods stay where they are while their buyer wants his money back, and once he has all of it. */
function isHeldBack(order: Deal): boolean {
  const { afterSale, refundAmount } = order
  return refundAmount ? keptOf(order) <= 0 : Boolean(afterSale?.refundAmount)
}

export function mayDo(order: Deal, side: OrderView): OrderActions {
  const { status, sourceType, items, reviews = [] } = order
  const [buys, sells] = [side === 'buy', side === 'sell']
  const isPeriod = sourceType === ORDER_SOURCE.AGREEMENT
  /** One side has drawn it up for the other to confirm. */
  const isDrawnUp = isPeriod || sourceType === ORDER_SOURCE.STALL
  const isPending = status === 1
  const isAwaited = isPending && awaitedSide(order) === side
  /** The price can be talked about. Orders of several lines are taken as they are. */
  const isOpen = isPending && sourceType === ORDER_SOURCE.LISTING && items.length === 1
  const isReady = !order.waybillId && !isHeldBack(order)
  const isToShip = status === 2 && isReady
  const hasPrice = sourceType !== ORDER_SOURCE.LISTING || order.goodsAmount > 0 // not all listings name one
  const isToPay = isDue(order)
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
        ? buys && isReady && (status === 3 || (status === 2 && !isToPay)) // he fetches what waits for him
        : sells && isToShip && !isToPay,
  }
}

// ---- what has happened

/** Who does something: a person of one side, or nobody in particular. */
export interface Actor {
  side: OrderView
  person?: Person
}

interface Happening {
  /** Keeps the time, and gives the words. */
  moment?: OrderMoment
  /** What happened, where no moment says it. */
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

/** Of each order, the latest first. */
const tracks = ownRecords((market) => new Map(market.orders.map((order) => [order.id, pastOf(market, order)] as const)))

export function track(market: Market, { id }: Deal): OrderTimelineEntry[] {
  const entries = tracks(market).get(id) ?? []
  tracks(market).set(id, entries)
  return entries
}

function pastOf(market: Market, order: Deal): OrderTimelineEntry[] {
  return ORDER_MOMENTS.filter((moment) => order[moment])
    .map((moment, index) => ({
      id: `${order.id}-${index}`,
      title: moment === 'cancelTime' && order.status === 6 ? '拒绝订单' : MOMENT_TITLES[moment],
      operatorNickName: companyOf(market, codeOf(order, usualSide(moment, order)))?.contactUserName,
      remark: moment === 'cancelTime' ? order.cancelRemark : undefined,
      time: order[moment],
    }))
    .reverse() // of two that came in the same minute, too
    .sort((a, b) => b.time!.localeCompare(a.time!))
}

/** Each step of an order ends here: it changes the order, writes its track and tells the other side. */
export function happen(
  market: Market,
  order: Deal,
  { side, person }: Actor,
  { moment, title = MOMENT_TITLES[moment!], remark }: Happening,
  change: Partial<Deal> = {},
): void {
  const entries = track(market, order)
  const time = timeText()
  Object.assign(order, change, moment && { [moment]: time })
  const operatorNickName = person?.nickName ?? companyOf(market, codeOf(order, side))?.contactUserName
  entries.unshift({ id: market.nextId(), title, operatorNickName, remark, time })
  const news = { title: `【订单】${title}`, content: [`订单号：${order.bizNo}`, remark].filter(Boolean).join('\n') }
  tell(market, moment ? momentNews(market, order, moment, side) : { ...aboutOrder(market, order, side), ...news })
}

/** Each payment is booked here, in the order and in the settlements of both sides: of all that is open, or a part. */
export function settle(
  market: Market,
  order: Deal,
  by: Actor,
  payMode: string,
  { amount = unpaidOf(order), title = by.side === 'sell' ? '登记收款' : undefined } = {},
): void {
  recordPayment(market, order, amount, payMode)
  const paidAmount = sumMoney([order.paidAmount, amount])
  const payStatus = paidAmount < order.amount ? 1 : 2
  const happening = { moment: 'payTime', title, remark: formatYuan(amount) } as const
  happen(market, order, by, happening, { paidAmount, payStatus, payMode })
}

/** As `settle`, for money that goes back to the buyer. */
export function refund(market: Market, order: Deal, by: Actor, title: string, amount: number): void {
  recordRefund(market, order, amount)
  const refundAmount = sumMoney([order.refundAmount, amount])
  happen(market, order, by, { title, remark: formatYuan(amount) }, { refundAmount, refundStatusText: '已退款' })
}

/** What the seller has of it. */
export function keptOf({ paidAmount, refundAmount = 0 }: Deal): number {
  return sumMoney([paidAmount, -refundAmount])
}

// ---- whose it is

export function codeOf(order: Deal, side: OrderView): string {
  return side === 'buy' ? order.buyerTenantCode : order.sellerTenantCode
}

/** For all companies of the person. */
export function ordersOf({ orders }: Market, { person }: Session, side: OrderView): Deal[] {
  return orders
    .filter((order) => person.tenants.includes(codeOf(order, side)))
    .sort((a, b) => b.createTime.localeCompare(a.createTime) || b.id - a.id)
}

/** Which sides are the person's. Where both are, that of the company that he acts for comes first. */
function sidesOf(order: Deal, { person, tenantCode }: Session): OrderView[] {
  const own = SIDES.filter((side) => person.tenants.includes(codeOf(order, side)))
  return codeOf(order, 'sell') === tenantCode ? own.reverse() : own
}

/** An order of the person who asks, and his side of it: that which he names, where both are his. */
export function ownOrder(c: Context<Demo>, id: unknown, view?: unknown): { order: Deal; side: OrderView } {
  const order = c.var.market.orders.find((one) => same(one.id, id))
  const sides = order ? sidesOf(order, signedIn(c)) : []
  const side = sides.find((one) => one === view) ?? sides[0]
  return order && side ? { order, side } : refuse('订单不存在或无权查看')
}

/** As `ownOrder`, for a write: refuses what that side may not do now. */
export function orderToChange(c: Context<Demo>, id: unknown, action: keyof OrderActions) {
  const session = signedIn(c)
  const { order } = ownOrder(c, id)
  const side = sidesOf(order, session).find((one) => mayDo(order, one)[action]) ?? refuse('订单状态已变化')
  return { market: c.var.market, order, by: { side, person: session.person } }
}
