import { type Figure, formatAmountGrouped, toNumberOrNull } from '@/core/format/numbers'

/** 1,234.50; what is missing is nothing. */
export function amountText(amount: Figure): string {
  return formatAmountGrouped(numberOf(amount))
}

export function numberOf(figure: Figure): number {
  return toNumberOrNull(figure) ?? 0
}

/** A share in whole per cent. */
export function percentOf(ratio: Figure): number {
  return Math.min(Math.max(Math.round(numberOf(ratio)), 0), 100)
}

/** A change against the period before: "▲ +12.5%". No change counts as a rise. */
export function changeText(change: Figure): string {
  const number = toNumberOrNull(change)
  if (number === null) return '—'
  return number < 0 ? `▼ ${number.toFixed(1)}%` : `▲ +${number.toFixed(1)}%`
}

export function changeDirection(change: Figure): 'up' | 'down' | '' {
  const number = toNumberOrNull(change)
  if (number === null) return ''
  return number < 0 ? 'down' : 'up'
}
