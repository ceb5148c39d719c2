import type { Figure } from '@/core/format/numbers'
import type { Id } from '@/core/format/id'
import type { RequestOptions } from '@/core/request/request'
import { getList } from './lists'

/** Goods that lie at one place. */
export interface StockBatch {
  stockId: Id
  whId?: Id | null
  whName?: string | null
  /** Of a slot, or of a whole room. */
  locationId?: Id | null
  locationNo?: string | null
  cargoName?: string | null
  productNo?: string | null
  specText?: string | null
  /** A code of `QUALITY_LEVEL`. */
  qualityLevel?: Figure
  originName?: string | null
  batchNo?: string | null
  quantity?: Figure
  /** Without what is pledged or frozen. */
  availQuantity?: Figure
  unitName?: string | null
  /** In tonnes. */
  netWeight?: Figure
  packageCount?: Figure
  /** A code of `STOCK_STATUS`. */
  stockStatus?: Figure
  inTime?: string | null
  storageDays?: Figure
}

/** All that lies in the user's own rooms. */
export function listMyStock(options?: RequestOptions): Promise<StockBatch[]> {
  return getList('app/warehouse/stock/mine', undefined, options)
}

/** All that the user may see, wherever it lies. */
export function listWarehouseStock(): Promise<StockBatch[]> {
  return getList('app/warehouse/stock/list')
}

export interface StockLogEntry {
  logId: Id
  /** A code of `STOCK_LOG_BIZ_TYPE`. */
  bizType?: Figure
  changeQuantity?: Figure
  /** What lay there afterwards. */
  afterQuantity?: Figure
  operateTime?: string | null
  /** The number of the document. */
  bizNo?: string | null
  remark?: string | null
}

/** What has happened to a batch, the latest first. */
export function fetchStockLog(stockId: Id): Promise<StockLogEntry[]> {
  return getList('app/warehouse/stock/log', { stockId })
}

/** Goods of one spec that have come into a batch. */
export interface StockPart {
  specText?: string | null
  quantity?: Figure
  unitName?: string | null
  /** 斤 in a unit. */
  ratio?: Figure
  /** The quantity in 斤. */
  jin?: Figure
}

export function fetchStockParts(stockId: Id): Promise<StockPart[]> {
  return getList('app/warehouse/stock/compose', { stockId })
}
