import { type Numeric, formatAmountGrouped, toNumberOrNull } from '@/core/format/numbers'

/** 1,234.50; a missing amount reads 0.00. */
export function amountText(amount: Numeric): string {
  return formatAmountGrouped(numberOf(amount))
}

export function numberOf(figure: Numeric): number {
  return toNumberOrNull(figure) ?? 0
}

/** A share in whole per cent, from 0 to 100. */
export function percentOf(ratio: Numeric): number {
  return Math.min(Math.max(Math.round(numberOf(ratio)), 0), 100)
}

/** The change from the previous period, such as "▲ +12.5%"; "—" if unknown. 0 is shown as a rise. */
export function changeText(change: Numeric): string {
  const number = toNumberOrNull(change)
  if (number === null) return '—'
  return number < 0 ? `▼ ${number.toFixed(1)}%` : `▲ +${number.toFixed(1)}%`
}

export function changeDirection(change: Numeric): 'up' | 'down' | '' {
  const number = toNumberOrNull(change)
  if (number === null) return ''
  return number < 0 ? 'down' : 'up'
}
