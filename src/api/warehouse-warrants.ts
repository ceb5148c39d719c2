import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import { getList, getPage } from './lists'
import type { StockBatch } from './stock'

// A merchant's goods in the market's own warehouse. Each batch has a receipt, which is called a warrant.

export interface WarehouseWarrant {
  warrantId: Id
  warrantNo?: string | null
  /** A code of `WAREHOUSE_WARRANT_STATUS`. */
  bizStatus?: Numeric
  cargoName?: string | null
  specText?: string | null
  quantity?: Numeric
  unitName?: string | null
  whName?: string | null
  locationNo?: string | null
  batchNo?: string | null
  inboundNo?: string | null
  issueDate?: string | null
}

export function listMyWarrants({ page, pageSize }: Paging): Promise<Page<WarehouseWarrant>> {
  return getPage('app/warehouse/warrant/mine', { pageNum: page, pageSize }, { unwrap: false })
}

export interface StoredBatch extends StockBatch {
  warrantNo?: string | null
}

/** The batches that the merchant can pick up. */
export function listPickableWarrants(): Promise<StoredBatch[]> {
  return getList('app/warehouse/warrant/pickable')
}

export function listStoredBatches(): Promise<StoredBatch[]> {
  return getList('app/warehouse/third/stock')
}

/** A batch in a stock count by the warehouse keeper. */
export interface CountedBatch {
  itemId: Id
  cargoName?: string | null
  /** Negative if goods are missing. */
  diffQuantity?: Numeric
  unitName?: string | null
  /** The number of the stock count. */
  stNo?: string | null
  whName?: string | null
  locationNo?: string | null
  bookQuantity?: Numeric
  actualQuantity?: Numeric
  batchNo?: string | null
  diffReason?: string | null
  confirmTime?: string | null
}

export function listCountedBatches(onlyDiff: boolean): Promise<CountedBatch[]> {
  return getList('app/warehouse/third/stocktake', { onlyDiff })
}
