import type { PriceBoardRow, PriceTopRow } from '@/api/prices'
import { dayText } from '@/core/format/days'
import type { Numeric } from '@/core/format/numbers'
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

/** Whether the prices are per 斤 (half a kilogram). That is the default: a row can name another unit or ratio. */
function isByJin({ unit, unitRatio }: PriceBoardRow) {
  return unit?.trim() ? unit.trim() === '斤' : !unitRatio
}

/** The quantity that a row's prices are for, in kg: 0.5 for 斤. */
export function priceRowRatio(row: PriceBoardRow): Numeric {
  return isByJin(row) ? 0.5 : (row.unitRatio ?? 1)
}

/** The unit of a row's prices, such as 元/箱; '' for 元/斤, which the header of the board names already. */
export function priceRowUnit(row: PriceBoardRow): string {
  return row.unit && !isByJin(row) ? `元/${row.unit}` : ''
}

export function priceRowSubline(row: PriceBoardRow): string {
  const perJin = isByJin(row) ? '' : pricePerJinByRatio(row.price, row.unitRatio)
  return [row.grade, perJin && `≈${perJin} 元/斤`].filter(Boolean).join(' · ')
}

/** The change since yesterday, in per cent. */
export function priceChangeValue({ changeRate, change }: PriceBoardRow): number {
  return Number(changeRate ?? change) || 0
}

/** "12-30" in the current year, else "2026-12-30". A missing date counts as today; '' for an invalid one. */
export function boardDateText(quoteDate: string | number | null | undefined, today = dayText()): string {
  const [date = '', year] = /^(\d{4})-\d\d-\d\d/.exec(String(quoteDate ?? '').trim() || today) ?? []
  return year === today.slice(0, 4) ? date.slice(5) : date
}
