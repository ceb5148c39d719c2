/*
 * Turns stock batches into display texts and groups them by warehouse. Both quantity functions get
 * their figure from quantityOf, so the split parts and the one-line text agree on which field
 * counts. The age text depends on the current time, which callers can pass in.
 */
import type { StockBatch } from '@/api/stock'
import { groupBy } from '@/core/format/group-by'
import { type Numeric, isEmptyValue } from '@/core/format/numbers'
import { parseTimeMs } from '@/core/format/server-clock'
import { compareCodes } from '@/core/format/text'
import { formatWhDate, formatWhQty } from '@/domain/warehouse'

/** Groups the batches by warehouse. Within each, they are sorted by slot. */
export function batchesByWarehouse(batches: readonly StockBatch[]): [whName: string, batches: StockBatch[]][] {
  // A batch without a slot compares as '' and so comes before the numbered slots.
  const bySlot = (a: StockBatch, b: StockBatch) => compareCodes(a.locationNo ?? '', b.locationNo ?? '')
  return groupBy(batches, ({ whName }) => whName || '仓库未知').map(([whName, own]) => [whName, own.sort(bySlot)])
}

/** The quantity and its unit, from the fields that the batch has. */
function quantityOf({ availQuantity, unitName, netWeight, quantity }: StockBatch): [quantity: Numeric, unit: string] {
  // An available quantity of 0 still counts here. Without a unit it gives way to a positive net
  // weight: { availQuantity: 8, netWeight: 1.5 } gives 1.5吨.
  if (!isEmptyValue(availQuantity) && unitName) return [availQuantity, unitName]
  if (Number(netWeight) > 0) return [netWeight, '吨']
  if (!isEmptyValue(availQuantity)) return [availQuantity, '']
  return [quantity, isEmptyValue(quantity) ? '' : unitName || '']
}

export function stockQtyParts(batch: StockBatch): { number: string; unit: string; packages: string } {
  const [quantity, unit] = quantityOf(batch)
  const packages = Number(batch.packageCount) > 0 ? `${batch.packageCount} 件` : ''
  return { number: formatWhQty(quantity), unit, packages }
}

/** 1.5吨 / 3件 */
export function stockQtyText(batch: StockBatch): string {
  // Asked for again because the formatted number of a missing quantity is "—", which would
  // otherwise stand before the packages: "— / 2件".
  const [quantity] = quantityOf(batch)
  const { number, unit, packages } = stockQtyParts(batch)
  const quantityText = isEmptyValue(quantity) ? '' : `${number}${unit}`
  return [quantityText, packages.replace(' ', '')].filter(Boolean).join(' / ') || '—'
}

const DAY_MS = 86_400_000

/** 入库 12-24 · 库龄 7 天 */
export function stockAgeText({ inTime, storageDays }: StockBatch, now = Date.now()): string {
  // A positive storageDays wins over the age worked out from inTime.
  const days = Number(storageDays) > 0 ? Number(storageDays) : Math.floor((now - parseTimeMs(inTime)) / DAY_MS)
  // Ages of 0 and NaN both fail the comparison, so that part is dropped.
  return [inTime && `入库 ${formatWhDate(inTime).slice(5)}`, days > 0 && `库龄 ${days} 天`].filter(Boolean).join(' · ')
}
