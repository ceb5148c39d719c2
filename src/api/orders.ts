import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { get, post } from '@/core/request/request'
import { lacksPrice } from '@/domain/order-price'
import type { FeeRow } from './catalogue'
import { getList, getPage } from './lists'
import { withNumbers } from './numbers'

/** Whether the user is the buyer or the seller of an order. */
export type OrderView = 'buy' | 'sell'

export interface OrderItem {
  id?: Id | null
  /** The id of the listing. */
  productId?: Id | null
  cover?: string | null
  variety?: string | null
  grade?: string | null
  spec?: string | null
  unitId?: Id | null
  unit?: string | null
  /** Kilograms in a unit. */
  unitRatio?: Numeric
  unitPrice?: Numeric
  quantity?: Numeric
  amount?: Numeric
  batchNo?: string | null
  traceCode?: string | null
  remark?: string | null
}

/** What the user can do with an order now. The back end decides. */
export interface OrderActions {
  /** The seller can accept the order. */
  canConfirm?: boolean | null
  canReject?: boolean | null
  /** The buyer can accept what the seller has entered: a new price, or a deal that was made face to face. */
  canConfirmQuote?: boolean | null
  /** The buyer can reject that price or deal. */
  canRejectQuote?: boolean | null
  /** The buyer can accept an order that the seller has created for a period of their long-term agreement. */
  canBuyerConfirm?: boolean | null
  canCancel?: boolean | null
  /** The buyer can change unit, quantity, address and terms. */
  canUpdatePrice?: boolean | null
  /** The user can propose another price. */
  canAdjustPrice?: boolean | null
  canPay?: boolean | null
  /** The seller can collect the payment. */
  canCollect?: boolean | null
  canDeliver?: boolean | null
  canReceive?: boolean | null
  canReview?: boolean | null
  canAfterSale?: boolean | null
  canCallTruck?: boolean | null
}

/** A deal between a buyer and a seller. In lists, an order has no `items`, but the fields of its first item. */
export interface Order extends Omit<OrderItem, 'amount'>, OrderActions {
  id: Id
  bizNo?: string | null
  myRole?: OrderView | null
  /** A code of `ORDER_STATUS`. */
  status?: number | null
  statusText?: string | null
  /** 1: a dispute is open. */
  disputed?: number | null
  orderTypeText?: string | null
  createTime?: string | null
  /** The time at which the deal was agreed. */
  confirmTime?: string | null
  /** When the goods were sent. */
  deliveryTime?: string | null
  receiptTime?: string | null
  /** Why the order was cancelled or rejected. */
  cancelRemark?: string | null

  /** A code of `ORDER_SOURCE`. */
  sourceType?: number | null
  sourceId?: Id | null
  sourceNo?: string | null
  quoteNo?: string | null
  /** The long-term agreement that the order belongs to, if any. Such an order delivers the goods for one period. */
  agreementId?: Id | null
  agreementNo?: string | null
  agreementPeriodNo?: number | null
  /** Who has requested the delivery for this period. "A": the buyer. All other values: the seller. */
  initiatorSide?: string | null
  /** The app suggests a long-term agreement with the other side. */
  suggestAgreement?: boolean | null
  /** The listing or demand from which a long-term agreement can be started. */
  agreementProductId?: Id | null
  agreementPurchaseId?: Id | null
  bidTime?: string | null
  bidPrice?: Numeric

  /** The company on the other side. */
  partyCompany?: string | null
  partyName?: string | null
  partyContact?: string | null
  partyPhone?: string | null
  /** The buyer's company. */
  receiverCompany?: string | null
  /** The other side's shop. */
  storeId?: Id | null
  siteText?: string | null

  items?: OrderItem[] | null
  itemCount?: Numeric
  goodsName?: string | null

  /** The total that the buyer pays. */
  amount?: Numeric
  goodsAmount?: Numeric
  freightAmount?: Numeric
  /**
   * How the freight is charged if there is no `freightAmount`. 1: in addition to the price, 2: to be agreed. All other
   * values: the price includes it.
   */
  freightMode?: number | null
  feeList?: FeeRow[] | null
  discountAmount?: Numeric
  /** When the buyer pays. 1: at once, 2: after the seller has confirmed, 3: on arrival. */
  payTiming?: number | null
  /** 0: unpaid, 1: partly paid, 2: paid. */
  payStatus?: number | null
  payStatusText?: string | null
  paidAmount?: Numeric
  unpaidAmount?: Numeric
  refundStatusText?: string | null
  refundAmount?: Numeric
  /** 1: sold on credit. The buyer pays within `creditDays` after receiving the goods, or by `creditDueDate`. */
  isCredit?: number | null
  creditDays?: number | null
  creditDueDate?: string | null
  /** 3: overdue. */
  creditDueStatus?: number | null
  overdueDays?: number | null
  /** 1: the price includes an invoice. */
  invoiceIncluded?: number | null

  /** 1: the buyer collects the goods, 2: the seller delivers them, 3: a carrier does. */
  deliveryType?: number | null
  /** Where the goods are delivered or collected. */
  deliveryAddr?: string | null
  receiveTimeNote?: string | null
  buyerRemark?: string | null
  logistics?: OrderLogistics | null
  /** The id of the waybill. Only in lists. */
  logisticsId?: Id | null
  logisticsStatusText?: string | null
  logisticsArriveTime?: string | null

  /** 2: the seller has proposed the current price. */
  priceProposedBy?: number | null
  priceProposedByText?: string | null
  /** How often the price was changed. */
  priceRevision?: number | null
  priceChangedTime?: string | null

  /** What the seller has attached to the quote: a listing, pictures and certificates. */
  linkedProductId?: Id | null
  linkedProductName?: string | null
  linkedProductCover?: string | null
  mediaList?: { url?: string | null }[] | null
  certList?: OrderCert[] | null

  /** The user's review of the other side. */
  review?: OrderReview | null
  /** The other side's review of the user. */
  partyReview?: OrderReview | null
  /** 2: the user is the seller, and reviews the buyer. */
  myReviewRole?: number | null
  afterSale?: { afterSaleId?: Id | null } | null
  /** The user's own company. */
  selfCompany?: string | null
}

export interface OrderCert {
  certName?: string | null
  certUrl?: string | null
  certNo?: string | null
  issuer?: string | null
  validEnd?: string | null
}

/** The waybill that carries an order. */
export interface OrderLogistics {
  waybillNo?: string | null
  statusText?: string | null
  latestTime?: string | null
  finished?: boolean | null
  hint?: string | null
  destAddr?: string | null
  carrierName?: string | null
  driverName?: string | null
  vehicleNo?: string | null
  toContact?: string | null
  toPhone?: string | null
}

export interface OrderReview {
  rating?: number | null
  ratingText?: string | null
  content?: string | null
  imageUrls?: string[] | null
  createTime?: string | null
  /** 1: hides the name of the reviewer's company. */
  anonymous?: number | null
  replyContent?: string | null
  replyTime?: string | null
  /** The title of a review by the other side, such as "买方评价". */
  reviewerRoleText?: string | null
  buyerCompanyHidden?: boolean | null
  buyerCompany?: string | null
}

/** An order in the user's task list, such as one that they have to confirm or to send. */
export interface PendingOrder extends Order {
  quantityMode?: string | null
  /** The quantity with its unit, such as "2000斤". */
  quantityText?: string | null
}

export interface OrderTimelineEntry {
  id: Id
  title?: string | null
  operatorNickName?: string | null
  operatorName?: string | null
  remark?: string | null
  time?: string | null
}

// ---- reading

export interface OrderQuery extends Paging {
  view: OrderView
  tab?: string
  tradeType?: string
  keyword?: string
  productId?: Id
}

export const ORDER_NUMBERS = {
  status: true,
  disputed: true,
  sourceType: true,
  agreementPeriodNo: true,
  freightMode: true,
  payTiming: true,
  payStatus: true,
  isCredit: true,
  creditDays: true,
  creditDueStatus: true,
  overdueDays: true,
  invoiceIncluded: true,
  deliveryType: true,
  priceProposedBy: true,
  priceRevision: true,
  rating: true,
  anonymous: true,
  myReviewRole: true,
}

export async function fetchOrderPage(query: OrderQuery): Promise<Page<Order>> {
  const page = await withNumbers(getPage<Order>('app/trade/order/page', query), ORDER_NUMBERS)
  return { ...page, rows: page.rows.map(withKnownPrice) }
}

/**
 * Sets the price to null if it has yet to be agreed, because the back end may send 0. Also removes the actions that
 * would accept this price.
 */
function withKnownPrice(order: Order): Order {
  if (!lacksPrice(order)) return order
  const unknown = { unitPrice: null, amount: null }
  return {
    ...order,
    ...unknown,
    goodsAmount: null,
    items: order.items?.map((item) => ({ ...item, ...unknown })),
    canConfirm: false,
    canConfirmQuote: false,
  }
}

/** The number of orders by tab or status. */
export type OrderCounts = Readonly<Record<string, Numeric>>

/**
 * Some counts have several names, such as `awaitConfirm` and `pending`. An answer may contain only one of them. This
 * fills in all names that the app reads.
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

/** Some answers lack the `id` of the order. Then the requested one is used. */
export async function fetchOrderDetail(id: Id, view: OrderView): Promise<Order | null> {
  const order = await withNumbers(get<Order | null>('app/trade/order/detail', { id, view }), ORDER_NUMBERS)
  return order && withKnownPrice({ ...order, id: order.id ?? id })
}

export function fetchOrderTimeline(id: Id, view: OrderView): Promise<OrderTimelineEntry[]> {
  return getList('app/trade/order/timeline', { id, view }, { showError: false })
}

// ---- placing, negotiating and cancelling

/** The terms that the buyer can still change until the seller has confirmed the order. */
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

/** Places an order for a listing. The back end calls it a quote until the seller has confirmed it. */
export function placeOrder(order: NewOrder, errand: Errand): Promise<unknown> {
  return post('app/trade/order/quote', order, { loading: '提交报价', errand })
}

export function changeOrderTerms(change: OrderTerms & { orderId: Id }, errand: Errand): Promise<unknown> {
  return post('app/trade/order/purchase', change, { loading: '保存中', errand })
}

export function proposeOrderPrice(
  proposal: { orderId: Id; unitPrice: number; reason?: string },
  errand: Errand,
): Promise<unknown> {
  return post('app/trade/order/price', proposal, { loading: '提交中', errand })
}

/**
 * The seller accepts the order. With `deductStock: false`, the goods are not taken off the listing's stock. `payTiming`
 * replaces the buyer's choice.
 */
export function confirmOrder(
  id: Id,
  changes: { deductStock?: false; payTiming?: number } | undefined,
  errand: Errand,
): Promise<unknown> {
  return post('app/trade/order/confirm', { id, ...changes }, { loading: '确认中', errand })
}

export function rejectOrder(id: Id, remark: string, errand: Errand): Promise<unknown> {
  return post('app/trade/order/reject', { id, remark }, { loading: '提交中', errand })
}

export function cancelOrder(id: Id, remark: string, errand: Errand): Promise<unknown> {
  return post('app/trade/order/cancel', { id, remark }, { loading: '提交中', errand })
}

/** The buyer accepts what the seller has entered: see `canConfirmQuote`. */
export function confirmQuoteOrder(id: Id, errand: Errand): Promise<unknown> {
  return post('app/trade/order/quote/confirm', { id }, { loading: '生成订单中', errand })
}

export function rejectQuoteOrder(id: Id, remark: string, errand: Errand): Promise<unknown> {
  return post('app/trade/order/quote/reject', { id, remark }, { loading: '提交中', errand })
}

/** The buyer accepts an order for a period of a long-term agreement: see `canBuyerConfirm`. */
export function confirmPeriodOrder(id: Id, errand: Errand): Promise<unknown> {
  return post('app/trade/order/buyerConfirm', { id }, { loading: '确认成单中', errand })
}

// ---- delivering and reviewing

export function deliverOrder(id: Id, remark: string | undefined, errand: Errand): Promise<unknown> {
  return post('app/trade/order/deliver', { id, remark }, { loading: '提交中', errand })
}

export function receiveOrder(id: Id, errand: Errand): Promise<unknown> {
  return post('app/trade/order/receive', { id }, { loading: '提交中', errand })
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

export function submitOrderReview(review: NewOrderReview, errand: Errand): Promise<unknown> {
  return post('app/trade/order/review', review, { errand })
}
