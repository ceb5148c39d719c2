import { type Figure, isEmptyValue } from '@/core/format/numbers'
import { ORDER_SOURCE, ORDER_STATUS } from './trade-const'

interface PricedOrder {
  status?: number | null
  sourceType?: number | null
  goodsAmount?: Figure
  unitPrice?: Figure
  amount?: Figure
  freightAmount?: Figure
  items?: readonly { unitPrice?: Figure }[] | null
}

/** Of goods that were listed: either side may still name another price. */
export function isHaggledOver({ status, sourceType }: PricedOrder): boolean {
  return status === ORDER_STATUS.PENDING && sourceType === ORDER_SOURCE.LISTING
}

/** Its goods were listed without a price, and nobody has named one since. Some answers name the sum alone. */
export function lacksPrice(order: PricedOrder): boolean {
  const { goodsAmount, unitPrice, items, amount, freightAmount } = order
  const named = [goodsAmount, unitPrice, items?.[0]?.unitPrice].filter((figure) => !isEmptyValue(figure))
  const hasPrice = named.length
    ? named.some((figure) => Number(figure) > 0)
    : Number(amount) > Number(freightAmount ?? 0)
  return isHaggledOver(order) && !hasPrice
}
