import { dailyChange } from '@/components/trade/daily-change'
import { type Figure, kgToTonText, toNumberOrNull } from '@/core/format/numbers'

/** 1.5 reads "↑1.50%". */
export function changeText(rate: Figure): string {
  const { text, tone } = dailyChange(rate)
  return `${tone ? { up: '↑', down: '↓' }[tone] : ''}${text}`
}

/** '' if nothing is on sale. */
export function onSaleText(kilograms: Figure): string {
  return (toNumberOrNull(kilograms) ?? 0) > 0 ? `在售 ${kgToTonText(kilograms)} 吨` : ''
}
