/*
 * Fills the quote form from a listing that the user links. link sets the link at once, fetches the
 * details, and then patches unit and price, origin and files. The ticket marks the current
 * request: after unlink or the end of the scope, a late answer no longer touches the form.
 */
import { onScopeDispose } from 'vue'
import { fetchProductDetail, type ListingDetail } from '@/api/products'
import type { QuotableProduct } from '@/api/quote-form'
import { useSubmitCheck } from '@/core/form/control-checks'
import { createRequestTicket } from '@/core/request/request-ticket'
import { confirm, toast } from '@/core/ui/feedback'
import type { QuoteForm } from './form'
import { certsOf, linkTo, patchForListing, picturesOf } from './listing'
import type { Wanted } from './units'

const MAX_PICTURES = 6

/** Links a listing to the quote, and fills in the listing's price, origin, pictures and certificates. */
export function useLinkedListing(form: QuoteForm, wanted: Wanted) {
  const links = createRequestTicket()
  onScopeDispose(links.invalidate)

  /** Keeps the quote from being sent: the price of the listing will be filled in, and the user has not seen it yet. */
  let isLoading = false
  useSubmitCheck(() => {
    if (isLoading) toast('关联的商品加载中，请稍候')
    return !isLoading
  })

  async function link(row: QuotableProduct, tenantCode: string) {
    const ticket = links.begin()
    form.listing = linkTo(row, tenantCode)
    // A shallow copy from the moment of linking. Values typed before it count as untouched and may
    // be replaced; edits made during the request are kept.
    const typed = { ...form }
    const isUntouched = (...fields: (keyof QuoteForm)[]) => fields.every((field) => form[field] === typed[field])

    isLoading = true
    const listing = await fetchProductDetail(row.id).catch(() => null)
    // This comes before the flag is reset, because a newer request may still be running under it.
    if (!links.isCurrent(ticket)) return
    isLoading = false
    if (!listing) return
    // The four belong together: a price for a box says nothing about a 公斤, so one edited field
    // protects them all.
    if (isUntouched('unitId', 'unitRatio', 'unitPrice', 'quantity'))
      Object.assign(form, patchForListing(listing, form, wanted))
    if (isUntouched('originText')) form.originText = listing.origin || listing.originName || form.originText
    await fillInFiles(listing, () => links.isCurrent(ticket))
  }

  async function fillInFiles(listing: ListingDetail, isCurrent: () => boolean) {
    const [pictures, certs] = [picturesOf(listing), certsOf(listing)]
    const replaces = (pictures.length && form.pictures.length) || (certs.length && form.certs.length)
    if (replaces && !(await confirmReplacing())) return
    // The listing may have been unlinked while the question was open.
    if (!isCurrent()) return
    if (pictures.length) form.pictures = pictures.slice(0, MAX_PICTURES)
    if (certs.length) form.certs = certs
  }

  function unlink() {
    links.invalidate()
    // The outdated request returns early without resetting the flag, so sending would stay blocked
    // without this line.
    isLoading = false
    form.listing = null
  }

  return { link, unlink }
}

function confirmReplacing(): Promise<boolean> {
  return confirm('该商品包含产品图片/企业资质，是否替换你当前已填写的内容？', '是否替换', {
    confirmText: '替换',
    cancelText: '保留我的',
  })
}
