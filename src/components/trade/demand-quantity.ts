import type { PublicDemand } from '@/api/purchases'
import { formatDecimal2, isEmptyValue } from '@/core/format/numbers'
import { QUANTITY_MODE } from '@/domain/trade-const'

/** The back end has two codes for an unlimited quantity: "unlimited" and 2. */
const UNLIMITED: readonly string[] = [QUANTITY_MODE.UNLIMITED, '2']

type Quantity = Pick<PublicDemand, 'quantityText' | 'quantityMode' | 'quantity' | 'unit'>

export function isUnlimited({ quantityMode }: Pick<PublicDemand, 'quantityMode'>): boolean {
  return UNLIMITED.includes(String(quantityMode))
}

/** How much the buyer needs; `missing` if the buyer has not said it. */
export function demandQuantityText(demand: Quantity, missing: string): string {
  const { quantityText, quantity, unit } = demand
  if (quantityText) return quantityText
  if (isUnlimited(demand)) return '不限量'
  return isEmptyValue(quantity) ? missing : `${formatDecimal2(quantity)}${unit ?? ''}`
}
