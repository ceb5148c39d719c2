import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { get, post, type RequestOptions } from '@/core/request/request'
import { withQuery } from '@/platform/query'
import type { FeeRow } from './catalogue'
import { getPage } from './lists'
import { withNumbers } from './numbers'
import { unnested } from './unnested'

/** A supplier's quote for a purchase demand, or a buyer's offer for a listing. */
export interface DemandQuote {
  id: Id
  bizNo?: string | null
  /** "product": an offer for a listing. All other values: a quote for a purchase demand. */
  sourceKind?: string | null
  /** For demands, a code of `QUOTE_STATUS_CODE`. For listings, the status of the order. */
  quoteStatus?: number | null
  statusText?: string | null
  purchaseId?: Id | null
  purchaseNo?: string | null
  /** The order that was created from the quote. */
  orderId?: Id | null
  orderStatus?: number | null
  /** For listings: the order can be paid now. */
  canPay?: boolean | null
  /** For listings: the seller has proposed a price, and the user can accept it. */
  canConfirmQuote?: boolean | null
  /** 1: the buyer has opened the quote. */
  isRead?: number | null
  createTime?: string | null

  variety?: string | null
  title?: string | null
  /** "unlimited": no fixed quantity. */
  quantityMode?: string | null
  /** The quantity with its unit, such as "2000斤". */
  quantityText?: string | null
  quantity?: Numeric
  /** The number of different products. */
  itemCount?: Numeric
  unit?: string | null
  /** Kilograms in a unit. */
  unitRatio?: Numeric
  unitPrice?: Numeric
  /** The total of all additional charges. */
  freightAmount?: Numeric
  totalAmount?: Numeric
  /** The price per unit that the buyer expects. */
  expectPrice?: Numeric

  deliveryDays?: Numeric
  /** 1: the price includes an invoice. May be missing in lists. */
  invoiceIncluded?: number | null
  payTiming?: number | null
  originText?: string | null
  remark?: string | null

  /** The company that the user trades with. */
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
  certType?: Numeric
  certTypeLabel?: string | null
  certName?: string | null
  /** Shown if `certName` is missing. */
  name?: string | null
  issuer?: string | null
  fileId?: Id | null
  certUrl?: string | null
}

/** What the supplier has attached to the quote. Lists only contain it if `withExtras` is set. */
export interface QuoteExtras {
  feeList?: FeeRow[] | null
  mediaList?: QuotePicture[] | null
  certList?: QuoteCert[] | null
  /** The supplier's listing. */
  productId?: Id | null
  storeId?: Id | null
}

/** A quote for a purchase demand, with data about the supplier and their listing. */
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

/** "product": offers for listings; "demand": quotes for purchase demands. */
export type QuoteKind = 'all' | 'product' | 'demand'

export interface QuoteQuery extends Paging {
  /** "buyer": quotes that the user has sent. "seller": quotes that they have received. Both names are misleading. */
  role: 'buyer' | 'seller'
  purchaseId?: Id
  /** '': the back end's default. */
  stage?: 'pending' | 'finished' | 'all' | ''
  kind?: QuoteKind
  keyword?: string
  /** 1: adds `QuoteExtras` to the rows. */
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

/** Runs in the background, so it shows no error. */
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
