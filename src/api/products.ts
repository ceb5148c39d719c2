import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { get, post, put, type RequestOptions } from '@/core/request/request'
import { withQuery } from '@/platform/query'
import { getList, getPage } from './lists'
import { withNumbers } from './numbers'

// ---- goods on sale, as buyers see them

export interface ListingSummary {
  id: Id
  categoryId?: Id | null
  categoryName?: string | null
  categoryParentName?: string | null
  /** The title that the merchant has given the listing. */
  variety: string
  cover?: string | null
  spec?: string | null
  origin?: string | null
  /** Missing or 0: the price is to be agreed. */
  listPrice?: Numeric
  unit?: string | null
  /** Kilograms in a unit. */
  baseUnitRatio?: Numeric
  /** "unlimited": there is no limit to the quantity. */
  quantityMode?: string | null
  remainingQuantity?: Numeric
  quantity?: Numeric
  favorited?: boolean | null
  tags?: string[] | null
}

/** A certificate that the merchant has uploaded for the goods. */
export interface ProductCert {
  certId?: Id | null
  certType?: Numeric
  certTypeLabel?: string | null
  certName?: string | null
  certNo?: string | null
  issuer?: string | null
  validStart?: string | null
  validEnd?: string | null
  fileId?: Id | null
  certUrl?: string | null
}

/** An additional section of the description. */
export interface ListingBlock {
  blockId?: Id | null
  blockType?: Id | null
  blockTitle?: string | null
  /** HTML, or plain text with line breaks, as the publish form sends it. */
  blockText?: string | null
  /** 0: hidden. */
  isShow?: Numeric
}

/** A unit that buyers can order by. */
export interface SaleUnit {
  unitId: Id
  unitName?: string | null
  /** 1: `listPrice` is per this unit. */
  isBase?: number | null
  /** 0: buyers can't choose it at the moment. */
  isSale?: number | null
  /** Kilograms in a unit. */
  ratio?: Numeric
  /** The price per this unit. If it is missing, use `unitPriceOf`. */
  price?: Numeric
}

/** Only the URL, or a record with the id of the uploaded file. */
export type ListingPicture =
  string | { fileId?: Id | null; ossId?: Id | null; url?: string | null; path?: string | null }

export interface ListingDetail extends ListingSummary {
  coverFileId?: Id | null
  /** Use this if `origin` is missing. */
  originName?: string | null
  images?: readonly ListingPicture[] | null
  videoUrl?: string | null
  video?: string | null
  grade?: string | null
  validUntil?: string | null
  units?: SaleUnit[] | null
  minQty?: Numeric
  minQtyUnit?: string | null
  /** In kilograms. */
  minQtyKg?: Numeric
  invoiceIncluded?: boolean | number | null
  purpose?: string | null
  freightMode?: Id | null
  grossWeight?: Numeric
  netWeight?: Numeric
  weightUnit?: string | null
  remark?: string | null

  shopId?: Id | null
  shopName?: string | null
  store?: {
    logo?: string | null
    storeName?: string | null
    dealCount?: number | null
    address?: string | null
    followed?: boolean | null
  } | null
  joinYears?: number | null
  creditLevel?: string | null
  certType?: string | null
  shipFromName?: string | null

  /** HTML. */
  content?: string | null
  detailImages?: string[] | null
  blocks?: ListingBlock[] | null
  tradeNotice?: string | null
  certs?: ProductCert[] | null
  harvestNote?: string | null
  goodsPeriod?: string | null
  packageSpec?: string | null
  qualityStandard?: string | null
  shipTimeliness?: string | null
  traceBaseName?: string | null
  traceAddress?: string | null
  traceImage?: string | null

  /** The goods are on the user's list 我的意向. */
  inCart?: boolean | null
  /** The id of the entry in that list. */
  cartId?: Id | null
}

export interface ProductQuery extends Paging {
  type?: 'supply'
  recommend?: number
  keyword?: string
  categoryId?: Id
  sort?: string
  grade?: string
  storeId?: Id
}

export function fetchProductPage(query: ProductQuery): Promise<Page<ListingSummary>> {
  return getPage('app/trade/product/page', query)
}

export function fetchProductDetail(id: Id): Promise<ListingDetail> {
  return withNumbers(get('app/trade/product/detail', { id }), {
    isBase: true,
    isSale: true,
    dealCount: true,
    joinYears: true,
  })
}

/** Resolves to whether the listing is a favourite now. null if the back end doesn't say. */
export function setProductFavorite(
  { id, shopId, categoryId }: Pick<ListingDetail, 'id' | 'shopId' | 'categoryId'>,
  favorite = true,
  errand: Errand,
): Promise<boolean | null> {
  return post('app/trade/product/favorite', { productId: id, storeId: shopId, categoryId, favorite }, { errand })
}

// ---- a merchant's own goods

export interface MyProductRow extends ListingSummary {
  tenantCode?: string | null
  /** "online", "pending", "storage", "soldout", "offline" or "rejected". */
  status?: string | null
  /** Why the listing was rejected. */
  auditRemark?: string | null
  grade?: string | null
  packageSpec?: string | null
  harvestNote?: string | null
  remark?: string | null
}

export interface ProductUnit {
  unitId: Id | null
  /** 1: `productPrice` is per this unit. */
  isBase: number
  /** Kilograms in a unit. */
  ratio?: Numeric
  price?: Numeric
  /** -1: unlimited. */
  stock?: Numeric
  isSale?: number | null
  sort?: number | null
}

/** A lower price for larger quantities. */
export interface ProductLadder {
  unitId: Id | null
  minQty?: Numeric
  maxQty?: Numeric
  unitPrice?: Numeric
  sort?: number | null
}

export interface ProductAttribute {
  attrName: string
  attrValue: string
  attrUnit: string
  attrSource?: number | null
  isFilter?: number | null
  sort?: number | null
}

/** An additional section of the description, in the publish form. `blockType` is one of `BLOCK_TYPE_OPTIONS`. */
export interface ProductNotice {
  blockType?: number | null
  blockTitle?: string | null
  blockText?: string | null
  isShow?: number | null
  sort?: number | null
}

/** A certificate in the publish form, with the id of its uploaded file. */
export interface ProductCertEntry {
  certType: Id
  certName?: string | null
  certNo?: string | null
  issuer?: string | null
  validStart?: string | null
  validEnd?: string | null
  fileId?: Id | null
}

/** The fields of the publish form. Most of the codes are in `domain/product-const`. */
export interface ProductTerms {
  productName: string
  productNo: string | null
  categoryId: Id | null
  storeId: Id | null
  /** null: no end date. */
  validUntil: string | null
  sellingPoint: string | null
  remark: string | null
  originCode: string | null
  originName: string | null
  shipFromCode: string | null
  shipFromName: string | null
  grade: string | null
  packageSpec: string | null
  grossWeight: Numeric
  netWeight: Numeric
  /** "斤" or "公斤". */
  weightUnit: string
  isBatch: number

  productImageId: Id | null
  mediaFileIds: Id[]
  videoUrl: string | null
  videoId: Id | null
  /** HTML. Left out if an existing listing keeps its description. */
  content?: string
  detailFileIds: Id[]
  tagIds: Id[]

  /**
   * 0: visible to everybody, 1: to all friends, 2: to the friends in `visibleUserIds`. If left out, an existing listing
   * keeps its setting.
   */
  visibility?: number
  visibleUserIds?: Id[]

  tradeMode: number
  saleMode: number
  supplyMode: number
  agreementMinDays: Numeric
  agreementMinQty: Numeric
  priceAdjustMode: number | null
  arriveDate: string | null
  freightMode: number

  productPrice: Numeric
  linePrice: Numeric
  priceMin: Numeric
  priceMax: Numeric
  minQty: Numeric
  minQtyUnitId: Id | null
  limitQty: Numeric
  warnStock: Numeric
  quantityMode: string
  quantity: Numeric
  stockMode: number
  deductStockType: number
  units: ProductUnit[]
  ladders: ProductLadder[]
  attrs: ProductAttribute[]
  blocks: ProductNotice[]
  certs: ProductCertEntry[]

  harvestNote: string | null
  goodsPeriod: string | null
  qualityStandard: string | null
  shipTimeliness: string | null
  traceBaseName: string | null
  traceAddress: string | null
  traceImage: string | null
  logisticsNote: string | null
  exemptNote: string | null
  afterSaleNote: string | null
  sort: number | null
}

/** A listing as the back end has stored it. It also contains the URLs of its files, in the same order as their ids. */
export type StoredProduct = { [Field in keyof Omit<ProductTerms, 'units' | 'certs'>]?: ProductTerms[Field] | null } & {
  coverUrl?: string | null
  mediaUrls?: string[] | null
  detailUrls?: string[] | null
  units?: (ProductUnit & { unitName?: string | null })[] | null
  certs?: (ProductCertEntry & { certUrl?: string | null })[] | null
  productStatus?: number | null
  auditStatus?: number | null
  auditRemark?: string | null
}

export interface ProductBody extends ProductTerms {
  /** The company that publishes. */
  tenantCode: string | null
  /** The listing to change. Left out for a new one. */
  productId?: Id
  submitOnline: true
  idempotencyKey: string
}

export interface ProductTag {
  tagId: Id
  tagName: string
}

export function fetchMyProducts(
  query: Paging & { tenantCode?: string; keyword?: string },
): Promise<Page<MyProductRow>> {
  return getPage('app/trade/product/mine', query)
}

const NUMBERS = {
  isBase: true,
  isSale: true,
  isBatch: true,
  visibility: true,
  tradeMode: true,
  saleMode: true,
  supplyMode: true,
  priceAdjustMode: true,
  freightMode: true,
  stockMode: true,
  deductStockType: true,
  sort: true,
  attrSource: true,
  isFilter: true,
  blockType: true,
  isShow: true,
  productStatus: true,
  auditStatus: true,
}

/** One of the user's own listings, with all fields of the publish form. */
export function fetchMyProductDetail(id: Id, tenantCode?: string, options?: RequestOptions): Promise<StoredProduct> {
  return withNumbers(
    get('app/trade/product/mine/detail', { id, tenantCode: tenantCode || undefined }, options),
    NUMBERS,
  )
}

/** Resolves to the id of the new listing. `resendFromId` is the listing that is published again. */
export function createProduct(product: ProductBody, resendFromId: Id | null, errand: Errand): Promise<Id | null> {
  const path = 'app/trade/product/create'
  return post(resendFromId ? withQuery(path, { resendFromId }) : path, product, { loading: '发布中', errand })
}

export function updateProduct(product: ProductBody, errand: Errand): Promise<unknown> {
  return put('app/trade/product/update', product, { errand })
}

export function putProductOnSale(product: MyProductRow): Promise<unknown> {
  return post(withQuery('app/trade/product/online', idOf(product)), undefined, { errand: null })
}

export function takeProductOffSale(product: MyProductRow): Promise<unknown> {
  return post(withQuery('app/trade/product/offline', idOf(product)), undefined, { errand: null })
}

export function deleteProduct(product: MyProductRow, errand: Errand): Promise<unknown> {
  return post(withQuery('app/trade/product/delete', idOf(product)), undefined, { errand })
}

function idOf({ id, tenantCode }: MyProductRow) {
  return tenantCode ? { id, tenantCode } : { id }
}

export function fetchProductTags(): Promise<ProductTag[]> {
  return getList('app/trade/tag/list')
}
