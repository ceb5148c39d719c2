import { type Figure, isEmptyValue, trimNumberText } from '@/core/format/numbers'
import { QUANTITY_MODE } from '@/domain/trade-const'

interface Quantified {
  quantityMode?: string | null
  /** In words. */
  quantityText?: string | null
  quantity?: Figure
  unit?: string | null
  /** How many kinds of goods there are. */
  itemCount?: Figure
}

/** How much an order or quote is about; '' where nothing tells. */
export function dealQuantityText({ quantityMode, quantityText, quantity, unit, itemCount }: Quantified): string {
  if (quantityMode === QUANTITY_MODE.UNLIMITED) return '不限量'
  if (quantityText) return quantityText
  if (!isEmptyValue(quantity)) return `${trimNumberText(quantity, 3)}${unit ?? ''}`
  return Number(itemCount) > 1 ? `${itemCount} 种规格` : ''
}
