import type { PublicDemand } from '@/api/purchases'
import { formatDecimal2, isEmptyValue } from '@/core/format/numbers'
import { QUANTITY_MODE } from '@/domain/trade-const'

/** As lists name it, and as the form's code. */
const UNLIMITED: readonly string[] = [QUANTITY_MODE.UNLIMITED, '2']

type Quantity = Pick<PublicDemand, 'quantityText' | 'quantityMode' | 'quantity' | 'unit'>

export function isUnlimited({ quantityMode }: Pick<PublicDemand, 'quantityMode'>): boolean {
  return UNLIMITED.includes(String(quantityMode))
}

/** How much a buyer looks for; `missing` when he has not said it. */
export function demandQuantityText(demand: Quantity, missing: string): string {
  const { quantityText, quantity, unit } = demand
  if (quantityText) return quantityText
  if (isUnlimited(demand)) return '不限量'
  return isEmptyValue(quantity) ? missing : `${formatDecimal2(quantity)}${unit ?? ''}`
}
