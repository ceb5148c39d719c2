import type { Figure } from '@/core/format'
import type { Id } from '@/core/id'
import type { Page, Paging } from '@/core/paged-list'
import { get, post, put, type RequestOptions } from '@/core/request'
import { withQuery } from '@/platform/query'
import { getList, getPage } from './lists'

// ---- goods on sale, as everybody sees them

export interface ListingSummary {
  id: Id
  categoryId?: Id
  categoryName?: string
  categoryParentName?: string
  /** The title that its merchant wrote. */
  variety: string
  cover?: string
  spec?: string
  origin?: string
  /** Missing or 0: to be agreed. */
  listPrice?: Figure
  unit?: string
  /** Kilograms in a unit. */
  baseUnitRatio?: Figure
  /** "unlimited": there is no end of it. */
  quantityMode?: string
  remainingQuantity?: Figure
  quantity?: Figure
  favorited?: boolean
  tags?: string[] | null
}

/** A paper that its merchant has uploaded for the goods. */
export interface ProductCert {
  certId?: Id
  certType?: number | null
  certTypeLabel?: string
  certName?: string
  certNo?: string
  issuer?: string
  validStart?: string
  validEnd?: string
  fileId?: Id | null
  certUrl?: string
}

/** A paragraph beside the description. */
export interface ListingBlock {
  blockId?: Id
  blockType?: Id
  blockTitle?: string
  /** HTML. */
  blockText?: string
  /** 0: hidden. */
  isShow?: Figure
}

/** A unit that buyers can order by. */
export interface SaleUnit {
  unitId: Id
  unitName?: string
  /** 1: the unit of `listPrice`. */
  isBase?: number
  /** 0: not offered now. */
  isSale?: number
  /** Kilograms in one. */
  ratio?: Figure
  /** Its own price. `unitPriceOf` finds one for units without. */
  price?: Figure
}

/** By its address alone, or with the file that it was uploaded as. */
export type ListingPicture = string | { fileId?: Id | null; ossId?: Id | null; url?: string; path?: string }

export interface ListingDetail extends ListingSummary {
  coverFileId?: Id | null
  /** Stands in for `origin`. */
  originName?: string
  images?: readonly ListingPicture[] | null
  videoUrl?: string
  video?: string
  grade?: string
  validUntil?: string
  units?: SaleUnit[] | null
  minQty?: Figure
  minQtyUnit?: string
  /** In kilograms. */
  minQtyKg?: Figure
  invoiceIncluded?: boolean | number | null
  purpose?: string
  freightMode?: Id
  grossWeight?: Figure
  netWeight?: Figure
  weightUnit?: string
  remark?: string

  shopId?: Id
  shopName?: string
  store?: { logo?: string; storeName?: string; dealCount?: number; address?: string; followed?: boolean } | null
  joinYears?: number
  creditLevel?: string
  certType?: string
  shipFromName?: string

  /** HTML. */
  content?: string
  detailImages?: string[] | null
  blocks?: ListingBlock[] | null
  tradeNotice?: string
  certs?: ProductCert[] | null
  harvestNote?: string
  goodsPeriod?: string
  packageSpec?: string
  qualityStandard?: string
  shipTimeliness?: string
  traceBaseName?: string
  traceAddress?: string
  traceImage?: string

  /** On the viewer's intent list. */
  inCart?: boolean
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
  return get('app/trade/product/detail', { id })
}

/** Answers the new state, or nothing. */
export function setProductFavorite(
  { id, shopId, categoryId }: Pick<ListingDetail, 'id' | 'shopId' | 'categoryId'>,
  favorite = true,
): Promise<boolean | null> {
  return post('app/trade/product/favorite', { productId: id, storeId: shopId, categoryId, favorite })
}

// ---- a merchant's own goods

/** A listing in its merchant's list. */
export interface MyProductRow extends ListingSummary {
  tenantCode?: string
  /** "online", "pending", "storage", "soldout", "offline" or "rejected". */
  status?: string
  /** Why it was rejected. */
  auditRemark?: string
  grade?: string
  packageSpec?: string
  harvestNote?: string
  remark?: string
}

export interface ProductUnit {
  unitId: Id | null
  /** 1: the unit that it is sold by. */
  isBase: number
  /** Kilograms in one. */
  ratio?: Figure
  price?: Figure
  /** -1: unlimited. */
  stock?: Figure
  isSale?: number
  sort?: number
}

export interface ProductLadder {
  unitId: Id | null
  minQty?: Figure
  maxQty?: Figure
  unitPrice?: Figure
  sort?: number
}

export interface ProductAttribute {
  attrName: string
  attrValue: string
  attrUnit: string
  attrSource?: number
  isFilter?: number
  sort?: number
}

export interface ProductNotice {
  blockType?: number
  blockTitle?: string
  blockText?: string
  isShow?: number
  sort?: number
}

/** A certificate as the form sends it, with the file that it was uploaded as. */
export interface ProductCertEntry {
  certType: Id
  certName?: string | null
  certNo?: string | null
  issuer?: string | null
  validStart?: string | null
  validEnd?: string | null
  fileId?: Id | null
}

/** What the publish form says of the goods: the back end keeps it as it was sent. */
export interface ProductTerms {
  productName: string
  productNo: string | null
  categoryId: Id | null
  storeId: Id | null
  /** null: for good. */
  validUntil: string | null
  sellingPoint: string | null
  remark: string | null
  originCode: string | null
  originName: string | null
  shipFromCode: string | null
  shipFromName: string | null
  grade: string | null
  packageSpec: string | null
  grossWeight: Figure
  netWeight: Figure
  /** "斤" or "公斤". */
  weightUnit: string
  isBatch: number

  productImageId: Id | null
  mediaFileIds: Id[]
  videoUrl: string | null
  videoId: Id | null
  /** HTML. Left out while the description has not changed. */
  content?: string
  detailFileIds: Id[]
  tagIds: Id[]

  /** 0: everybody, 1: all friends, 2: those in `visibleUserIds`. Without it a listing that is changed keeps what it has. */
  visibility?: number
  visibleUserIds?: Id[]

  tradeMode: number
  saleMode: number
  supplyMode: number
  agreementMinDays: Figure
  agreementMinQty: Figure
  priceAdjustMode: number | null
  arriveDate: string | null
  freightMode: number

  productPrice: Figure
  linePrice: Figure
  priceMin: Figure
  priceMax: Figure
  minQty: Figure
  minQtyUnitId: Id | null
  limitQty: Figure
  warnStock: Figure
  quantityMode: string
  quantity: Figure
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

/** With the addresses of its files, each list in the order of their ids. */
export type StoredProduct = { [Field in keyof Omit<ProductTerms, 'units' | 'certs'>]?: ProductTerms[Field] | null } & {
  coverUrl?: string
  mediaUrls?: string[] | null
  detailUrls?: string[] | null
  units?: (ProductUnit & { unitName?: string })[] | null
  certs?: (ProductCertEntry & { certUrl?: string })[] | null
  productStatus?: number | null
  auditStatus?: number | null
  auditRemark?: string | null
}

export interface ProductBody extends ProductTerms {
  /** The company that publishes. */
  tenantCode: string | null
  /** Of a listing that is changed. */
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

/** With all that its form holds, to edit or to copy. */
export function fetchMyProductDetail(id: Id, tenantCode?: string, options?: RequestOptions): Promise<StoredProduct> {
  return get('app/trade/product/mine/detail', { id, tenantCode: tenantCode || undefined }, options)
}

/** Answers the id of the new listing. `resendFromId` is the listing that it repeats. */
export function createProduct(product: ProductBody, resendFromId?: Id): Promise<Id | null> {
  const path = 'app/trade/product/create'
  return post(resendFromId ? withQuery(path, { resendFromId }) : path, product, { loading: '发布中' })
}

export function updateProduct(product: ProductBody): Promise<unknown> {
  return put('app/trade/product/update', product)
}

export function putProductOnSale(product: MyProductRow): Promise<unknown> {
  return post(withQuery('app/trade/product/online', idOf(product)))
}

export function takeProductOffSale(product: MyProductRow): Promise<unknown> {
  return post(withQuery('app/trade/product/offline', idOf(product)))
}

export function deleteProduct(product: MyProductRow): Promise<unknown> {
  return post(withQuery('app/trade/product/delete', idOf(product)))
}

function idOf({ id, tenantCode }: MyProductRow) {
  return tenantCode ? { id, tenantCode } : { id }
}

export function fetchProductTags(): Promise<ProductTag[]> {
  return getList('app/trade/tag/list')
}
