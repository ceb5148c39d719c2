import type { ListingSummary } from '@/api/products'
import { formatDecimal2 } from '@/core/format/numbers'

/** The name of the category, or of the one above it. Names that only repeat the title are skipped. */
export function categoryChip({ variety, categoryName, categoryParentName }: ListingSummary): string {
  const names = [categoryName, categoryParentName].map((name) => name?.trim())
  return names.find((name) => name && name !== variety?.trim()) ?? ''
}

export function specAndStock({ spec, quantityMode, remainingQuantity, quantity, unit }: ListingSummary): string {
  const left = quantityMode === 'unlimited' ? null : (remainingQuantity ?? quantity)
  const stock = left == null ? '' : `余 ${formatDecimal2(left)}${unit ?? ''}`
  return [spec, stock].filter(Boolean).join(' · ')
}
