/*
 * Holds the fields of a sale, its validation rules and the conversion to a request body. A new
 * sale starts with one blank line, and `saleBody` sends the lines that have a product.
 * `isBelowCost` stands apart from the rules, so a low price doesn't make the form invalid.
 */
import type { InventoryProduct } from '@/api/inventory'
import type { createInventorySale } from '@/api/inventory-documents'
import { hasProduct } from '@/components/inventory/products'
import { NO_GOODS, tradeLineError, tradeItem, type TradeLine } from '@/components/inventory/trade-lines'
import { lineRule } from '@/core/form/line-errors'
import type { ValidationRules } from '@/core/form/validators'
import { dayText } from '@/core/format/days'

type SaleForm = ReturnType<typeof newSale>

export function newLine(): TradeLine {
  // Copies the shared constant, so that editing one line doesn't change the start values of the
  // others.
  return { ...NO_GOODS }
}

export const PRIVATE_CUSTOMER = { value: '10', label: '个人' }

export function newSale() {
  return { saleDate: dayText(), customerType: PRIVATE_CUSTOMER.value, salePlace: '', lines: [newLine()], remark: '' }
}

/** Whether the goods would be sold below their average cost. An empty price doesn't count. */
export function isBelowCost({ unitPrice }: TradeLine, { avgCost }: Pick<InventoryProduct, 'avgCost'>): boolean {
  // `Number('')` is 0, so the first comparison excludes an empty price as well as a price of 0.
  // With '8' and a cost of 10, both comparisons hold. A text that isn't a number becomes NaN and
  // fails both.
  return Number(unitPrice) > 0 && Number(unitPrice) < Number(avgCost)
}

export const SALE_RULES: ValidationRules<SaleForm> = {
  salePlace: [{ test: Boolean, msg: '请选择销售地' }],
  lines: [lineRule(tradeLineError)],
}

export function saleBody({ lines, ...header }: SaleForm): Parameters<typeof createInventorySale>[0] {
  return { ...header, items: lines.filter(hasProduct).map(tradeItem) }
}
