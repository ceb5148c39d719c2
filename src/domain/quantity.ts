import { type Numeric, isEmptyValue, trimNumberText } from '@/core/format/numbers'
import { QUANTITY_MODE } from './trade-const'

interface Quantified {
  quantityMode?: string | null
  /** The quantity with its unit, such as "2000斤". */
  quantityText?: string | null
  quantity?: Numeric
  unit?: string | null
  /** How many kinds of goods there are. */
  itemCount?: Numeric
}

/** The quantity of an order or quote. '' if it is not known. */
export function dealQuantityText({ quantityMode, quantityText, quantity, unit, itemCount }: Quantified): string {
  if (quantityMode === QUANTITY_MODE.UNLIMITED) return '不限量'
  if (quantityText) return quantityText
  if (!isEmptyValue(quantity)) return `${trimNumberText(quantity, 3)}${unit ?? ''}`
  return Number(itemCount) > 1 ? `${itemCount} 种规格` : ''
}
