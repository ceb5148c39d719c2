import type { Id } from '@/core/id'
import type { PageAnswer, Paging } from '@/core/paged-list'
import { get, post } from '@/core/request'

/** A deal between two companies. */
export interface Order {
  id: Id
}

/** Whose eyes an order is seen with. */
export type OrderView = 'buy' | 'sell'

export interface OrderQuery extends Paging {
  view: OrderView
  tab?: string
  tradeType?: string
  keyword?: string
  productId?: Id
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

export interface OrderReview {
  orderId: Id
  /** Stars, 1 to 5. */
  rating: number
  content?: string
  anonymous: 0 | 1
  imageIds: Id[]
  requestId: string
}

export function fetchOrderPage(query: OrderQuery): Promise<PageAnswer<Order>> {
  return get('app/trade/order/page', query)
}

/** How many orders stand under a tab, or have a state. */
export type OrderCounts = Readonly<Record<string, number | undefined>>

/** What is on its way to the buyer goes by three names, of which an answer has at least one. */
export async function fetchOrderCounts(view: OrderView): Promise<OrderCounts> {
  const counts = await get<OrderCounts | null>('app/trade/order/count', { view })
  const { awaitGoods, awaitReceive, delivering } = counts ?? {}
  return {
    ...counts,
    awaitGoods: awaitGoods ?? awaitReceive ?? delivering,
    delivering: delivering ?? awaitReceive ?? awaitGoods,
  }
}

export function fetchOrderDetail(id: Id, view: OrderView): Promise<Order> {
  return get('app/trade/order/detail', { id, view })
}

export function fetchOrderTimeline(
  id: Id,
  view: OrderView,
): Promise<PageAnswer<OrderTimelineEntry> | OrderTimelineEntry[] | null> {
  return get('app/trade/order/timeline', { id, view })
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

export function checkOrderPaid(chargeNo: string): Promise<{ paid?: boolean } | null> {
  return get('app/trade/order/pay/check', { chargeNo })
}

export function submitOrderReview(review: OrderReview): Promise<unknown> {
  return post('app/trade/order/review', review)
}
