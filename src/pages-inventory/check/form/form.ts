import type { InventoryProduct } from '@/api/inventory'
import type { BookLine, createInventoryCheck } from '@/api/inventory-documents'
import { NO_PRODUCT, type ProductLine } from '@/components/inventory/products'
import { lineRule, type LineError } from '@/core/form/line-errors'
import type { ValidationRules } from '@/core/form/validators'
import { dayText } from '@/core/format/days'
import type { Numeric } from '@/core/format/numbers'
import { sumQuantities } from '@/domain/warehouse'

export type CheckForm = ReturnType<typeof newCheck>

export interface CountLine extends ProductLine {
  bookQty: number
  actualQty: string
  /** Whether the user has typed a count. If not, `actualQty` is filled in with the stock in the book. */
  isTyped: boolean
  /** The reason for the difference: one of `fetchInventoryDict('diffReason')`. */
  diffReason: string | null
}

export function newCheck() {
  return { checkDate: dayText(), checkBy: '', checkScope: '', lines: [] as CountLine[] }
}

export function newLine(): CountLine {
  return { ...NO_PRODUCT, ...prefilledCount(0), actualQty: '', diffReason: null }
}

function prefilledCount(quantity: Numeric) {
  const bookQty = sumQuantities([quantity])
  return { bookQty, actualQty: String(bookQty), isTyped: false }
}

export function lineOf({ productId, productName, unit, bookQty }: BookLine): CountLine {
  return { productId, productName: productName ?? '', unit: unit ?? '', ...prefilledCount(bookQty), diffReason: null }
}

/** What a line takes over from its product. A count that the user has typed stays, even if they change the product. */
export function stockOf({ currentQty }: InventoryProduct, { isTyped, actualQty }: CountLine): Partial<CountLine> {
  const { bookQty, ...filled } = prefilledCount(currentQty)
  return isTyped && actualQty ? { bookQty } : { bookQty, ...filled }
}

/** The count minus the stock in the book; null if there is no count yet. */
export function differenceOf({ actualQty, bookQty }: CountLine): number | null {
  return actualQty ? sumQuantities([actualQty, -bookQty]) : null
}

/** The number of products with a surplus, and of those with a shortage: 盘盈 1 项 · 盘亏 2 项 */
export function differencesText(lines: readonly CountLine[]): string {
  const differences = lines.map((line) => differenceOf(line) ?? 0)
  const [gains, losses] = [differences.filter((one) => one > 0), differences.filter((one) => one < 0)]
  return `盘盈 ${gains.length} 项 · 盘亏 ${losses.length} 项`
}

export function lineError({ productId, actualQty }: CountLine): LineError<CountLine> | undefined {
  if (productId === null) return ['productId', '有明细还没选商品']
  if (!actualQty) return ['actualQty', '请填写实盘库存数量']
  // A count starts as the stock in the book, which may be negative.
  if (Number(actualQty) < 0) return ['actualQty', '数量不能为负数']
}

export const CHECK_RULES: ValidationRules<CheckForm> = {
  lines: [{ test: (lines) => lines.length, msg: '先带入账面库存或添加一行' }, lineRule(lineError)],
}

export function checkBody({ lines, ...header }: CheckForm): Parameters<typeof createInventoryCheck>[0] {
  const items = lines.map(({ productId, bookQty, actualQty, diffReason }) => {
    return { productId: productId!, bookQty, actualQty: Number(actualQty), diffReason }
  })
  return { ...header, items }
}
