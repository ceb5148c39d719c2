/*
 * Describes an order's goods in one line; || lets an empty summary or list fall through.
 */
import type { TillpayOrder } from '@/api/tillpay-orders'

/** 菠菜 326.5kg，芹菜 20kg */
export function goodsText({ goodsSummary, items }: TillpayOrder): string {
  const lines = items?.map(({ productName, quantity, unit }) => `${productName ?? ''} ${quantity ?? ''}${unit ?? ''}`)
  return goodsSummary || lines?.join('，') || '查看商品明细'
}
