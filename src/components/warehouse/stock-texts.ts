/*
 * Pure functions that turn cargo, batches and document items into short Chinese display texts,
 * with a dash or nothing in place of missing parts.
 */
import type { StockDocItem } from '@/api/stock-docs'
import { distinct, formatWhQty, type PlaceNames } from '@/domain/warehouse'

interface Named {
  cargoName?: string | null
  specText?: string | null
}

/** 洛川红富士（80毫米，20斤箱） */
export function batchName({ cargoName, specText }: Named): string {
  return `${cargoName || '—'}${specText ? `（${specText}）` : ''}`
}

/** 2 个仓 · 5 个货位 */
export function placesText<Batch extends PlaceNames>(
  batches: readonly Batch[],
  whNameOf: (batch: Batch) => string | null | undefined = ({ whName }) => whName,
): string {
  const slots = distinct(batches.map(({ locationNo }) => locationNo))
  return `${distinct(batches.map(whNameOf)).length} 个仓 · ${slots.length} 个货位`
}

export function batchNumbersText(batches: readonly { batchNo?: string | null }[]): string {
  return `${distinct(batches.map(({ batchNo }) => batchNo)).length} 个批次`
}

/** 2吨 = 4000 斤（损耗 0.5吨） */
export function docItemText({ quantity, unitName, jin, loss }: StockDocItem): string {
  const unit = unitName ?? ''
  // With the unit 斤 the weight would only repeat the quantity, so it is left out, as it is without
  // a unit or a positive `jin`: null becomes 0 and undefined NaN, and neither is greater than 0.
  const weight = unit && unit !== '斤' && Number(jin) > 0 ? ` = ${formatWhQty(jin)} 斤` : ''
  const lost = Number(loss) > 0 ? `（损耗 ${formatWhQty(loss)}${unit || '斤'}）` : ''
  return `${formatWhQty(quantity)}${unit}${weight}${lost}`
}
