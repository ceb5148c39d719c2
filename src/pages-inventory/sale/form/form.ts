import type { InventoryProduct } from '@/api/inventory'
import type { createInventorySale } from '@/api/inventory-documents'
import { isChosen } from '@/components/inventory/products'
import { NO_GOODS, tradeFault, tradeItem, type TradeLine } from '@/components/inventory/trade-lines'
import { dayText } from '@/core/days'
import { lineRule } from '@/core/line-faults'
import type { ValidationRules } from '@/core/validators'
import { sumQuantities } from '@/domain/warehouse'

type SaleForm = ReturnType<typeof newSale>

interface SaleLine extends TradeLine {
  /** What there is of it, and what that has cost on average. */
  stock: number
  avgCost: number
}

export function newLine(): SaleLine {
  return { ...NO_GOODS, stock: 0, avgCost: 0 }
}

export const PRIVATE_CUSTOMER = { value: '10', label: '个人' }

export function newSale() {
  return { saleDate: dayText(), customerType: PRIVATE_CUSTOMER.value, salePlace: '', lines: [newLine()], remark: '' }
}

export function stockOf({ currentQty, avgCost }: InventoryProduct) {
  return { stock: sumQuantities([currentQty]), avgCost: Number(avgCost) || 0 }
}

/** A price that is still empty is none. */
export function isBelowCost({ unitPrice, avgCost }: SaleLine): boolean {
  return Number(unitPrice) > 0 && Number(unitPrice) < avgCost
}

export const SALE_RULES: ValidationRules<SaleForm> = {
  salePlace: [{ test: Boolean, msg: '请选择销售地' }],
  lines: [lineRule(tradeFault)],
}

export function saleOf({ lines, ...header }: SaleForm): Parameters<typeof createInventorySale>[0] {
  return { ...header, items: lines.filter(isChosen).map(tradeItem) }
}
