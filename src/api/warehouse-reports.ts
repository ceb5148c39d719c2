import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import { get } from '@/core/request/request'
import { getList } from './lists'
import type { Warehouse } from './warehouses'

/** The first and last day. Without them, the report covers all time. */
interface Period {
  startTime?: string
  endTime?: string
}

/** Fetches the rows of a report. The index of a row becomes its id, because nothing else in it is unique. */
async function getReport<Row extends object>(path: string, query: object) {
  const rows = await getList<Row>(path, query)
  return rows.map((row, id) => ({ ...row, id }))
}

export interface StorageFigures {
  baseTotal?: Numeric
  availTotal?: Numeric
  stockBatchCount?: Numeric
}

// ---- the stock of the user's company. For a keeper, all stock in their warehouse. Quantities are in 斤.

export function fetchStockFigures(): Promise<StorageFigures | null> {
  return get('app/warehouse/admin/board')
}

export interface StockReportRows {
  stock: { cargoName?: string | null; baseQuantity?: Numeric }
  inout: { statDate?: string | null; inQuantity?: Numeric; outQuantity?: Numeric }
  turnover: { ageRange?: string | null; batchCount?: Numeric; quantity?: Numeric }
  loss: {
    cargoName?: string | null
    statDate?: string | null
    batchNo?: string | null
    lossQuantity?: Numeric
    /** How much more was counted than the records say. */
    overageQuantity?: Numeric
  }
}

export function fetchStockReport<Key extends keyof StockReportRows>(key: Key, period?: Period) {
  return getReport<StockReportRows[Key]>('app/warehouse/admin/report', { key, ...period })
}

// ---- the stock of the whole market

export function listMarketWarehouses(): Promise<Warehouse[]> {
  return getList('app/warehouse/market/warehouses')
}

/** Quantities are in tonnes. */
export function fetchMarketFigures(whId?: Id): Promise<StorageFigures | null> {
  return get('app/warehouse/market/board', { whId })
}

/** 'op': the work of the keepers. 'billing': storage fees. */
export type MarketReportKey = keyof StockReportRows | 'op' | 'billing'
export type MarketReportRow = Readonly<Record<string, Numeric>>

/** The back end sends 500 rows at most. */
export function fetchMarketReport(query: Period & { key: MarketReportKey; whId?: Id }) {
  return getReport<MarketReportRow>('app/warehouse/market/report', query)
}
