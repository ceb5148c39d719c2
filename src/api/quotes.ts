import type { Id } from '@/core/id'
import type { PageAnswer, Paging } from '@/core/paged-list'
import { get, post } from '@/core/request'

/** A supplier's answer to a purchase demand. */
export interface DemandQuote {
  id: Id
  /** "product": it answers a listing instead. */
  sourceKind?: string
}

export interface QuoteQuery extends Paging {
  /** "buyer": quotes that the user made; "seller": quotes on his own demands. */
  role: 'buyer' | 'seller'
  purchaseId?: Id
  stage?: string
  withExtras?: boolean
}

export function listQuotes(query: QuoteQuery): Promise<PageAnswer<DemandQuote>> {
  return get('app/trade/quote/page', query)
}

export function selectQuote(quoteId: Id): Promise<unknown> {
  return post('app/trade/quote/select', { quoteId }, { loading: '确认中' })
}
