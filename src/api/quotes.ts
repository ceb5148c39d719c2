import type { Figure } from '@/core/format'
import type { Id } from '@/core/id'
import type { Page, Paging } from '@/core/paged-list'
import { get, post, type RequestOptions } from '@/core/request'
import { withQuery } from '@/platform/query'
import type { FeeRow } from './catalogue'
import { getPage } from './lists'
import { unnested } from './unnested'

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
  purchaseNo?: string
  /** What has come of it. */
  orderId?: Id
  orderStatus?: number
  /** On a listing: its order can be paid now. */
  canPay?: boolean
  /** 1: the demand's buyer has opened it. */
  isRead?: number
  createTime?: string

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
  /** All charges beside the goods. */
  freightAmount?: Figure
  totalAmount?: Figure
  /** What the demand's buyer has in mind for a unit. */
  expectPrice?: Figure

  deliveryDays?: Figure
  /** 1: the price includes an invoice. Lists leave it out. */
  invoiceIncluded?: number
  payTiming?: number
  originText?: string
  remark?: string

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

export interface QuotePicture {
  fileId?: Id | null
  url?: string
}

export interface QuoteCert {
  certType?: number | null
  certTypeLabel?: string
  certName?: string
  /** Stands in for `certName`. */
  name?: string
  issuer?: string | null
  fileId?: Id | null
  certUrl?: string | null
}

/** What its supplier has added to it. Lists leave it out. */
export interface QuoteExtras {
  feeList?: FeeRow[] | null
  mediaList?: QuotePicture[] | null
  certList?: QuoteCert[] | null
  /** His listing. */
  productId?: Id | null
  storeId?: Id | null
}

/** The whole of it, as the demand's buyer sees it. */
export interface QuoteDetail extends DemandQuote, QuoteExtras {
  supplierName?: string
  supplierLogo?: string
  supplierLevel?: string
  supplierVerified?: boolean | number
  supplierMainBusiness?: string
  supplierDealCount?: number
  supplierPhone?: string
  supplierLinkman?: string

  productName?: string
  productCover?: string
  productPackageSpec?: string
  productOrigin?: string
}

/** "product": on listings; "demand": on purchase demands. */
export type QuoteKind = 'all' | 'product' | 'demand'

export interface QuoteQuery extends Paging {
  /** "buyer": quotes that the user made; "seller": quotes on his own demands. */
  role: 'buyer' | 'seller'
  purchaseId?: Id
  /** '' for a limited demand that is still open. */
  stage?: 'pending' | 'finished' | 'all' | ''
  kind?: QuoteKind
  keyword?: string
  withExtras?: 1
}

export function listQuotes(query: QuoteQuery): Promise<Page<DemandQuote>> {
  return getPage('app/trade/quote/page', query)
}

export function fetchQuoteDetail(id: Id, options?: RequestOptions): Promise<QuoteDetail | null> {
  return unnested(get('app/trade/quote/detail', { id }, options))
}

/** Nobody waits for it, and nobody is told when it fails. Done twice, it changes nothing. */
export function markQuoteRead(quoteId: Id): Promise<unknown> {
  return post(withQuery('app/trade/quote/read', { quoteId }), undefined, { showError: false, idempotency: false })
}

export function selectQuote(quoteId: Id): Promise<unknown> {
  return post('app/trade/quote/select', { quoteId }, { loading: '确认中' })
}
