/*
 * Turns the sort order and the goods of purchases and sales into text: a code for the request, and
 * a short summary for the screen.
 */
import type { InventoryPurchase, InventorySale } from '@/api/inventory-documents'
import type { Option } from '@/core/format/options'
import { formatInventoryQty } from '@/domain/inventory'
import type { Order } from './sort-row.vue'

type SortKey = 'time' | 'amount'
export type TradeOrder = Order<SortKey>

export const TRADE_SORT_KEYS: readonly Option<SortKey>[] = [
  { value: 'time', label: '时间' },
  { value: 'amount', label: '金额' },
]

/** The back end's code for a sort order. */
export function tradeSort({ key, ascending }: TradeOrder): string {
  if (key === 'amount') return ascending ? 'amountAsc' : 'amountDesc'
  // Descending time has no code of its own like 'dateDesc': it is sent as 'default'.
  return ascending ? 'dateAsc' : 'default'
}

/** 3种·共1200斤 */
export function goodsText({ itemCount, totalQty, qtyUnit }: InventoryPurchase | InventorySale): string {
  // A missing count shows as 0, and a missing unit is left out, so that neither "null" nor
  // "undefined" gets into the text.
  return `${itemCount ?? 0}种·共${formatInventoryQty(totalQty)}${qtyUnit ?? ''}`
}
