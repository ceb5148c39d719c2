import type { StockLogEntry, StockPart } from '@/api/stock'
import type { Numeric } from '@/core/format/numbers'
import { formatWhQty, sumQuantities } from '@/domain/warehouse'
import type { Tone } from '@/domain/warehouse-const'

const ADJUSTMENT = 7

/** False for adjustments (调整) of 0, which the log page leaves out. */
export function isShown({ bizType, changeQuantity }: StockLogEntry): boolean {
  return Number(bizType) !== ADJUSTMENT || sumQuantities([changeQuantity]) !== 0
}

const LOG_TONES: Readonly<Record<string, Tone>> = { 1: 'go', 5: 'go', 9: 'go', 2: 'bad', 8: 'bad' }

export function stockLogTone(bizType: Numeric): Tone {
  return LOG_TONES[String(bizType)] ?? ''
}

/** +500斤, +0斤 or -10斤 */
export function changeText(changes: readonly Numeric[], unit: string): string {
  const sum = sumQuantities(changes)
  return `${sum < 0 ? '' : '+'}${sum}${unit}`
}

/** The quantity in its own unit and in 斤: 1.5吨（1吨=2000斤）= 3000斤 */
export function composeQtyText({ quantity, unitName, ratio, jin }: StockPart): string {
  const text = `${formatWhQty(quantity)}${unitName || ''}`
  if (!unitName || unitName === '斤' || !(Number(ratio) > 0)) return text
  return `${text}（1${unitName}=${formatWhQty(ratio)}斤）= ${formatWhQty(jin)}斤`
}
