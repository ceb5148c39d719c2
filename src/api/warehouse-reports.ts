import type { Figure } from '@/core/format/numbers'
import type { Id } from '@/core/format/id'
import { get } from '@/core/request/request'
import { getList } from './lists'
import type { Warehouse } from './warehouses'

/** Days; all time without them. */
interface Period {
  startTime?: string
  endTime?: string
}

/** Nothing else tells the rows of a report apart. */
async function getReport<Row extends object>(path: string, query: object) {
  const rows = await getList<Row>(path, query)
  return rows.map((row, id) => ({ ...row, id }))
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

export function fetchStockReport<Key extends keyof StockReportRows>(key: Key, period?: Period) {
  return getReport<StockReportRows[Key]>('app/warehouse/admin/report', { key, ...period })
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
export function fetchMarketReport(query: Period & { key: MarketReportKey; whId?: Id }) {
  return getReport<MarketReportRow>('app/warehouse/market/report', query)
}
