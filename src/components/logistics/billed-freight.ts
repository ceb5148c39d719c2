import type { MerchantBill } from '@/api/logistics-admin'
import { sumMoney } from '@/domain/money'

/** What is still to be settled on a merchant's bill. */
export function openFreight(bill: MerchantBill): number {
  return freightOf(bill, false)
}

export function settledFreight(bill: MerchantBill): number {
  return freightOf(bill, true)
}

function freightOf({ orders }: MerchantBill, isSettled: boolean) {
  return sumMoney((orders ?? []).filter(({ settled }) => Boolean(settled) === isSettled).map(({ freight }) => freight))
}
