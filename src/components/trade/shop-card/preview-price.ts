import type { ShopProductPreview } from '@/api/shops'
import { formatAmount } from '@/core/format/numbers'
import { pricePerJin } from '@/domain/units'

/** The price on the picture of goods. Per 斤 if that can be worked out. */
export function previewPrice({ listPrice, baseUnitRatio, unit }: ShopProductPreview): string {
  if (!Number(listPrice)) return '面议'
  const perJin = pricePerJin(listPrice, baseUnitRatio, unit)
  if (perJin > 0) return `${formatAmount(perJin)}元/斤`
  return `${formatAmount(listPrice)}元${unit ? `/${unit}` : ''}`
}
