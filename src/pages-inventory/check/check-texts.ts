import type { InventoryCheck, InventoryCheckItem } from '@/api/inventory-documents'
import { formatInventoryQty } from '@/domain/inventory'
import { formatDifference, sumQuantities } from '@/domain/warehouse'

/** What was counted in excess, and what was missing: 盘盈 3 / 盘亏 6.5 */
export function outcomeText({ profitQty, lossQty }: InventoryCheck): string {
  return `盘盈 ${formatInventoryQty(profitQty)} / 盘亏 ${formatInventoryQty(lossQty)}`
}

/** How far the count differs from the stock in the book, such as -2.5斤. */
export function differenceText({ diffQty, unit }: InventoryCheckItem): string {
  return sumQuantities([diffQty]) ? `${formatDifference(diffQty)}${unit ?? ''}` : '无差异'
}
