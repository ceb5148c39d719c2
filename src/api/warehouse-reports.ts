import type { Figure } from '@/core/format'
import type { Id } from '@/core/id'
import { get } from '@/core/request'
import { getList } from './lists'
import type { Warehouse } from './warehouses'

/** Days; all time without them. */
interface Period {
  startTime?: string
  endTime?: string
}

export interface StorageFigures {
  baseTotal?: Figure
  availTotal?: Figure
  stockBatchCount?: Figure
}

// ---- of one's own, or of all that a keeper is responsible for; in 斤

export function fetchStockFigures(): Promise<StorageFigures | null> {
  return get('app/warehouse/admin/board')
}

export interface StockReportRows {
  stock: { cargoName?: string | null; baseQuantity?: Figure }
  inout: { statDate?: string | null; inQuantity?: Figure; outQuantity?: Figure }
  turnover: { ageRange?: string | null; batchCount?: Figure; quantity?: Figure }
  loss: {
    cargoName?: string | null
    statDate?: string | null
    batchNo?: string | null
    lossQuantity?: Figure
    /** More was counted than there should be. */
    overageQuantity?: Figure
  }
}

export function fetchStockReport<Key extends keyof StockReportRows>(
  key: Key,
  period?: Period,
): Promise<StockReportRows[Key][]> {
  return getList('app/warehouse/admin/report', { key, ...period })
}

// ---- of the whole market; in tonnes

export function listMarketWarehouses(): Promise<Warehouse[]> {
  return getList('app/warehouse/market/warehouses')
}

export function fetchMarketFigures(whId?: Id): Promise<StorageFigures | null> {
  return get('app/warehouse/market/board', { whId })
}

export type MarketReportKey = keyof StockReportRows | 'op' | 'billing'
export type MarketReportRow = Readonly<Record<string, Figure>>

/** The latest 500 rows at the most. */
export function fetchMarketReport(query: Period & { key: MarketReportKey; whId?: Id }): Promise<MarketReportRow[]> {
  return getList('app/warehouse/market/report', query)
}
