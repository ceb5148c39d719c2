import type { StockReportRows } from '@/api/warehouse-reports'
import { groupBy } from '@/core/format/group-by'
import { sumQuantities } from '@/domain/warehouse'

/** The total quantity of each product, the largest first. The id '' is for goods without a name. */
export function goodsTotals(rows: readonly StockReportRows['stock'][]): { id: string; quantity: number }[] {
  return groupBy(rows, ({ cargoName }) => cargoName || '')
    .map(([id, own]) => ({ id, quantity: sumQuantities(own.map(({ baseQuantity }) => baseQuantity)) }))
    .sort((a, b) => b.quantity - a.quantity)
}

export interface DayTotals {
  /** YYYY-MM-DD, or '' for rows without a date. */
  id: string
  /** The quantity that came in on that day, in 斤. */
  came: number
  /** The quantity that left on that day, in 斤. */
  left: number
}

/** The totals of each day, the latest first. */
export function dayTotals(rows: readonly StockReportRows['inout'][]): DayTotals[] {
  return groupBy(rows, ({ statDate }) => (statDate || '').slice(0, 10))
    .map(([id, own]) => ({
      id,
      came: sumQuantities(own.map(({ inQuantity }) => inQuantity)),
      left: sumQuantities(own.map(({ outQuantity }) => outQuantity)),
    }))
    .sort((a, b) => (a.id < b.id ? 1 : -1))
}
