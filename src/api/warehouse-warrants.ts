import type { Figure } from '@/core/format/numbers'
import type { Id } from '@/core/format/id'
import type { Page, Paging } from '@/core/data/use-paged-list'
import { getList, getPage } from './lists'
import type { StockBatch } from './stock'

// What a merchant has in the market's own store: each batch has a receipt, here called a warrant.

export interface WarehouseWarrant {
  warrantId: Id
  warrantNo?: string | null
  /** A code of `WAREHOUSE_WARRANT_STATUS`. */
  bizStatus?: Figure
  cargoName?: string | null
  specText?: string | null
  quantity?: Figure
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

/** Those against which goods can be fetched. */
export function listPickableWarrants(): Promise<StoredBatch[]> {
  return getList('app/warehouse/warrant/pickable')
}

export function listStoredBatches(): Promise<StoredBatch[]> {
  return getList('app/warehouse/third/stock')
}

/** A batch as the keeper has counted it. */
export interface CountedBatch {
  itemId: Id
  cargoName?: string | null
  /** Below 0: less than there should be. */
  diffQuantity?: Figure
  unitName?: string | null
  /** The number of the count. */
  stNo?: string | null
  whName?: string | null
  locationNo?: string | null
  bookQuantity?: Figure
  actualQuantity?: Figure
  batchNo?: string | null
  diffReason?: string | null
  confirmTime?: string | null
}

export function listCountedBatches(onlyDiff: boolean): Promise<CountedBatch[]> {
  return getList('app/warehouse/third/stocktake', { onlyDiff })
}
