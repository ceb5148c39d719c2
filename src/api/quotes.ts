import type { Figure } from '@/core/format'
import type { Id } from '@/core/id'
import type { Page, Paging } from '@/core/paged-list'
import { post } from '@/core/request'
import { getPage } from './lists'

/** A supplier's answer to a purchase demand, or what a buyer offers for a listing. */
export interface DemandQuote {
  id: Id
  bizNo?: string
  /** "product": it answers a listing instead. */
  sourceKind?: string
  /** On a demand a code of `QUOTE_STATUS_CODE`, on a listing that of its order. */
  quoteStatus?: number
  statusText?: string
  /** The demand. */
  purchaseId?: Id
  /** What has come of it. */
  orderId?: Id
  orderStatus?: number
  /** On a listing: its order can be paid now. */
  canPay?: boolean

  variety?: string
  title?: string
  /** "unlimited" without a fixed quantity. */
  quantityMode?: string
  /** The quantity in words. */
  quantityText?: string
  quantity?: Figure
  /** How many kinds of goods there are. */
  itemCount?: Figure
  unit?: string
  /** Kilograms in a unit. */
  unitRatio?: Figure
  unitPrice?: Figure
  totalAmount?: Figure
  /** What the demand's buyer has in mind for a unit. */
  expectPrice?: Figure

  partyCompany?: string
  partyName?: string
  buyerName?: string
  partyContact?: string
  contactName?: string
  region?: string
  shopName?: string
  /** The user's own company. */
  myCompanyName?: string
}

/** "product": on listings; "demand": on purchase demands. */
export type QuoteKind = 'all' | 'product' | 'demand'

export interface QuoteQuery extends Paging {
  /** "buyer": quotes that the user made; "seller": quotes on his own demands. */
  role: 'buyer' | 'seller'
  purchaseId?: Id
  stage?: 'pending' | 'finished' | 'all'
  kind?: QuoteKind
  keyword?: string
  withExtras?: boolean
}

export function listQuotes(query: QuoteQuery): Promise<Page<DemandQuote>> {
  return getPage('app/trade/quote/page', query)
}

export function selectQuote(quoteId: Id): Promise<unknown> {
  return post('app/trade/quote/select', { quoteId }, { loading: '确认中' })
}
