import { listMyStock, type StockBatch } from '@/api/stock'
import type { Attempts } from '@/core/attempts'
import type { Id } from '@/core/id'
import { onPageShow } from '@/platform/pages'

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

/** What is left of its batch: 0 once all of it has gone. */
export function freeOf({ stockId }: Pick<StockLine, 'stockId'>, batches: readonly StockBatch[]): number {
  return Number(batches.find((batch) => String(batch.stockId) === String(stockId))?.availQuantity) || 0
}

/**
 * What was free when a line was chosen may have gone since: the phone keeps a form for a day. Lines whose answer was lost
 * stay as they went out: sent again, others would be registered besides.
 */
export function useFreshStock(lines: () => readonly StockLine[], attempts: Attempts): void {
  onPageShow(() => attempts.lostText() || followStock(lines()))
}

export async function followStock(lines: readonly StockLine[]): Promise<void> {
  if (!lines.length) return
  const batches = await listMyStock({ showError: false }).catch(() => null)
  if (batches) for (const line of lines) line.avail = freeOf(line, batches)
}
