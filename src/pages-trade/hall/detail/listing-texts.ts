/*
 * Turns a listing into the texts of its detail page. One part builds label-value rows for its
 * terms and delivery, along with the stock and certificate texts. The other handles the merchant's
 * HTML: `bareText` strips tags and white space, and both `noticesOf` and `hasContent` use it to
 * decide what is worth showing. `noticesOf` hands on the HTML as it came.
 */
import type { ListingDetail, ProductCert } from '@/api/products'
import { type Numeric, formatDecimal2, isEmptyValue } from '@/core/format/numbers'
import { labelOf, type TextByCode } from '@/core/format/options'
import { htmlToText } from '@/domain/description'
import { FREIGHT_MODE_OPTIONS } from '@/domain/product-const'

type Row = readonly [label: string, value: string | null | undefined]

/** "260箱", or a text such as 不限量. */
export function stockText({ quantityMode, remainingQuantity, quantity, unit }: ListingDetail): string {
  if (quantityMode === 'unlimited') return '不限量'
  // `??` keeps a remaining quantity of 0, so a sold-out listing reads 0箱 and not its original
  // quantity.
  const left = remainingQuantity ?? quantity
  return left == null ? '库存登录后可见' : `${formatDecimal2(left)}${unit ?? ''}`
}

/** The name of the first certificate, and how many there are. */
export function certsText(certs: readonly ProductCert[] | null | undefined): string {
  const name = certs?.map(({ certName, certTypeLabel }) => certName || certTypeLabel).find(Boolean)
  if (!name) return ''
  // The number includes certificates without a name, so it can exceed the names that could be
  // listed.
  return certs!.length > 1 ? `${name} 等 ${certs!.length} 项` : name
}

/**
 * Terms that are missing keep their row, with a dash, '' or undefined as the value, so the caller
 * has to deal with empty ones. `deliveryRows` drops such rows itself.
 */
export function listingRows(listing: ListingDetail): Row[] {
  const { invoiceIncluded, minQty, minQtyUnit, grossWeight, netWeight } = listing
  // A weight of 0 is a figure and gives 0公斤. Only an empty value gives ''.
  const weight = (figure: Numeric) =>
    isEmptyValue(figure) ? '' : `${formatDecimal2(figure)}${listing.weightUnit || '公斤'}`
  return [
    ['品种', listing.variety || '—'],
    ['规格', listing.spec || '—'],
    ['数量', stockText(listing)],
    ['单位', listing.unit || '—'],
    ['产地', listing.origin || '—'],
    ['是否含票', invoiceIncluded == null ? '' : Number(invoiceIncluded) ? '含票' : '不含票'],
    ['用途', listing.purpose],
    ['起批量', Number(minQty) ? `${formatDecimal2(minQty)}${minQtyUnit ?? ''}（本单）` : ''],
    ['运费', labelOf(FREIGHT_MODE_OPTIONS, Number(listing.freightMode)) || FREIGHT_MODE_OPTIONS[0].label],
    ['毛重', weight(grossWeight)],
    ['净重', weight(netWeight)],
    ['备注', listing.remark],
  ]
}

export function deliveryRows(listing: ListingDetail): Row[] {
  const rows: Row[] = [
    ['采收日期', listing.harvestNote || listing.goodsPeriod],
    ['包装方式', listing.packageSpec],
    ['质量标准', listing.qualityStandard],
    ['发货时效', listing.shipTimeliness],
  ]
  // Drops the rows without a value, so the result may be empty.
  return rows.filter(([, value]) => value)
}

// ---- HTML from the merchant

const BLOCK_TITLES: TextByCode = {
  1: '商品详情',
  2: '售后须知',
  3: '规格参数',
  4: '包装运输',
  5: '采购须知',
  6: '补充说明',
}

export interface Notice {
  title: string
  html: string
  /** `html` is plain text without tags. Its line breaks have to be shown. */
  isTyped: boolean
}

/** The merchant's notices, without those that the description already contains. */
export function noticesOf({ blocks, content }: ListingDetail): Notice[] {
  // Compared without tags and white space, so that the same words count as a repetition even if
  // they are formatted differently.
  const description = bareText(content)
  return (blocks ?? []).flatMap(({ blockType, blockTitle, blockText: html, isShow }) => {
    const text = bareText(html)
    // A missing `isShow` counts as shown. The check for `text` is needed because every string
    // includes '': without it, a block with just a picture would be taken for a repetition and
    // dropped.
    if (!html?.trim() || Number(isShow ?? 1) === 0 || (text && description.includes(text))) return []
    const title = blockTitle?.trim() || BLOCK_TITLES[String(blockType)] || '说明'
    // Looks for a < directly followed by a letter, so a text such as "3 < 5" still counts as
    // typed.
    return { title, html, isTyped: !/<[a-z]/i.test(html) }
  })
}

/** Whether the HTML contains any text, picture or video. */
export function hasContent(html: string | null | undefined): html is string {
  // Pictures and videos are looked for in the HTML itself, because they leave no text behind once
  // the tags are gone.
  return /<(img|video)\b/i.test(html ?? '') || bareText(html) !== ''
}

function bareText(html: string | null | undefined): string {
  // In JavaScript, `\s` also matches non-breaking spaces, so a paragraph that holds just &nbsp;
  // ends up empty.
  return htmlToText(html).replace(/\s/g, '')
}
