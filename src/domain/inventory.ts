import { type Numeric, formatAmount } from '@/core/format/numbers'
import type { Option } from '@/core/format/options'
import { LAST_7_DAYS, LAST_MONTH, MONTH_UNTIL_TODAY, TODAY } from './day-presets'
import { roundMoney } from './money'
import { sumQuantities } from './warehouse'
import type { Tone } from './warehouse-const'

/** 2.50 reads 2.5, and a missing quantity 0. */
export function formatInventoryQty(quantity: Numeric): string {
  return String(sumQuantities([quantity]))
}

/** 12.5 reads 12.50, and a missing amount 0.00. */
export function formatInventoryMoney(amount: Numeric): string {
  return formatAmount(roundMoney(amount))
}

interface Goods {
  productName?: string | null
  unit?: string | null
}

/** 西红柿（斤） */
export function productTitle({ productName, unit }: Goods): string {
  return `${productName ?? ''}${unit ? `（${unit}）` : ''}`
}

// ---- purchases, sales and stocktakes

export const INVENTORY_STATUS = { CONFIRMED: '20', VOIDED: '90' } as const

export const INVENTORY_STATUS_TABS: readonly Option<string>[] = [
  { value: '', label: '全部' },
  { value: INVENTORY_STATUS.CONFIRMED, label: '已确认' },
  { value: INVENTORY_STATUS.VOIDED, label: '已作废' },
]

/** Whether a purchase, sale or stocktake has changed the stock and can still be voided. */
export function isConfirmed({ status }: { status?: Numeric }): boolean {
  return String(status) === INVENTORY_STATUS.CONFIRMED
}

export function inventoryStatusTone(status: Numeric): Tone {
  if (isConfirmed({ status })) return 'go'
  return String(status) === INVENTORY_STATUS.VOIDED ? '' : 'wait'
}

/** For `day-range-field`. */
export const INVENTORY_DATE_PRESETS = [TODAY, { ...LAST_7_DAYS, label: '近7天' }, MONTH_UNTIL_TODAY, LAST_MONTH]

// ---- movements

/** Each value contains the codes of the movement types in that tab. */
export const LEDGER_BIZ_TABS: readonly Option<string>[] = [
  { value: '', label: '全部' },
  { value: '10', label: '进货' },
  { value: '20', label: '销售' },
  { value: '30,31', label: '盘点' },
  { value: '40,50', label: '调整' },
  { value: '91', label: '作废回冲' },
]

interface Movement {
  direction?: string | null
  qty?: Numeric
  unit?: string | null
}

export function isMovingIn({ direction }: Movement): boolean {
  return direction === 'in'
}

/** -2.5斤 */
export function movementText(movement: Movement): string {
  return `${isMovingIn(movement) ? '+' : '-'}${formatInventoryQty(movement.qty)}${movement.unit ?? ''}`
}
