/*
 * Names a merchant by its stall, or else by its name; `||` also skips empty texts.
 */
import type { MerchantBill } from '@/api/logistics-admin'

export function merchantTitle({ stallName, name }: MerchantBill): string {
  return stallName || name || '未知商户'
}
