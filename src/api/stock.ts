import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { RequestOptions } from '@/core/request/request'
import { getList } from './lists'

/** Goods at one place in a warehouse. */
export interface StockBatch {
  stockId: Id
  whId?: Id | null
  whName?: string | null
  /** The id of a slot, or of a whole room. */
  locationId?: Id | null
  locationNo?: string | null
  cargoName?: string | null
  productNo?: string | null
  specText?: string | null
  /** A code of `QUALITY_LEVEL`. */
  qualityLevel?: Numeric
  originName?: string | null
  batchNo?: string | null
  quantity?: Numeric
  /** The quantity that can be moved or sold. Pledged and frozen goods don't count. */
  availQuantity?: Numeric
  unitName?: string | null
  /** In tonnes. */
  netWeight?: Numeric
  packageCount?: Numeric
  /** A code of `STOCK_STATUS`. */
  stockStatus?: Numeric
  inTime?: string | null
  storageDays?: Numeric
}

/** The goods in the rooms that the user's company can use now. Rooms that it has sublet are left out. */
export function listMyStock(options?: RequestOptions): Promise<StockBatch[]> {
  return getList('app/warehouse/stock/mine', undefined, options)
}

/** All goods that the user may see, in any warehouse. */
export function listWarehouseStock(): Promise<StockBatch[]> {
  return getList('app/warehouse/stock/list')
}

export interface StockLogEntry {
  logId: Id
  /** A code of `STOCK_LOG_BIZ_TYPE`. */
  bizType?: Numeric
  changeQuantity?: Numeric
  afterQuantity?: Numeric
  operateTime?: string | null
  /** The number of the document that caused the change. */
  bizNo?: string | null
  remark?: string | null
}

/** The history of a batch, latest first. */
export function fetchStockLog(stockId: Id): Promise<StockLogEntry[]> {
  return getList('app/warehouse/stock/log', { stockId })
}

/** Goods of one specification that were added to a batch. */
export interface StockPart {
  specText?: string | null
  quantity?: Numeric
  unitName?: string | null
  /** How many 斤 one `unitName` holds: 2000 for 吨. */
  ratio?: Numeric
  /** The quantity in 斤. */
  jin?: Numeric
}

export function fetchStockParts(stockId: Id): Promise<StockPart[]> {
  return getList('app/warehouse/stock/compose', { stockId })
}
