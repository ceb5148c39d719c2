/*
 * Holds the fields of a purchase, its validation rules and the conversion to a request body. Lines
 * start from the goods fields shared with other trade forms and add an origin. The rules check
 * each line through `lineError`, and `purchaseBody` then leaves out lines without a product.
 */
import type { createInventoryPurchase } from '@/api/inventory-documents'
import { hasProduct } from '@/components/inventory/products'
import { NO_GOODS, tradeLineError, tradeItem } from '@/components/inventory/trade-lines'
import { lineRule, type LineError } from '@/core/form/line-errors'
import { isPhone, type ValidationRules } from '@/core/form/validators'
import { dayText } from '@/core/format/days'

export type PurchaseForm = ReturnType<typeof newPurchase>
type PurchaseLine = ReturnType<typeof newLine>

export function newLine() {
  return { ...NO_GOODS, origin: '' }
}

export function newPurchase() {
  return { inDate: dayText(), supplierName: '', supplierPhone: '', lines: [newLine()], remark: '' }
}

export function lineError(
  line: PurchaseLine,
  index: number,
  lines: readonly PurchaseLine[],
): LineError<PurchaseLine> | false {
  // The shared check comes first, and its error hides a missing origin. The origin is only
  // demanded once a product is chosen, so an origin of ' ' fails for a chosen product but not for
  // a blank line.
  return tradeLineError(line, index, lines) ?? (hasProduct(line) && !line.origin.trim() && ['origin', '请选择产地'])
}

/**
 * The phone is optional: an empty text passes, anything else must be a phone number.
 */
export const PURCHASE_RULES: ValidationRules<PurchaseForm> = {
  supplierPhone: [{ test: (phone) => !phone || isPhone(phone), msg: '供应商电话格式不正确（11 位手机号）' }],
  lines: [lineRule(lineError)],
}

export function purchaseBody({ lines, ...header }: PurchaseForm): Parameters<typeof createInventoryPurchase>[0] {
  // The filter must come before the mapping, so that blank lines never become items.
  const items = lines.filter(hasProduct).map((line) => ({ ...tradeItem(line), origin: line.origin.trim() }))
  return { ...header, items }
}
