import type { Figure } from '@/core/format'
import { ORDER_SOURCE, ORDER_STATUS } from './trade-const'

interface PricedOrder {
  status?: number | null
  sourceType?: number | null
  goodsAmount?: Figure
  unitPrice?: Figure
  items?: readonly { unitPrice?: Figure }[] | null
}

/** Its goods were listed without a price, and nobody has named one since. */
export function lacksPrice({ status, sourceType, goodsAmount, unitPrice, items }: PricedOrder): boolean {
  const isOpen = status === ORDER_STATUS.PENDING && sourceType === ORDER_SOURCE.LISTING
  return isOpen && ![goodsAmount, unitPrice, items?.[0]?.unitPrice].some((figure) => Number(figure) > 0)
}
