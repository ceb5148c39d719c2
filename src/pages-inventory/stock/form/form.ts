import type { InventoryProduct, submitStockAdjustment } from '@/api/inventory'
import { NO_PRODUCT, type ProductLine } from '@/components/inventory/products'
import { lineRule, type LineError } from '@/core/form/line-errors'
import type { ValidationRules } from '@/core/form/validators'
import { dayText } from '@/core/format/days'
import { toNumberOrNull } from '@/core/format/numbers'
import { formatDifference, sumQuantities } from '@/domain/warehouse'

/** The back end has no codes for these: it takes the texts themselves. */
export const ADJUST_REASONS = ['正常损耗', '报损报废', '串货串码', '漏记进货', '漏记销售', '其他']

export type AdjustmentForm = ReturnType<typeof newAdjustment>

export interface AdjustmentLine extends ProductLine {
  /** The stock in the book. */
  beforeQty: number
  /** The stock that was counted, as typed. */
  currentQty: string
  /** The average cost in the book. */
  avgCost: string
  /** Starts as `avgCost`, and can be corrected. If it is empty, the back end keeps the present cost. */
  costPrice: string
  reason: string | null
}

export function newLine(): AdjustmentLine {
  return { ...NO_PRODUCT, beforeQty: 0, currentQty: '', avgCost: '', costPrice: '', reason: null }
}

export function newAdjustment() {
  return { adjustDate: dayText(), adjustBy: '', remark: '', lines: [newLine()] }
}

/** What a line takes over from its product. A cost that the user has typed for the same product stays. */
export function stockOf(product: InventoryProduct, line: AdjustmentLine = newLine()) {
  const avgCost = String(toNumberOrNull(product.avgCost) ?? 0)
  const isTyped = String(line.productId) === String(product.id) && line.costPrice !== line.avgCost
  return { beforeQty: sumQuantities([product.currentQty]), avgCost, costPrice: isTyped ? line.costPrice : avgCost }
}

export function lineOf(product: InventoryProduct): AdjustmentLine {
  const { id, productName, unit } = product
  return { ...newLine(), productId: id, productName, unit: unit ?? '', ...stockOf(product) }
}

// ---- changes of the stock

/** The counted stock minus the stock in the book; null if there is no count yet. */
export function changeOf({ productId, currentQty, beforeQty }: AdjustmentLine): number | null {
  return productId !== null && currentQty ? sumQuantities([currentQty, -beforeQty]) : null
}

/** The change of a line, such as +0.2斤. */
export function changeText(line: AdjustmentLine): string {
  const change = changeOf(line)
  if (change === null) return '—'
  return change ? `${formatDifference(change)}${line.unit}` : '无变动'
}

/** The sum of all changes, such as +1.5. */
export function totalChange(lines: readonly AdjustmentLine[]): string {
  return formatDifference(sumQuantities(lines.map(changeOf)))
}

// ---- validation and request body

export function lineError(line: AdjustmentLine): LineError<AdjustmentLine> | undefined {
  const { productId, reason, currentQty, costPrice } = line
  if (productId === null) return ['productId', '有明细还没选商品']
  if (!reason) return ['reason', '请选择调整原因']
  if (!currentQty) return ['currentQty', '请填写实盘库存数量']
  if (Number(currentQty) < 0) return ['currentQty', '数量不能为负数']
  if (Number(costPrice) < 0) return ['costPrice', '成本单价不能为负数']
}

export const ADJUSTMENT_RULES: ValidationRules<AdjustmentForm> = { lines: [lineRule(lineError)] }

export function adjustmentBody({ lines, ...header }: AdjustmentForm): Parameters<typeof submitStockAdjustment>[0] {
  const items = lines.map(({ productId, currentQty, costPrice, reason }) => ({
    productId: productId!,
    currentQty: Number(currentQty),
    ...(costPrice && { costPrice: Number(costPrice) }),
    reason: reason!,
  }))
  return { ...header, items }
}
