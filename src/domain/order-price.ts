import { type Numeric, isEmptyValue } from '@/core/format/numbers'
import { ORDER_SOURCE, ORDER_STATUS } from './trade-const'

interface PricedOrder {
  status?: number | null
  sourceType?: number | null
  goodsAmount?: Numeric
  unitPrice?: Numeric
  amount?: Numeric
  freightAmount?: Numeric
  items?: readonly { unitPrice?: Numeric }[] | null
}

/** Whether buyer and seller can still change the price: the order is pending, and its goods come from a listing. */
export function isPriceNegotiable({ status, sourceType }: PricedOrder): boolean {
  return status === ORDER_STATUS.PENDING && sourceType === ORDER_SOURCE.LISTING
}

/**
 * Whether the price has yet to be agreed, because the goods were listed without one. Some orders only have a total. It
 * contains a price for the goods if it is more than the freight.
 */
export function lacksPrice(order: PricedOrder): boolean {
  const { goodsAmount, unitPrice, items, amount, freightAmount } = order
  const named = [goodsAmount, unitPrice, items?.[0]?.unitPrice].filter((figure) => !isEmptyValue(figure))
  const hasPrice = named.length
    ? named.some((figure) => Number(figure) > 0)
    : Number(amount) > Number(freightAmount ?? 0)
  return isPriceNegotiable(order) && !hasPrice
}
