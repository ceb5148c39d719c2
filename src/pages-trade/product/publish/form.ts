import type { TradeUnit } from '@/api/catalogue'
import type { ProductAttribute, ProductLadder, ProductNotice, StoredProduct } from '@/api/products'
import type { MyShop } from '@/api/shops'
import type { Attachment } from '@/api/uploads'
import { notYetPast } from '@/core/format/calendar'
import { dayAfter, dayOf } from '@/core/format/days'
import { trimNumberText } from '@/core/format/numbers'
import type { Id } from '@/core/format/id'
import { type DescriptionBlock, descriptionToBlocks } from '@/domain/description'
import { defaultUnitOf, kilogramsIn, unitOf } from '@/domain/sales-units'
import { formOfDraft } from '../../draft-content'
import { eachField } from '../../each-field'
import type { CertRow } from '../cert-row'

/** '' where the back end has null. Those without a field come from a stored product and go back as they were. */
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

/** Numbers, as the text that is typed. */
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

/** The unit that the goods are sold by. */
export interface UnitLine {
  unitId: Id
  unitName: string
  /** Kilograms in one. */
  ratio: string
  sort: number
}

/** Drafts keep it under these names. */
export type ProductForm = Record<(typeof TEXTS)[number] | (typeof FIGURES)[number], string> & {
  /** '': for good. */
  validUntil: string
  arriveDate: string
  categoryId: Id | null
  storeId: Id | null
  /** Of the gross and the net weight. */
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
  /** One at the most. */
  units: UnitLine[]
  minQtyUnitId: Id | null
  quantityMode: string
  stockMode: number
  deductStockType: number
  descBlocks: DescriptionBlock[]
  /** The stored description: it may hold what the blocks can't. null once they say something else. */
  content: string | null
  detailFileIds: Id[]
  blocks: ProductNotice[]
  certs: CertRow[]
  ladders: ProductLadder[]
  attrs: ProductAttribute[]
  sort: number
  /** The listing that is published again. */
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
    ...eachField(TEXTS, (field) => product[field] ?? ''),
    ...eachField(FIGURES, (field) => trimNumberText(product[field])),
    quantity: quantityMode === UNLIMITED ? '' : trimNumberText(product.quantity, 3),
    validUntil: notYetPast(dayOf(product.validUntil)),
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

/** As buyers see it: its pictures may also stand behind the text. */
function descriptionOf({ content, detailFileIds, detailUrls }: StoredProduct): DescriptionBlock[] {
  const blocks = descriptionToBlocks(content)
  const shown = blocks.map((block) => block.type === 'image' && block.fileList[0]?.url)
  const others = picturesOf(detailFileIds, detailUrls).filter(({ url }) => url && !shown.includes(url))
  return [...blocks, ...others.map((picture) => ({ type: 'image' as const, fileList: [picture] }))]
}

/** For a new listing of the same goods. */
export function copyFrom(product: StoredProduct, units: readonly TradeUnit[]): ProductForm {
  return { ...formFrom(product, units), productNo: '' }
}

export function formFromDraft(kept: Partial<ProductForm>, start: ProductForm, shops: readonly MyShop[]): ProductForm {
  const form = formOfDraft(kept, start)
  return {
    ...form,
    freightMode: freightModeOf(form),
    weightUnit: form.weightUnit === '公斤' ? '公斤' : '斤',
    validUntil: notYetPast(form.validUntil),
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

/** They have no field in the first step: nobody would see them stand for the wrong unit. */
const FIGURES_OF_UNIT = ['linePrice', 'priceMin', 'priceMax', 'limitQty', 'warnStock', 'agreementMinQty'] as const

/** What changes with the unit that the goods are sold by. */
export function soldBy(unit: TradeUnit): Partial<ProductForm> {
  const { unitId } = unit
  return { units: [unitLineOf(unit)], minQtyUnitId: unitId, ladders: [], ...eachField(FIGURES_OF_UNIT, () => '') }
}

/** The unit that the form is about; a listing may have others. */
export function baseUnitOf(units: StoredProduct['units']) {
  return units?.find(({ isBase }) => isBase === 1) ?? units?.[0]
}

function unitsOf({ units }: StoredProduct, known: readonly TradeUnit[]): UnitLine[] {
  const unit = baseUnitOf(units)
  if (!unit?.unitId) return []
  const platformUnit = unitOf(known, unit.unitId)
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
