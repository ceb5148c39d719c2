import type { Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { get, post, put } from '@/core/request/request'
import { withQuery } from '@/platform/query'
import type { FeeRow } from './catalogue'
import { getList } from './lists'
import type { QuoteCert, QuoteExtras, QuotePicture } from './quotes'
import { refuse } from './refuse'

/** A supplier's quote. `quantity` and `unitPrice` are for the unit `unitId`. */
export interface QuoteTerms {
  unitId: Id
  quantity: number
  /** Kilograms in a unit. */
  unitRatio?: number
  unitPrice: number
  /** The total of `feeList`. */
  freightAmount?: number
  feeList: FeeRow[]
  deliveryDays?: number
  invoiceIncluded: number
  payTiming: number
  remark?: string
  originText: string
  mediaList: (QuotePicture & Sorted)[]
  certList: (QuoteCert & Sorted)[]
  /** The listing that the supplier has attached to the quote, and its shop. */
  productId?: Id
  storeId?: Id
  /** The company that sends the quote. */
  sellerTenantCode?: string
}

interface Sorted {
  /** The position in the list, from 0. */
  sort: number
}

export interface NewQuote extends QuoteTerms {
  purchaseId: Id
  requestId: string
}

export function createQuote(quote: NewQuote, errand: Errand): Promise<unknown> {
  return post('app/trade/quote/create', quote, { loading: '提交中', errand })
}

export function updateQuote(quoteId: Id, terms: QuoteTerms, errand: Errand): Promise<unknown> {
  return put('app/trade/quote/update', { ...terms, quoteId }, { loading: '保存中', errand })
}

export function fetchQuoteExtras(quoteId: Id): Promise<QuoteExtras | null> {
  return get('app/trade/quote/extras', { quoteId })
}

/** A listing that can be attached to a quote. */
export interface QuotableProduct {
  id: Id
  shopId?: Id | null
  shopName?: string | null
  variety?: string | null
  spec?: string | null
  cover?: string | null
  listPrice?: Numeric
  unit?: string | null
}

export function fetchQuotableProducts(
  query: Paging & { storeId?: Id; keyword?: string; tenantCode?: string },
): Promise<QuotableProduct[]> {
  return getList('app/trade/quote/my-products', query)
}

/** Finds a type of certificate by its name. If there is none, creates one for the company. */
export async function resolveCertType(label: string): Promise<{ value: Id; label: string }> {
  const path = withQuery('app/trade/cert-type/resolve', { label: label.trim() })
  const options = { showError: false, errand: null }
  return (await post<{ value: Id; label: string }>(path, {}, options)) ?? refuse('创建失败，请重试', options)
}
