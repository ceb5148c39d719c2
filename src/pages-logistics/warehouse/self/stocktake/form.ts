import type { StockBatch } from '@/api/stock'
import type { NewStockDocItem } from '@/api/stock-docs'
import type { Place } from '@/components/warehouse/places'
import { batchOf } from '@/components/warehouse/stock-lines'
import { lineRule, type LineError } from '@/core/form/line-errors'
import type { ValidationRules } from '@/core/form/validators'
import type { Id } from '@/core/format/id'
import { sharedUnit, formatDifference, sumQuantities } from '@/domain/warehouse'

export type CountForm = ReturnType<typeof newCount>

/** A batch that should be in the place, according to the books. */
export interface CountLine {
  stockId: Id
  cargoName: string
  batchNo: string | null
  unitName: string | null
  locationId: Id
  locationNo: string | null
  /** The place to which others have moved the batch before it was counted. '' if they haven't. */
  movedTo: string
  bookQty: number
  /** The counted quantity. '' until somebody has counted. */
  actualQty: string
  /** The reason for a difference: one of `STOCKTAKE_DIFF_REASONS`. */
  reasonCode: number | null
}

export function newCount() {
  return { place: null as Place | null, lines: [] as CountLine[], remark: '' }
}

/**
 * The lines for the batches that are in the place now. Lines that were already counted stay, unless their batch has
 * been moved. They keep the book quantity from when they were counted.
 */
export function mergeBatches(batches: readonly StockBatch[], lines: readonly CountLine[]): CountLine[] {
  const lineById = new Map(batches.map((batch) => [String(batch.stockId), lineOf(batch)]))
  const counted = lines.filter((line) => isCounted(line) && !line.movedTo)
  for (const line of counted) lineById.set(String(line.stockId), line)
  return [...lineById.values()]
}

function lineOf({ stockId, locationId, availQuantity, ...batch }: StockBatch): CountLine {
  return {
    stockId,
    cargoName: batch.cargoName ?? '',
    batchNo: batch.batchNo ?? null,
    unitName: batch.unitName ?? null,
    locationId: locationId!,
    locationNo: batch.locationNo ?? null,
    movedTo: '',
    bookQty: Number(availQuantity),
    actualQty: '',
    reasonCode: null,
  }
}

/**
 * Updates a line when the user counts it: the quantity in the books at that moment, and whether the batch has been
 * moved.
 */
export function updateFromBook(line: CountLine, batches: readonly StockBatch[]): void {
  const batch = batchOf(line, batches)
  const isThere = !batch || String(batch.locationId) === String(line.locationId)
  line.movedTo = isThere ? '' : batch.locationNo || '别处'
  line.bookQty = Number(batch?.availQuantity) || 0
}

export function isCounted({ actualQty }: CountLine): boolean {
  return actualQty !== ''
}

/** The counted quantity minus the one in the books. 0 until somebody has counted. */
export function differenceOf(line: CountLine): number {
  return isCounted(line) ? sumQuantities([line.actualQty, -line.bookQty]) : 0
}

export function differencesOf(lines: readonly CountLine[]) {
  const differences = lines.map(differenceOf)
  return {
    surpluses: differences.filter((difference) => difference > 0).length,
    shortages: differences.filter((difference) => difference < 0).length,
    total: formatDifference(sumQuantities(differences)),
    unit: sharedUnit(lines),
  }
}

export function lineError(line: CountLine): LineError<CountLine> | false {
  const { cargoName, movedTo } = line
  if (isCounted(line) && movedTo) return ['reasonCode', `「${cargoName}」已移到 ${movedTo}，请重新带入账面库存`]
  return differenceOf(line) !== 0 && !line.reasonCode && ['reasonCode', `「${cargoName}」有差异，请选差异原因`]
}

export const COUNT_RULES: ValidationRules<CountForm> = {
  place: [{ test: Boolean, msg: '请选择盘点位置' }],
  lines: [
    { test: (lines) => lines.length, msg: '先「带入账面库存」再提交' },
    lineRule(lineError),
    { test: (lines) => lines.some(isCounted), msg: '至少填一条实盘数量' },
  ],
}

export function countedItems({ lines }: CountForm): NewStockDocItem<'stocktake'>[] {
  return lines.filter(isCounted).map(({ bookQty, actualQty, reasonCode, movedTo: _, ...batch }) => ({
    ...batch,
    bookQuantity: bookQty,
    actualQuantity: Number(actualQty),
    handleType: 1,
    diffReasonCode: reasonCode,
  }))
}
