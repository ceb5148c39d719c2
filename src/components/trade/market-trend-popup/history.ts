import type { PriceHistoryRow } from '@/api/variety-prices'
import {
  changeSign,
  changeTone,
  type Numeric,
  formatChangePercent,
  formatIndexValue,
  isEmptyValue,
} from '@/core/format/numbers'
import { pricePerJinByRatio } from '@/domain/units'

export type TrendMode = 'price' | 'index'

export interface TrendDay {
  date: string
  middle: string
  /** Lowest and highest price. */
  range: string
  change: string
  tone: string
}

/**
 * The rows of the table, with prices per 斤. `rows` starts with the newest day. `unitRatio` is the weight in kilograms
 * that a price in `rows` is for.
 */
export function trendDays(rows: readonly PriceHistoryRow[], mode: TrendMode, unitRatio: Numeric): TrendDay[] {
  const perJin = (price: Numeric) => pricePerJinByRatio(price, unitRatio)
  const figureOf = (row?: PriceHistoryRow) => (mode === 'index' ? row?.indexValue : row?.mediumPrice)

  return rows.map((row, index) => {
    const day = row.quoteDate || '—'
    const [low, high] = [perJin(row.lowPrice), perJin(row.highPrice)]
    const change = changeFrom(figureOf(rows[index + 1]), figureOf(row))
    return {
      date: day.length < 10 ? day : day.slice(5, 10),
      middle: mode === 'index' ? formatIndexValue(row.indexValue) : perJin(row.mediumPrice) || '—',
      range: low || high ? `${low || '—'}/${high || '—'}` : '—',
      change: changeText(change),
      tone: change === null ? 'none' : changeTone(change),
    }
  })
}

/** In per cent; null where there is nothing to compare with. */
function changeFrom(before: Numeric, now: Numeric): number | null {
  if (isEmptyValue(now) || !(Number(before) > 0)) return null
  const change = ((Number(now) - Number(before)) / Number(before)) * 100
  return Number.isFinite(change) ? change : null
}

function changeText(change: number | null): string {
  if (change === null) return '--'
  return changeSign(change) === 0 ? '持平' : formatChangePercent(change)
}
