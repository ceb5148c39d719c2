import type { PriceBoardRow, PriceTopRow } from '@/api/prices'
import { dayText } from '@/core/format/days'
import type { Figure } from '@/core/format/numbers'
import { pricePerJinByRatio } from '@/domain/units'

export function toPriceBoardRow(row: PriceTopRow): PriceBoardRow {
  return {
    variety: row.productName ?? row.variety,
    grade: row.grade,
    unit: row.unitName || row.unit || '斤',
    unitRatio: row.unitRatio,
    price: row.price ?? row.mediumPrice,
    low: row.low ?? row.lowPrice,
    medium: row.medium ?? row.mediumPrice,
    high: row.high ?? row.highPrice,
    changeRate: row.changeRate,
    change: row.change,
  }
}

/** As the board's head says, unless the row tells otherwise. */
function isByJin({ unit, unitRatio }: PriceBoardRow) {
  return unit?.trim() ? unit.trim() === '斤' : !unitRatio
}

/** Kilograms that the row's prices are for. */
export function priceRowRatio(row: PriceBoardRow): Figure {
  return isByJin(row) ? 0.5 : (row.unitRatio ?? 1)
}

/** What a row's prices are for, where that is not a jin as the board's head says. */
export function priceRowUnit(row: PriceBoardRow): string {
  return row.unit && !isByJin(row) ? `元/${row.unit}` : ''
}

export function priceRowSubline(row: PriceBoardRow): string {
  const perJin = isByJin(row) ? '' : pricePerJinByRatio(row.price, row.unitRatio)
  return [row.grade, perJin && `≈${perJin} 元/斤`].filter(Boolean).join(' · ')
}

/** Against yesterday, in per cent. */
export function priceChangeValue({ changeRate, change }: PriceBoardRow): number {
  return Number(changeRate ?? change) || 0
}

/** "12-30" in the year itself, else "2026-12-30"; '' for what is no date. */
export function boardDateText(quoteDate: string | number | null | undefined, today = dayText()): string {
  const [date = '', year] = /^(\d{4})-\d\d-\d\d/.exec(String(quoteDate ?? '').trim() || today) ?? []
  return year === today.slice(0, 4) ? date.slice(5) : date
}
