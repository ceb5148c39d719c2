/*
 * Adds up the freight of a merchant's bill, split by whether an order is settled. Without orders
 * the list counts as empty, and an order without a `settled` value counts as unsettled.
 */
import type { MerchantBill } from '@/api/logistics-admin'
import { sumMoney } from '@/domain/money'

export function unsettledFreight(bill: MerchantBill): number {
  return freightOf(bill, false)
}

export function settledFreight(bill: MerchantBill): number {
  return freightOf(bill, true)
}

function freightOf({ orders }: MerchantBill, isSettled: boolean) {
  return sumMoney((orders ?? []).filter(({ settled }) => Boolean(settled) === isSettled).map(({ freight }) => freight))
}
