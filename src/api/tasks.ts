import type { Id } from '@/core/format/id'
import type { Page, Paging } from '@/core/data/use-paged-list'
import { getPage } from './lists'
import { withNumbers } from './numbers'
import { type Order, ORDER_NUMBERS, type PendingOrder } from './orders'
import type { ListingSummary } from './products'
import { type DemandQuote, QUOTE_NUMBERS } from './quotes'

/** Goods on the user's intent list. `id` is that of the entry. */
export interface IntentEntry extends ListingSummary {
  /** The listing. */
  productId?: Id | null
  shopName?: string | null
}

/** What waits for the user; its section tells which of these it is. */
export type Task = IntentEntry | DemandQuote | PendingOrder | Order

/** Each section of the orders tab has a path of its own. */
export function fetchTaskPage(path: string, query: Paging & { keyword?: string }): Promise<Page<Task>> {
  return withNumbers(getPage(path, query), { ...ORDER_NUMBERS, ...QUOTE_NUMBERS })
}
