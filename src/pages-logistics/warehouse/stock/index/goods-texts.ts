/*
 * Selects the stock batches of a room or keyword and describes them in short texts. A room is
 * matched through its own ID and those of its slots, before the keyword is applied. Filtering
 * keeps the incoming order, so a list passed through latestFirst stays sorted.
 */
import type { StockBatch } from '@/api/stock'
import type { OwnSite } from '@/api/warehouses'
import { includesId } from '@/core/id'
import { compareCodes } from '@/core/text'
import { commonUnit, distinct, sumQuantities } from '@/domain/warehouse'
import { STOCK_STATUS } from '@/domain/warehouse-const'

/** In a room, its slots included. */
export function batchesIn(site: OwnSite, batches: readonly StockBatch[]): StockBatch[] {
  // A room with ID 2 and a slot 21 gives [2, 21], so goods stored in the slot count as stored in
  // the room.
  const ids = [site, ...site.slots].map(({ locationId }) => locationId)
  return batches.filter(({ locationId }) => includesId(ids, locationId ?? ''))
}

export function latestFirst(batches: readonly StockBatch[]): StockBatch[] {
  // The copy protects the caller's array from the in-place sort.
  return [...batches].sort((a, b) => compareCodes(String(b.stockId), String(a.stockId)))
}

export function findBatches(batches: readonly StockBatch[], keyword: string, site?: OwnSite): readonly StockBatch[] {
  const word = keyword.trim().toLowerCase()
  const own = site ? batchesIn(site, batches) : batches
  // A blank keyword filters nothing. Without a site, the caller then gets back the very array it
  // passed in.
  if (!word) return own
  return own.filter(({ cargoName, batchNo, locationNo, specText, originName }) =>
    [cargoName, batchNo, locationNo, specText, originName].filter(Boolean).join(' ').toLowerCase().includes(word),
  )
}

export function batchNumbersText(batches: readonly StockBatch[]): string {
  // Counts different batch numbers, not stock records: two records with the same number count
  // once.
  return `${distinct(batches.map(({ batchNo }) => batchNo)).length} 个批次`
}

export function goodsTexts(batches: readonly StockBatch[], whNameOf: (batch: StockBatch) => string | null | undefined) {
  const isTouched = batches.some(({ stockStatus }) => Number(stockStatus) === 2)
  const warehouses = distinct(batches.map(whNameOf))
  // Batches without a slot number add nothing to this count.
  const slots = distinct(batches.map(({ locationNo }) => locationNo))
  const origins = distinct(batches.map(({ originName }) => originName))
  return {
    status: STOCK_STATUS[isTouched ? 2 : 1],
    places: `${warehouses.length} 个仓 · ${slots.length} 个货位 · ${batchNumbersText(batches)}`,
    origin: origins.length ? `产地 ${origins.join('、')}` : '',
  }
}

export function siteStockSummary(batches: readonly StockBatch[]): string {
  if (!batches.length) return '暂无货物'
  // A sum needs one unit for the whole room. Without it, the text falls back to the number of
  // records.
  const unit = commonUnit(batches)
  if (!unit) return `${batches.length} 个批次`
  return `${batches.length} 批 · ${sumQuantities(batches.map(({ availQuantity }) => availQuantity))}${unit}`
}
