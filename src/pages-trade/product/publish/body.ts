/*
 * Turns the publishing form into the terms sent to the back end. A new listing needs only
 * productBody; a changed one goes through changedProductBody, which calls it and then protects
 * what the form can't fully hold: the stored description and further units. The mode checks decide
 * which amounts and dates apply, and the form rules reuse two of them, so that what is demanded
 * and what is sent agree.
 */
import type { ProductTerms, StoredProduct } from '@/api/products'
import { toNumberOrNull } from '@/core/format/numbers'
import { escapeHtml } from '@/core/format/text'
import type { DescriptionBlock } from '@/domain/description'
import { kilogramsPer } from '@/domain/units'
import { audienceBody } from '../../audience'
import { mapFields } from '../../map-fields'
import { baseUnitOf, FIGURES, type ProductForm, TEXTS, UNLIMITED } from './form'

/**
 * Compared with saleMode, whereas LONG_TERM is compared with supplyMode. The two numbers belong to
 * different fields: a saleMode of 2 is not long-term supply.
 */
const PRESALE = 3
const LONG_TERM = 2

export function isLongTerm({ supplyMode }: Pick<ProductForm, 'supplyMode'>): boolean {
  return supplyMode === LONG_TERM
}

/** Whether the goods have a day of arrival. Only presales and long-term supply do. */
export function hasArrival(form: Pick<ProductForm, 'supplyMode' | 'saleMode'>): boolean {
  // Either mode is enough. A date left over from a mode the user has since abandoned is sent as
  // null.
  return form.saleMode === PRESALE || isLongTerm(form)
}

/**
 * When true, productBody ignores the typed amounts: it sends quantity 0, warnStock null and a
 * stock of -1 for the unit.
 */
export function isUnlimited({ quantityMode }: Pick<ProductForm, 'quantityMode'>): boolean {
  return quantityMode === UNLIMITED
}

/**
 * The request body for a changed listing. The form has only one unit; if the listing has more, they are sent back
 * unchanged.
 */
export function changedProductBody(form: ProductForm, stored: StoredProduct): ProductTerms {
  const { content, ...terms } = productBody(form)
  // This is an element of stored.units itself, not a copy, so the filter below can exclude it by
  // identity.
  const ownUnit = baseUnitOf(stored.units)
  // The old base unit is dropped even if the user chose another, since the form's unit replaces
  // it. Ids are compared as text because one may be a number and the other a string. With box 4 as
  // base and bags 1 stored, choosing unit 1 sends only unit 1.
  const others = (stored.units ?? []).filter((unit) => {
    return unit !== ownUnit && !terms.units.some(({ unitId }) => String(unitId) === String(unit.unitId))
  })
  // A form.content that isn't null means the blocks are untouched, so the body gets no content key
  // at all. Spreading false adds nothing.
  return { ...terms, ...(form.content === null && { content }), units: [...terms.units, ...others] }
}

/** The request body for a new listing. */
export function productBody(form: ProductForm): ProductTerms {
  // Whatever stays in `same` goes into the body, so a new form field that the back end must not
  // get has to be taken out here. The audience fields come back only through audienceBody.
  const { coverList, mainList, descBlocks, content, visibility: _, visibleUserIds: __, repeatedId: ___, ...same } = form
  // Kept unrounded for the unit's stock, while the body's own quantity is rounded to three
  // decimals: 12.3456 gives a stock of 12.3456 and a quantity of 12.346.
  const quantity = isUnlimited(form) ? 0 : (toNumberOrNull(form.quantity) ?? 0)
  const pictures = mainList.map(({ ossId }) => ossId)
  // Later keys win, so the order matters: the mode-dependent values must follow the TEXTS and
  // FIGURES spreads, or the typed ones would return. When the description is rebuilt from blocks,
  // detailFileIds is emptied because formFrom has already put those pictures among the blocks.
  return {
    ...same,
    ...mapFields(TEXTS, (field) => form[field] || null),
    ...mapFields(FIGURES, (field) => toNumberOrNull(form[field])),
    productName: form.productName,
    validUntil: form.validUntil ? `${form.validUntil} 23:59:59` : null,
    isBatch: 0,
    tradeMode: 2,
    productImageId: coverList[0]?.ossId ?? pictures[0] ?? null,
    mediaFileIds: pictures,
    ...(content === null
      ? { content: contentFrom(descBlocks) || '<p></p>', detailFileIds: [] }
      : { content: content || '<p></p>' }),
    ...audienceBody(form),
    ...(!isLongTerm(form) && { agreementMinDays: null, agreementMinQty: null }),
    priceAdjustMode: isLongTerm(form) ? form.priceAdjustMode : null,
    arriveDate: (hasArrival(form) && form.arriveDate) || null,
    warnStock: isUnlimited(form) ? null : toNumberOrNull(form.warnStock),
    quantity: Number(quantity.toFixed(3)),
    units: form.units.map(({ unitId, unitName, ratio, sort }) => ({
      unitId,
      isBase: 1,
      ratio: Number(ratio) || kilogramsPer(unitName),
      price: toNumberOrNull(form.productPrice) ?? 0,
      stock: isUnlimited(form) ? -1 : quantity,
      isSale: 1,
      sort,
    })),
    // These lists leave out the ids of stored rows, which must not get into a copy of the listing.
    ladders: form.ladders.map(({ unitId, minQty, maxQty, unitPrice, sort }) => ({
      unitId,
      minQty: toNumberOrNull(minQty) ?? 0,
      maxQty: toNumberOrNull(maxQty),
      unitPrice: toNumberOrNull(unitPrice) ?? 0,
      sort: sort ?? 100,
    })),
    attrs: form.attrs.map(({ attrName, attrValue, attrUnit, attrSource, isFilter, sort }) => ({
      attrName,
      attrValue,
      attrUnit,
      attrSource: attrSource ?? 1,
      isFilter: isFilter ?? 0,
      sort: sort ?? 100,
    })),
    blocks: form.blocks.map(({ blockType, blockTitle, blockText, isShow, sort }) => ({
      blockType: blockType ?? 1,
      blockTitle,
      blockText: blockText ?? '',
      isShow: isShow ?? 1,
      sort: sort ?? 100,
    })),
    certs: form.certs.map(({ certType, certName, certNo, issuer, validStart, validEnd, fileList }) => ({
      certType,
      certName: certName || null,
      certNo: certNo || null,
      issuer: issuer || null,
      validStart: validStart || null,
      validEnd: validEnd || null,
      fileId: fileList[0]?.ossId ?? null,
    })),
  }
}

/** The HTML of a description. `descriptionToBlocks` turns it back into blocks, one for each line of text. */
export function contentFrom(blocks: readonly DescriptionBlock[]): string {
  // Blank lines and images without an address become '' and get no paragraph, so 'a\n\nb' gives
  // two. If nothing is left the result is '', which productBody replaces with an empty paragraph.
  return blocks
    .flatMap((block) => {
      if (block.type === 'text') return block.text.split('\n').map((line) => escapeHtml(line.trim()))
      const address = block.fileList[0]?.url
      // Escaping keeps a quote in the address from ending the attribute.
      return address ? `<img src="${escapeHtml(address)}" style="max-width:100%;display:block;">` : ''
    })
    .map((inside) => inside && `<p style="margin:0 0 16px;">${inside}</p>`)
    .join('')
}
