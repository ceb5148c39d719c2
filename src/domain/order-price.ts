import type { Figure } from '@/core/format'
import { ORDER_SOURCE, ORDER_STATUS } from './trade-const'

interface PricedOrder {
  status?: number | null
  sourceType?: number | null
  goodsAmount?: Figure
  unitPrice?: Figure
  items?: readonly { unitPrice?: Figure }[] | null
}

/** Of goods that were listed: either side may still name another price. */
export function isHaggledOver({ status, sourceType }: PricedOrder): boolean {
  return status === ORDER_STATUS.PENDING && sourceType === ORDER_SOURCE.LISTING
}

/** Its goods were listed without a price, and nobody has named one since. */
export function lacksPrice(order: PricedOrder): boolean {
  const figures = [order.goodsAmount, order.unitPrice, order.items?.[0]?.unitPrice]
  return isHaggledOver(order) && !figures.some((figure) => Number(figure) > 0)
}
