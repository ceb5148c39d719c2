import type { TradeUnit } from '@/api/catalogue'
import type { ProductAttribute, ProductLadder, ProductNotice, StoredProduct } from '@/api/products'
import type { MyShop } from '@/api/shops'
import type { Attachment } from '@/api/uploads'
import { tomorrowIfPast } from '@/core/format/calendar'
import { dayAfter, dayOf } from '@/core/format/days'
import type { Id } from '@/core/format/id'
import { trimNumberText } from '@/core/format/numbers'
import { type DescriptionBlock, descriptionToBlocks } from '@/domain/description'
import { defaultUnitOf, kilogramsIn, unitOf } from '@/domain/sales-units'
import { formOfDraft } from '../../draft-content'
import { mapFields } from '../../map-fields'
import type { CertRow } from '../cert-row'

/**
 * Text fields. '' where the back end has null. Some have no input: for these, the stored text is sent back unchanged.
 */
export const TEXTS = [
  'productName',
  'productNo',
  'sellingPoint',
  'remark',
  'originName',
  'originCode',
  'shipFromName',
  'shipFromCode',
  'grade',
  'packageSpec',
  'videoUrl',
  'harvestNote',
  'qualityStandard',
  'shipTimeliness',
  'traceBaseName',
  'traceAddress',
  'traceImage',
  'goodsPeriod',
  'logisticsNote',
  'exemptNote',
  'afterSaleNote',
] as const

/** Number fields. The form has them as text, as typed. */
export const FIGURES = [
  'productPrice',
  'quantity',
  'minQty',
  'grossWeight',
  'netWeight',
  'agreementMinDays',
  'agreementMinQty',
  'linePrice',
  'priceMin',
  'priceMax',
  'limitQty',
  'warnStock',
] as const

/** The unit in which the goods are sold. */
export interface UnitLine {
  unitId: Id
  unitName: string
  /** Kilograms in one unit. */
  ratio: string
  sort: number
}

/** The form. Drafts have the same fields. */
export type ProductForm = Record<(typeof TEXTS)[number] | (typeof FIGURES)[number], string> & {
  /** The last day of the listing; '' if it doesn't expire. */
  validUntil: string
  arriveDate: string
  categoryId: Id | null
  storeId: Id | null
  /** The unit of the gross and the net weight: 斤 or 公斤. */
  weightUnit: string
  coverList: Attachment[]
  mainList: Attachment[]
  videoId: Id | null
  tagIds: Id[]
  visibility: number
  visibleUserIds: Id[]
  saleMode: number
  supplyMode: number
  priceAdjustMode: number | null
  freightMode: number
  /** At most one unit. */
  units: UnitLine[]
  minQtyUnitId: Id | null
  quantityMode: string
  stockMode: number
  deductStockType: number
  descBlocks: DescriptionBlock[]
  /**
   * The stored description as HTML, which may contain more than the blocks can. null for new goods, and once the user
   * has changed the blocks.
   */
  content: string | null
  detailFileIds: Id[]
  blocks: ProductNotice[]
  certs: CertRow[]
  ladders: ProductLadder[]
  attrs: ProductAttribute[]
  sort: number
  /** The id of the listing that is published again; otherwise null. */
  repeatedId: Id | null
}

export const UNLIMITED = 'unlimited'

export function newForm(units: readonly TradeUnit[], shop?: MyShop): ProductForm {
  const unit = defaultUnitOf(units)
  return {
    ...formFrom({}, units),
    storeId: shop?.storeId ?? null,
    validUntil: dayAfter(1),
    weightUnit: '斤',
    units: unit ? [unitLineOf(unit)] : [],
    minQtyUnitId: unit?.unitId ?? null,
    content: null,
  }
}

export function formFrom(product: StoredProduct, units: readonly TradeUnit[]): ProductForm {
  const { productImageId, coverUrl, mediaFileIds, mediaUrls, content } = product
  const quantityMode = product.quantityMode || 'limited'
  return {
    ...mapFields(TEXTS, (field) => product[field] ?? ''),
    ...mapFields(FIGURES, (field) => trimNumberText(product[field])),
    quantity: quantityMode === UNLIMITED ? '' : trimNumberText(product.quantity, 3),
    validUntil: tomorrowIfPast(dayOf(product.validUntil)),
    arriveDate: dayOf(product.arriveDate),
    categoryId: product.categoryId ?? null,
    storeId: product.storeId ?? null,
    weightUnit: product.weightUnit === '斤' ? '斤' : '公斤',
    coverList: productImageId ? picturesOf([productImageId], [coverUrl ?? '']) : [],
    mainList: picturesOf(mediaFileIds, mediaUrls),
    videoId: product.videoId ?? null,
    tagIds: (product.tagIds ?? []).map(String),
    visibility: product.visibility ?? 0,
    visibleUserIds: product.visibleUserIds ?? [],
    saleMode: product.saleMode ?? 1,
    supplyMode: product.supplyMode ?? 1,
    priceAdjustMode: product.priceAdjustMode ?? null,
    freightMode: freightModeOf(product),
    units: unitsOf(product, units),
    minQtyUnitId: product.minQtyUnitId ?? null,
    quantityMode,
    stockMode: product.stockMode ?? 1,
    deductStockType: product.deductStockType ?? 2,
    descBlocks: descriptionOf(product),
    content: content ?? '',
    detailFileIds: product.detailFileIds ?? [],
    blocks: (product.blocks ?? []).map((block) => ({ ...block, blockType: block.blockType ?? 1 })),
    certs: (product.certs ?? []).map(({ certType, certUrl, fileId, ...cert }) => ({
      certType,
      certName: cert.certName ?? '',
      certNo: cert.certNo ?? '',
      issuer: cert.issuer ?? '',
      validStart: dayOf(cert.validStart),
      validEnd: dayOf(cert.validEnd),
      fileList: fileId ? picturesOf([fileId], [certUrl ?? '']) : [],
    })),
    ladders: product.ladders ?? [],
    attrs: product.attrs ?? [],
    sort: product.sort ?? 100,
    repeatedId: null,
  }
}

/** The description as buyers see it. Pictures that are stored separately come after the text. */
function descriptionOf({ content, detailFileIds, detailUrls }: StoredProduct): DescriptionBlock[] {
  const blocks = descriptionToBlocks(content)
  const shown = blocks.map((block) => block.type === 'image' && block.fileList[0]?.url)
  const others = picturesOf(detailFileIds, detailUrls).filter(({ url }) => url && !shown.includes(url))
  return [...blocks, ...others.map((picture) => ({ type: 'image' as const, fileList: [picture] }))]
}

/** The form to publish a copy of a listing. */
export function copyFrom(product: StoredProduct, units: readonly TradeUnit[]): ProductForm {
  return { ...formFrom(product, units), productNo: '' }
}

export function formFromDraft(stored: Partial<ProductForm>, start: ProductForm, shops: readonly MyShop[]): ProductForm {
  const form = formOfDraft(stored, start)
  return {
    ...form,
    freightMode: freightModeOf(form),
    weightUnit: form.weightUnit === '公斤' ? '公斤' : '斤',
    validUntil: tomorrowIfPast(form.validUntil),
    storeId: shopOf(shops, form.storeId)?.storeId ?? start.storeId,
  }
}

function freightModeOf({ freightMode }: Pick<StoredProduct, 'freightMode'>): number {
  return [0, 1, 2].includes(Number(freightMode)) ? Number(freightMode) : 0
}

export function shopOf(shops: readonly MyShop[], id: Id | null): MyShop | undefined {
  return shops.find(({ storeId }) => String(storeId) === String(id))
}

function unitLineOf(unit: TradeUnit): UnitLine {
  return { unitId: unit.unitId, unitName: unit.unitName, ratio: kilogramsIn(unit), sort: 10 }
}

/**
 * Amounts to clear when the unit changes. Most have no input and come from the stored listing, so the user would not
 * notice that they are still for the old unit.
 */
const FIGURES_OF_UNIT = ['linePrice', 'priceMin', 'priceMax', 'limitQty', 'warnStock', 'agreementMinQty'] as const

/** The fields to change when the user chooses another unit. */
export function patchForUnit(unit: TradeUnit): Partial<ProductForm> {
  const { unitId } = unit
  return { units: [unitLineOf(unit)], minQtyUnitId: unitId, ladders: [], ...mapFields(FIGURES_OF_UNIT, () => '') }
}

/** The unit that the form is about; a listing may have others. */
export function baseUnitOf(units: StoredProduct['units']) {
  return units?.find(({ isBase }) => isBase === 1) ?? units?.[0]
}

function unitsOf({ units }: StoredProduct, tradeUnits: readonly TradeUnit[]): UnitLine[] {
  const unit = baseUnitOf(units)
  if (!unit?.unitId) return []
  const platformUnit = unitOf(tradeUnits, unit.unitId)
  return [
    {
      unitId: platformUnit?.unitId ?? unit.unitId,
      unitName: unit.unitName || platformUnit?.unitName || '',
      ratio: kilogramsIn(platformUnit, unit.ratio),
      sort: unit.sort ?? 10,
    },
  ]
}

function picturesOf(ids: readonly Id[] | null = [], addresses: readonly string[] | null = []): Attachment[] {
  return (ids ?? []).map((ossId, index) => ({ ossId, url: addresses?.[index] ?? '', name: '' }))
}
