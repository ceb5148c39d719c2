import { listMyStock, type StockBatch } from '@/api/stock'
import type { SubmitGuard } from '@/core/form/submit-guard'
import type { Id } from '@/core/format/id'
import { onPageShow } from '@/platform/pages'

/** A line of a form: a batch from the stock, and the quantity that the user types. */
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

/** Finds the batch of a line among newly loaded ones, even if it was moved. undefined if nothing is left of it. */
export function batchOf({ stockId }: Pick<StockLine, 'stockId'>, batches: readonly StockBatch[]) {
  return batches.find((batch) => String(batch.stockId) === String(stockId))
}

/**
 * Updates the lines each time the page is shown: the goods may have been sold or moved, and a draft may be a day old.
 *
 * After a lost answer, the lines stay as they were sent. Otherwise, sending them again would register the goods twice.
 */
export function useFreshStock(lines: () => readonly StockLine[], submitGuard: SubmitGuard): void {
  onPageShow(() => submitGuard.unconfirmedText() || followStock(lines()))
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
