import type { Errand } from '@/core/request/errand'
import type { Figure } from '@/core/format/numbers'
import type { Id } from '@/core/format/id'
import type { Page, Paging } from '@/core/data/use-paged-list'
import { get, post, type RequestOptions } from '@/core/request/request'
import { withQuery } from '@/platform/query'
import type { FeeRow } from './catalogue'
import { getPage } from './lists'
import { unnested } from './unnested'
import { withNumbers } from './numbers'

/** A supplier's answer to a purchase demand, or what a buyer offers for a listing. */
export interface DemandQuote {
  id: Id
  bizNo?: string | null
  /** "product": it answers a listing instead. */
  sourceKind?: string | null
  /** On a demand a code of `QUOTE_STATUS_CODE`, on a listing that of its order. */
  quoteStatus?: number | null
  statusText?: string | null
  /** The demand. */
  purchaseId?: Id | null
  purchaseNo?: string | null
  /** What has come of it. */
  orderId?: Id | null
  orderStatus?: number | null
  /** On a listing: its order can be paid now. */
  canPay?: boolean | null
  /** On a listing: the seller has named a price, and waits for the user's word. */
  canConfirmQuote?: boolean | null
  /** 1: the demand's buyer has opened it. */
  isRead?: number | null
  createTime?: string | null

  variety?: string | null
  title?: string | null
  /** "unlimited" without a fixed quantity. */
  quantityMode?: string | null
  /** The quantity in words. */
  quantityText?: string | null
  quantity?: Figure
  /** How many kinds of goods there are. */
  itemCount?: Figure
  unit?: string | null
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
  invoiceIncluded?: number | null
  payTiming?: number | null
  originText?: string | null
  remark?: string | null

  partyCompany?: string | null
  partyName?: string | null
  buyerName?: string | null
  partyContact?: string | null
  contactName?: string | null
  region?: string | null
  shopName?: string | null
  /** The user's own company. */
  myCompanyName?: string | null
}

export interface QuotePicture {
  fileId?: Id | null
  url?: string | null
}

export interface QuoteCert {
  certType?: Figure
  certTypeLabel?: string | null
  certName?: string | null
  /** Stands in for `certName`. */
  name?: string | null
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
  supplierName?: string | null
  supplierLogo?: string | null
  supplierLevel?: string | null
  supplierVerified?: boolean | number | null
  supplierMainBusiness?: string | null
  supplierDealCount?: number | null
  supplierPhone?: string | null
  supplierLinkman?: string | null

  productName?: string | null
  productCover?: string | null
  productPackageSpec?: string | null
  productOrigin?: string | null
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

export const QUOTE_NUMBERS = {
  quoteStatus: true,
  orderStatus: true,
  isRead: true,
  invoiceIncluded: true,
  payTiming: true,
  supplierDealCount: true,
}

export function listQuotes(query: QuoteQuery): Promise<Page<DemandQuote>> {
  return withNumbers(getPage('app/trade/quote/page', query), QUOTE_NUMBERS)
}

export function fetchQuoteDetail(id: Id, options?: RequestOptions): Promise<QuoteDetail | null> {
  return withNumbers(unnested(get('app/trade/quote/detail', { id }, options)), QUOTE_NUMBERS)
}

/** Nobody waits for it, and nobody is told when it fails. Done twice, it changes nothing. */
export function markQuoteRead(quoteId: Id): Promise<unknown> {
  return post(withQuery('app/trade/quote/read', { quoteId }), undefined, {
    showError: false,
    idempotency: false,
    errand: null,
  })
}

export function selectQuote(quoteId: Id, errand: Errand): Promise<unknown> {
  return post('app/trade/quote/select', { quoteId }, { loading: '确认中', errand })
}
