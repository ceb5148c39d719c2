import type { StockBatch } from '@/api/stock'
import type { Id } from '@/core/id'

/** Goods of the stock in a form, and how much of them. */
export type StockLine = ReturnType<typeof stockLineOf>

export function stockLineOf({ stockId, cargoName, specText, batchNo, unitName, ...batch }: StockBatch) {
  return {
    stockId,
    cargoName: cargoName ?? '',
    specText: specText ?? '',
    batchNo: batchNo ?? null,
    unitName: unitName || '斤',
    locationId: batch.locationId as Id,
    locationNo: batch.locationNo ?? '',
    avail: Number(batch.availQuantity) || 0,
    qty: '',
  }
}
