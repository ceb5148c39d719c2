import type { Figure } from '@/core/format'
import { ORDER_STATUS } from './trade-const'

interface PricedOrder {
  status?: number | null
  sourceType?: number | null
  goodsAmount?: Figure
  unitPrice?: Figure
  items?: readonly { unitPrice?: Figure }[] | null
}

/** Its goods were listed without a price, and nobody has named one since. */
export function lacksPrice({ status, sourceType, goodsAmount, unitPrice, items }: PricedOrder): boolean {
  const figures = [goodsAmount, unitPrice, items?.[0]?.unitPrice]
  return status === ORDER_STATUS.PENDING && sourceType === 1 && !figures.some((figure) => Number(figure) > 0)
}
