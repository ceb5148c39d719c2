/*
 * Turns a listing into values for the quote form: a link, a patch with unit, weight and price,
 * pictures and certificates. patchForListing first finds the unit that the listing is sold in, and
 * takes it if it is offered and the demand can be quoted in it. Nothing here changes the form; the
 * caller applies the results.
 */
import type { ListingDetail } from '@/api/products'
import type { QuotableProduct } from '@/api/quote-form'
import type { Attachment } from '@/api/uploads'
import type { Id } from '@/core/format/id'
import { type Numeric, trimNumberText } from '@/core/format/numbers'
import { unitOf, unitPriceOf } from '@/domain/sales-units'
import { attachmentsOf, type CertEntry, certEntry, patchForUnit, type LinkedListing, type QuoteForm } from './form'
import { kilogramsOf, unitRefusal, type Wanted } from './units'

export function linkTo({ id, shopId, variety, spec, shopName }: QuotableProduct, tenantCode: string): LinkedListing {
  return { id, tenantCode, storeId: shopId ?? '', variety: variety ?? '', note: spec || shopName || '' }
}

// ---- values that a quote takes from the listing

interface SoldUnit {
  unitId?: Id | null
  ratio: Numeric
  price: Numeric
}

/** The unit that the price of the listing is for, else its first unit. */
function soldUnit(listing: ListingDetail, { units }: Wanted): SoldUnit | undefined {
  const { unit: name, baseUnitRatio, listPrice } = listing
  const own = (listing.units ?? []).filter(({ unitName }) => unitName)
  // The base is the unit marked as such, else the one that the listing names. If there is neither,
  // the first unit is used.
  const base = own.find(({ isBase }) => isBase === 1) ?? own.find(({ unitName }) => unitName === name)
  const unit = base ?? own[0]
  if (unit) {
    // isBase is set afresh, because the base may have been found by its name, without the mark.
    const price = unitPriceOf(listing, { ...unit, isBase: unit === base ? 1 : 0 })
    return { unitId: unit.unitId, ratio: unit.ratio ?? baseUnitRatio, price }
  }
  // A name that is not offered leaves the id undefined, and then patchForListing takes nothing.
  return name
    ? { unitId: units.find(({ unitName }) => unitName === name)?.unitId, ratio: baseUnitRatio, price: listPrice }
    : undefined
}

/** The unit, its weight and the price of a listing. {} if the demand can't be quoted in that unit. */
export function patchForListing(listing: ListingDetail, form: QuoteForm, wanted: Wanted): Partial<QuoteForm> {
  const sold = soldUnit(listing, wanted)
  const unit = unitOf(wanted.units, sold?.unitId)
  if (!sold || !unit || unitRefusal(wanted, unit.unitId)) return {}
  const unitRatio = kilogramsOf(unit, sold.ratio)
  const unitPrice = trimNumberText(sold.price)
  // The patch for the unit comes first, so that the listing's values replace the ones it clears.
  // An empty value spreads nothing: if the unit stays the same, what was typed is kept.
  return {
    ...patchForUnit(unit.unitId, form, wanted),
    ...(unitRatio && { unitRatio }),
    ...(unitPrice && { unitPrice }),
  }
}

export function picturesOf({
  images,
  cover,
  coverFileId,
}: Pick<ListingDetail, 'images' | 'cover' | 'coverFileId'>): Attachment[] {
  const pictures = attachmentsOf(
    (images ?? []).map((image) =>
      typeof image === 'string'
        ? { url: image }
        : { fileId: image.fileId ?? image.ossId, url: image.url || image.path },
    ),
  )
  // The cover is used if no image has an address.
  return pictures.length ? pictures : attachmentsOf([{ fileId: coverFileId, url: cover }])
}

export function certsOf({ certs }: Pick<ListingDetail, 'certs'>): CertEntry[] {
  // A picture is enough here, but quoteBody leaves the certificate out until it has a name.
  return (certs ?? []).filter(({ certName, certUrl }) => certName || certUrl).map(certEntry)
}
