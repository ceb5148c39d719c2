import type { Order } from '@/api/orders'
import { isQuoteOrder } from '@/components/trade/order-texts'
import type { Id } from '@/core/format/id'
import { lacksPrice } from '@/domain/order-price'
import { ORDER_SOURCE } from '@/domain/trade-const'

/** Whether this is an id. The back end sends 0 if there is none. */
export function isRealId(id: Id | null | undefined): boolean {
  return Boolean(id) && String(id) !== '0'
}

/**
 * The buttons on the card of an order, the most important first. The card shows two of them, and the others behind 更多.
 * The page of the order has further actions.
 */
export function cardActions(order: Order, isSeller: boolean) {
  const { sourceType, productId } = order
  const isBuyable = !isSeller && isRealId(productId)
  const isDrawnUp = sourceType === ORDER_SOURCE.AGREEMENT || sourceType === ORDER_SOURCE.STALL
  const actions = [
    [order.canConfirm || order.canConfirmQuote, 'confirm', '去确认', 'main'],
    [isSeller && lacksPrice(order), 'price', '去报价', 'main'],
    [order.canBuyerConfirm, 'buyer-confirm', '确认本期履约', 'main'],
    [order.canDeliver, 'deliver', '去发货', 'main'],
    [order.canReceive, 'receive', '确认收货', 'main'],
    [order.canReview, 'review', '去评价', 'main'],
    [order.canPay, 'pay', '去支付', 'main'],
    [order.canCallTruck, 'truck', isDrawnUp ? '代叫车' : '叫车', 'plain'],
    [isBuyable, 'cart', '加入意向', 'second'],
    [isBuyable, 'rebuy', '再买一单', 'second'],
    [order.canCancel, 'cancel', isQuoteOrder(order) ? '取消报价' : '取消订单', 'plain'],
  ] as const
  return actions.filter(([isPossible]) => isPossible).map(([, key, label, weight]) => ({ key, label, weight }))
}

export type CardAction = ReturnType<typeof cardActions>[number]
