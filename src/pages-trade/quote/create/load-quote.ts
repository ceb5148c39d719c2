import { fetchTradeUnits } from '@/api/catalogue'
import { fetchProductDetail } from '@/api/products'
import { getPurchaseDetail } from '@/api/purchases'
import { fetchQuoteExtras } from '@/api/quote-form'
import { fetchQuoteDetail, listQuotes } from '@/api/quotes'
import type { Id } from '@/core/format/id'
import { nullIfRefused } from '@/core/request/request'
import type { LinkedListing, StoredQuote } from './form'
import type { Wanted } from './units'

export interface QuoteStart {
  wanted: Wanted
  /** The quote to change; null for a new one, and if the user has no such quote. */
  quote: StoredQuote | null
}

/**
 * Loads all that the form needs. Resolves to null if there is no such demand, or if it is no longer public. Rejects if
 * a part of an existing quote can't be loaded, because saving the form would delete that part. Pass `loadedUnits` if
 * the units have been loaded before.
 */
export async function loadQuote(
  purchaseId: Id,
  quoteId?: Id,
  loadedUnits?: Wanted['units'],
): Promise<QuoteStart | null> {
  const [demand, units, quote] = await Promise.all([
    getPurchaseDetail(purchaseId),
    loadedUnits ?? fetchTradeUnits().catch(nullIfRefused),
    quoteId ? findQuote(purchaseId, quoteId) : null,
  ])
  if (!units?.length) throw new Error('没有报价单位')
  return demand && { wanted: { demand, units }, quote }
}

async function findQuote(purchaseId: Id, quoteId: Id): Promise<StoredQuote | null> {
  const quotes = await listQuotes({ role: 'buyer', purchaseId, page: 1, pageSize: 50 }).catch(nullIfRefused)
  if (!quotes) throw new Error('自己的报价没有加载')
  const quote = quotes.rows.find(({ id }) => String(id) === String(quoteId))
  if (!quote) return null
  const [extras, invoiceIncluded] = await Promise.all([
    fetchQuoteExtras(quoteId).catch(nullIfRefused),
    quote.invoiceIncluded ?? findInvoiceChoice(quoteId),
  ])
  if (!extras) throw new Error('报价的附件没有加载')
  const { productId, storeId } = extras
  const listing = productId ? await linkedListing(productId, storeId ?? '') : null
  return { ...quote, ...extras, invoiceIncluded, listing }
}

/**
 * Whether the quote includes an invoice, from the quote's detail. undefined if the back end refuses the detail, which is
 * meant for the buyer. Then the form starts without an invoice.
 */
async function findInvoiceChoice(quoteId: Id): Promise<number | null | undefined> {
  return (await fetchQuoteDetail(quoteId, { showError: false }).catch(nullIfRefused))?.invoiceIncluded
}

async function linkedListing(id: Id, storeId: Id): Promise<LinkedListing> {
  const listing = await fetchProductDetail(id)
    .catch(nullIfRefused) // shows no error message if the goods are off sale
    .catch(() => null)
  const { variety, spec, store } = listing ?? {}
  return { id, tenantCode: '', storeId, variety: variety || '已关联商品', note: spec || store?.storeName || '' }
}
