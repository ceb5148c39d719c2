/*
 * Orders and searches stock batches and sums them up in short texts. findBatches keeps the order
 * it is given, so callers sort with latestFirst beforehand. The two summary functions take batches
 * that are already selected.
 */
import type { StockBatch } from '@/api/stock'
import type { OwnSite } from '@/api/warehouses'
import { batchesAt } from '@/components/warehouse/places'
import { batchNumbersText, placesText } from '@/components/warehouse/stock-texts'
import { compareCodes } from '@/core/format/text'
import { sharedUnit, distinct, sumQuantities } from '@/domain/warehouse'
import { STOCK_STATUS } from '@/domain/warehouse-const'

export function latestFirst(batches: readonly StockBatch[]): StockBatch[] {
  // Sorts a copy, since sort would reorder the caller's array. Swapping b and a puts the highest
  // stockId first.
  return [...batches].sort((a, b) => compareCodes(String(b.stockId), String(a.stockId)))
}

export function findBatches(batches: readonly StockBatch[], keyword: string, site?: OwnSite): readonly StockBatch[] {
  const word = keyword.trim().toLowerCase()
  const own = site ? batchesAt(site, site.slots, batches) : batches
  if (!word) return own
  // The fields are matched as one text, so a keyword can span neighbours: "苹果 pg1230" finds a
  // batch with that name and number. Missing fields leave no gap.
  return own.filter(({ cargoName, batchNo, locationNo, specText, originName }) =>
    [cargoName, batchNo, locationNo, specText, originName].filter(Boolean).join(' ').toLowerCase().includes(word),
  )
}

export function goodsTexts(batches: readonly StockBatch[], whNameOf: (batch: StockBatch) => string | null | undefined) {
  // One partly shipped batch is enough to give all the goods that status.
  const isPartlyShipped = batches.some(({ stockStatus }) => Number(stockStatus) === 2)
  const origins = distinct(batches.map(({ originName }) => originName))
  return {
    status: STOCK_STATUS[isPartlyShipped ? 2 : 1],
    places: `${placesText(batches, whNameOf)} · ${batchNumbersText(batches)}`,
    origin: origins.length ? `产地 ${origins.join('、')}` : '',
  }
}

export function siteStockSummary(batches: readonly StockBatch[]): string {
  if (!batches.length) return '暂无货物'
  const unit = sharedUnit(batches)
  // Quantities in different units can't be added, so only the batches are counted.
  if (!unit) return `${batches.length} 个批次`
  return `${batches.length} 批 · ${sumQuantities(batches.map(({ availQuantity }) => availQuantity))}${unit}`
}
