import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { get, post } from '@/core/request/request'
import { withQuery } from '@/platform/query'
import { getList, getPage } from './lists'
import { withNumbers } from './numbers'

export interface ShopSummary {
  shopId: Id
  storeName: string
  logo?: string | null
  address?: string | null
  /** What the shop mainly sells. */
  categoryName?: string | null
  creditLevel?: string | null
  followCount?: number | null
  dealCount?: number | null
  followed?: boolean | null
  productPreview?: ShopProductPreview[] | null
}

export interface ShopProductPreview {
  id: Id
  name?: string | null
  cover?: string | null
  listPrice?: Numeric
  unit?: string | null
  /** Kilograms in a unit. */
  baseUnitRatio?: Numeric
  categoryId?: Id | null
}

/** A merchant, with those of their goods that match the search. */
export interface SellingCompany {
  storeId: Id
  shortName?: string | null
  storeName?: string | null
  /** The company is certified. */
  audited?: boolean | null
  creditLevel?: string | null
  followed?: boolean | null
  address?: string | null
  linkman?: string | null
  phone?: string | null
  dealCount?: number | null
  /** The number of all goods that match. `products` contains only the first ones. */
  productCount?: number | null
  products?: CompanyProduct[] | null
}

export interface CompanyProduct {
  productId: Id
  name: string
  grade?: string | null
  spec?: string | null
  price?: Numeric
  unit?: string | null
  /** Kilograms in a unit. */
  baseUnitRatio?: Numeric
  minQty?: Numeric
  minQtyUnitName?: string | null
  /** 2: unlimited. */
  quantityMode?: number | string | null
  /** In kilograms. */
  stock?: Numeric
}

/** A shop of one of the user's companies. */
export interface MyShop {
  storeId: Id
  storeName: string
  companyName?: string | null
  tenantCode: string
}

export interface ShopQuery extends Paging {
  keyword?: string
  sort?: string
  categoryId?: Id
  grade?: string
}

export function fetchShopList(query: ShopQuery): Promise<Page<ShopSummary>> {
  return withNumbers(getPage('app/shop/list', query), { followCount: true, dealCount: true })
}

/** The merchants that sell what the user is looking for. */
export function fetchSellingCompanies(query: ShopQuery): Promise<Page<SellingCompany>> {
  return withNumbers(getPage('app/trade/find/company', query), { dealCount: true, productCount: true })
}

/** The grades in which goods are on sale. Shops and merchants can be filtered by them. */
export function fetchShopFilterGrades(categoryId?: Id): Promise<string[]> {
  return getList('app/shop/filter/grades', { categoryId: categoryId || undefined })
}

/** Resolves to whether the user follows the shop now. null if the back end doesn't say. */
export function setShopFollow(shopId: Id, follow = true, errand: Errand): Promise<boolean | null> {
  return post(withQuery('app/shop/follow', { shopId, follow }), undefined, { errand })
}

export function fetchMyShops(tenantCode?: string): Promise<MyShop[]> {
  return getList('app/shop/mine', { tenantCode: tenantCode || undefined })
}

/** A shop, as its own merchant sees it. */
export interface ShopDetail {
  storeName?: string | null
  logo?: string | null
  /** The shop's number, as customers see it. */
  storeNo?: string | null
  /** What the shop mainly sells. */
  categoryName?: string | null
  joinYears?: number | null
  creditLevel?: string | null
  /** "1" or missing: certified. */
  auditStatus?: Id | null
}

export function fetchShopDetail(shopId: Id): Promise<ShopDetail | null> {
  return withNumbers(get('app/shop/detail', { shopId }), { joinYears: true })
}
