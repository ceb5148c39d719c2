import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import { getPage } from './lists'
import { withNumbers } from './numbers'
import { type Order, ORDER_NUMBERS, type PendingOrder } from './orders'
import type { ListingSummary } from './products'
import { type DemandQuote, QUOTE_NUMBERS } from './quotes'

/** Goods on the user's list 我的意向. `id` is the id of the entry. */
export interface IntentEntry extends ListingSummary {
  /** The id of the listing. */
  productId?: Id | null
  shopName?: string | null
}

/** Something that is waiting for the user. Its type depends on the section of the orders tab. */
export type Task = IntentEntry | DemandQuote | PendingOrder | Order

/** Loads a page of one section of the orders tab. `path` is the endpoint for that section. */
export function fetchTaskPage(path: string, query: Paging & { keyword?: string }): Promise<Page<Task>> {
  return withNumbers(getPage(path, query), { ...ORDER_NUMBERS, ...QUOTE_NUMBERS })
}
