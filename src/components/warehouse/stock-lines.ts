import { listMyStock, type StockBatch } from '@/api/stock'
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

/** Of a batch. Nothing, when all of it has gone. */
export function freeOf({ stockId }: Pick<StockLine, 'stockId'>, batches: readonly StockBatch[]): number {
  return Number(batches.find((batch) => String(batch.stockId) === String(stockId))?.availQuantity) || 0
}

/** What was free of the goods when they were chosen may be there no more, or the phone has kept it since yesterday. */
export async function followStock(lines: readonly StockLine[]): Promise<void> {
  if (!lines.length) return
  const batches = await listMyStock({ showError: false }).catch(() => null)
  if (batches) for (const line of lines) line.avail = freeOf(line, batches)
}
