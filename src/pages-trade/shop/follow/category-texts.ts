/*
 * Writes a rate of change with an arrow, and a stock in tons.
 */
import { dailyChange } from '@/components/trade/daily-change'
import { type Numeric, kgToTonText, toNumberOrNull } from '@/core/format/numbers'

/** 1.5 reads "↑1.50%". */
export function changeText(rate: Numeric): string {
  const { text, tone } = dailyChange(rate)
  // Without a tone there is no arrow, as for 持平.
  return `${tone ? { up: '↑', down: '↓' }[tone] : ''}${text}`
}

/** 在售 0.8 吨; '' if nothing is on sale. */
export function onSaleText(kilograms: Numeric): string {
  return (toNumberOrNull(kilograms) ?? 0) > 0 ? `在售 ${kgToTonText(kilograms)} 吨` : ''
}
