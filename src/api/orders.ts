import type { Figure } from '@/core/format'
import type { Id } from '@/core/id'
import type { Page, Paging } from '@/core/paged-list'
import { get, post } from '@/core/request'
import type { FeeRow } from './catalogue'
import { getList, getPage } from './lists'

/** Whose eyes an order is seen with. */
export type OrderView = 'buy' | 'sell'

export interface OrderItem {
  id?: Id
  /** The listing. */
  productId?: Id
  cover?: string
  variety?: string
  grade?: string
  spec?: string
  unitId?: Id
  unit?: string
  /** Kilograms in a unit. */
  unitRatio?: Figure
  unitPrice?: Figure
  quantity?: Figure
  amount?: Figure
  batchNo?: string
  traceCode?: string
  remark?: string
}

/** What the user may do with an order now. The back end decides it. */
export interface OrderActions {
  /** The seller takes the order. */
  canConfirm?: boolean
  canReject?: boolean
  /** The buyer agrees to the price that the other side has named, or turns it down. */
  canConfirmQuote?: boolean
  canRejectQuote?: boolean
  /** The buyer agrees to this period's delivery under an agreement. */
  canBuyerConfirm?: boolean
  canCancel?: boolean
  /** The buyer changes unit, quantity, address and terms. */
  canUpdatePrice?: boolean
  /** Either side names another price. */
  canAdjustPrice?: boolean
  canPay?: boolean
  canCollect?: boolean
  canDeliver?: boolean
  canReceive?: boolean
  canReview?: boolean
  canAfterSale?: boolean
  canCallTruck?: boolean
}

/** A deal between two companies. Lists send no `items`, but the fields of the first one beside the others. */
export interface Order extends Omit<OrderItem, 'amount'>, OrderActions {
  id: Id
  bizNo?: string
  myRole?: OrderView
  /** A code of `ORDER_STATUS`. */
  status?: number
  statusText?: string
  /** 1: a dispute is open. */
  disputed?: number
  orderTypeText?: string
  createTime?: string
  /** When it became a deal. */
  confirmTime?: string
  deliveryTime?: string
  receiptTime?: string
  /** Why it was cancelled or rejected. */
  cancelRemark?: string

  /** 1: a listing, 2: a quote, 3: an auction, 4: an agreement, 5: a deal at the stall. */
  sourceType?: number
  sourceId?: Id
  sourceNo?: string
  quoteNo?: string
  /** Of a period's delivery under it. */
  agreementId?: Id
  agreementNo?: string
  agreementPeriodNo?: number
  /** "A": the buyer has asked for this period's delivery. */
  initiatorSide?: string
  suggestAgreement?: boolean
  /** What an agreement can grow out of. */
  agreementProductId?: Id
  agreementPurchaseId?: Id
  bidTime?: string
  bidPrice?: Figure

  partyCompany?: string
  partyName?: string
  partyContact?: string
  partyPhone?: string
  receiverCompany?: string
  /** The other party's shop. */
  storeId?: Id
  siteText?: string

  items?: OrderItem[] | null
  /** How many items it has. */
  itemCount?: Figure
  goodsName?: string

  /** All that the buyer pays. */
  amount?: Figure
  goodsAmount?: Figure
  freightAmount?: Figure
  /** Without an amount, 1: the buyer pays the freight, 2: it is to be agreed. */
  freightMode?: number
  feeList?: FeeRow[] | null
  discountAmount?: Figure
  /** 1: at once, 2: when the seller has confirmed, 3: on arrival. */
  payTiming?: number
  /** 0: unpaid, 1: in part, 2: in full. */
  payStatus?: number
  payStatusText?: string
  paidAmount?: Figure
  unpaidAmount?: Figure
  refundStatusText?: string
  refundAmount?: Figure
  /** 1: sold on credit, for `creditDays` from the receipt. */
  isCredit?: number
  creditDays?: number
  creditDueDate?: string
  /** 3: overdue. */
  creditDueStatus?: number
  overdueDays?: number
  /** 1: the price includes an invoice. */
  invoiceIncluded?: number

  /** 1: the buyer collects the goods, 2: the seller brings them, 3: a carrier does. */
  deliveryType?: number
  /** Where the goods go, or are collected. */
  deliveryAddr?: string
  receiveTimeNote?: string
  buyerRemark?: string
  logistics?: OrderLogistics | null
  /** The waybill, in lists. */
  logisticsId?: Id
  logisticsStatusText?: string
  logisticsArriveTime?: string

  /** 2: the seller has named the price that stands now. */
  priceProposedBy?: number
  priceProposedByText?: string
  /** How often it was changed. */
  priceRevision?: number
  priceChangedTime?: string

  /** What the seller has added to his quote. */
  linkedProductId?: Id
  linkedProductName?: string
  linkedProductCover?: string
  mediaList?: { url?: string }[] | null
  certList?: OrderCert[] | null

  /** The user's own review. */
  review?: OrderReview | null
  partyReview?: OrderReview | null
  /** 2: the user reviews the buyer. */
  myReviewRole?: number
  afterSale?: { afterSaleId?: Id } | null
}

export interface OrderCert {
  certName?: string
  certUrl?: string
  certNo?: string
  issuer?: string
  validEnd?: string
}

/** The waybill that carries an order. */
export interface OrderLogistics {
  waybillNo?: string
  statusText?: string
  latestTime?: string
  finished?: boolean
  hint?: string
  destAddr?: string
  carrierName?: string
  driverName?: string
  vehicleNo?: string
  toContact?: string
  toPhone?: string
}

export interface OrderReview {
  rating?: number
  ratingText?: string
  content?: string
  imageUrls?: string[] | null
  createTime?: string
  /** 1: without the name of the reviewer's company. */
  anonymous?: number
  replyContent?: string
  replyTime?: string
  /** Of the other side's review. */
  reviewerRoleText?: string
  buyerCompanyHidden?: boolean
  buyerCompany?: string
}

/** An order that one side has to confirm. */
export interface PendingOrder extends Order {
  /** The user's own company. */
  selfCompany?: string
  quantityMode?: string
  /** The quantity in words. */
  quantityText?: string
}

/** Something that happened to an order. */
export interface OrderTimelineEntry {
  id: Id
  title?: string
  operatorNickName?: string
  operatorName?: string
  remark?: string
  time?: string
}

// ---- reading

export interface OrderQuery extends Paging {
  view: OrderView
  tab?: string
  tradeType?: string
  keyword?: string
  productId?: Id
}

export function fetchOrderPage(query: OrderQuery): Promise<Page<Order>> {
  return getPage('app/trade/order/page', query)
}

/** How many orders stand under a tab, or have a state. */
export type OrderCounts = Readonly<Record<string, number | undefined>>

/**
 * What waits for the seller's word goes by two names, what is on its way to the buyer by three. An answer has at least
 * one of them.
 */
export async function fetchOrderCounts(view: OrderView): Promise<OrderCounts> {
  const counts = await get<OrderCounts | null>('app/trade/order/count', { view })
  const { awaitConfirm, pending, awaitGoods, awaitReceive, delivering } = counts ?? {}
  return {
    ...counts,
    awaitConfirm: awaitConfirm ?? pending,
    pending: pending ?? awaitConfirm,
    awaitGoods: awaitGoods ?? awaitReceive ?? delivering,
    delivering: delivering ?? awaitReceive ?? awaitGoods,
  }
}

/** Some answers have the order's id as `orderId` only. */
export async function fetchOrderDetail(id: Id, view: OrderView): Promise<Order | null> {
  const order = await get<Order | null>('app/trade/order/detail', { id, view })
  return order && { ...order, id: order.id ?? id }
}

export function fetchOrderTimeline(id: Id, view: OrderView): Promise<OrderTimelineEntry[]> {
  return getList('app/trade/order/timeline', { id, view })
}

// ---- placing and agreeing

/** What the buyer decides, when he orders and as long as the seller has not confirmed. */
interface OrderTerms {
  unitId: Id
  quantity: number
  deliveryAddr?: string
  freightAmount?: number
  feeList?: FeeRow[]
  payTiming: number
  invoiceIncluded: number
  buyerRemark?: string
}

export interface NewOrder extends OrderTerms {
  productId: Id
  receiveTimeNote?: string
  buyerTenantCode?: string
  requestId: string
}

export function placeOrder(order: NewOrder): Promise<unknown> {
  return post('app/trade/order/quote', order, { loading: '提交报价' })
}

export function changeOrderTerms(change: OrderTerms & { orderId: Id }): Promise<unknown> {
  return post('app/trade/order/purchase', change, { loading: '保存中' })
}

export function proposeOrderPrice(proposal: { orderId: Id; unitPrice: number; reason?: string }): Promise<unknown> {
  return post('app/trade/order/price', proposal, { loading: '提交中' })
}

/** The seller takes the order, and may change how the stock is counted and when it is paid. */
export function confirmOrder(id: Id, changes?: { deductStock?: false; payTiming?: number }): Promise<unknown> {
  return post('app/trade/order/confirm', { id, ...changes }, { loading: '确认中' })
}

export function rejectOrder(id: Id, remark: string): Promise<unknown> {
  return post('app/trade/order/reject', { id, remark }, { loading: '提交中' })
}

export function cancelOrder(id: Id, remark: string): Promise<unknown> {
  return post('app/trade/order/cancel', { id, remark }, { loading: '提交中' })
}

/** Seals the deal of a negotiated order. */
export function confirmQuoteOrder(id: Id): Promise<unknown> {
  return post('app/trade/order/quote/confirm', { id }, { loading: '生成订单中' })
}

export function rejectQuoteOrder(id: Id, remark: string): Promise<unknown> {
  return post('app/trade/order/quote/reject', { id, remark }, { loading: '提交中' })
}

/** The buyer agrees to a period's delivery under an agreement. */
export function confirmPeriodOrder(id: Id): Promise<unknown> {
  return post('app/trade/order/buyerConfirm', { id }, { loading: '确认成单中' })
}

// ---- delivering and reviewing

export function deliverOrder(id: Id, remark?: string): Promise<unknown> {
  return post('app/trade/order/deliver', { id, remark }, { loading: '提交中' })
}

export function receiveOrder(id: Id): Promise<unknown> {
  return post('app/trade/order/receive', { id }, { loading: '提交中' })
}

export interface NewOrderReview {
  orderId: Id
  /** Stars, 1 to 5. */
  rating: number
  content?: string | null
  anonymous: 0 | 1
  imageIds: Id[]
  requestId: string
}

export function submitOrderReview(review: NewOrderReview): Promise<unknown> {
  return post('app/trade/order/review', review)
}
