/*
 * Defines how the list of stock movements can be filtered and sorted, and translates the chosen
 * order and the type of a movement into a sort name and a tone.
 */
import type { Order } from '@/components/inventory/sort-row.vue'
import { ANY_DAY, type DayFilter } from '@/components/list/filter-sheet/day-filter'
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Option } from '@/core/format/options'

export interface LedgerFilter extends DayFilter {
  /** '' for all products. */
  productId: Id
  /**
   * Goes with `productId`; the two must change together.
   */
  productName: string
}

/**
 * Spread over a filter, this clears the product and keeps the chosen days.
 */
export const ANY_PRODUCT = { productId: '', productName: '' }
export const NO_FILTER: LedgerFilter = { ...ANY_DAY, ...ANY_PRODUCT }

type SortKey = 'time' | 'qty'
export type LedgerOrder = Order<SortKey>

export const LEDGER_SORT_KEYS: readonly Option<SortKey>[] = [
  { value: 'time', label: '时间' },
  { value: 'qty', label: '数量' },
]

/** The back end's name for the sort order. '' is the default: latest first. */
export function ledgerSort({ key, ascending }: LedgerOrder): string {
  if (key === 'qty') return ascending ? 'qtyAsc' : 'qtyDesc'
  return ascending ? 'timeAsc' : ''
}

const TONES: Readonly<Record<string, string>> = { 10: 'go', 20: 'hot', 40: 'adjusted', 50: 'adjusted', 91: 'note' }

export function movementTone(bizType: Numeric): string {
  // A type without an entry gets '', so no caller has to handle undefined.
  return TONES[String(bizType)] ?? ''
}
