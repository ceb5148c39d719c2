import { listMyStock, type StockBatch } from '@/api/stock'
import type { Attempts } from '@/core/form/submit-guard'
import type { Id } from '@/core/format/id'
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

/** As it is by now, wherever it lies; none once all of it has gone. */
export function batchOf({ stockId }: Pick<StockLine, 'stockId'>, batches: readonly StockBatch[]) {
  return batches.find((batch) => String(batch.stockId) === String(stockId))
}

/**
 * What was free when a line was chosen may have gone since, or lie elsewhere: the phone keeps a form for a day. Lines
 * whose answer was lost stay as they went out: sent again, others would be registered besides.
 */
export function useFreshStock(lines: () => readonly StockLine[], attempts: Attempts): void {
  onPageShow(() => attempts.lostText() || followStock(lines()))
}

export async function followStock(lines: readonly StockLine[]): Promise<void> {
  if (!lines.length) return
  const batches = await listMyStock({ showError: false }).catch(() => null)
  if (!batches) return
  for (const line of lines) {
    const batch = batchOf(line, batches)
    if (batch) Object.assign(line, { locationId: batch.locationId, locationNo: batch.locationNo ?? '' })
    line.avail = Number(batch?.availQuantity) || 0
  }
}
