import type { Figure } from '@/core/format'
import type { Id } from '@/core/id'
import type { Page, Paging } from '@/core/paged-list'
import { get, post } from '@/core/request'
import { withQuery } from '@/platform/query'
import { getList, getPage } from './lists'

export interface ShopSummary {
  shopId: Id
  storeName: string
  logo?: string
  address?: string
  /** What it mainly sells. */
  categoryName?: string
  creditLevel?: string
  followCount?: number
  dealCount?: number
  followed?: boolean
  /** Some of what it sells. */
  productPreview?: ShopProductPreview[] | null
}

export interface ShopProductPreview {
  id: Id
  name?: string
  cover?: string
  listPrice?: Figure
  unit?: string
  /** Kilograms in a unit. */
  baseUnitRatio?: Figure
  categoryId?: Id
}

/** A merchant with those of his goods that were asked for. */
export interface SellingCompany {
  storeId: Id
  shortName?: string
  storeName?: string
  /** Certified. */
  audited?: boolean
  creditLevel?: string
  followed?: boolean
  address?: string
  linkman?: string
  phone?: string
  dealCount?: number
  /** All that match; `products` are the first of them. */
  productCount?: number
  products?: CompanyProduct[] | null
}

export interface CompanyProduct {
  productId: Id
  name: string
  grade?: string
  spec?: string
  price?: Figure
  unit?: string
  /** Kilograms in a unit. */
  baseUnitRatio?: Figure
  minQty?: Figure
  minQtyUnitName?: string
  /** 2: unlimited. */
  quantityMode?: number | string
  /** In kilograms. */
  stock?: Figure
}

/** A shop of the user's own companies. */
export interface MyShop {
  storeId: Id
  storeName: string
  companyName?: string
  tenantCode: string
}

export interface ShopQuery extends Paging {
  keyword?: string
  sort?: string
  categoryId?: Id
  grade?: string
}

export function fetchShopList(query: ShopQuery): Promise<Page<ShopSummary>> {
  return getPage('app/shop/list', query)
}

/** Who sells what is asked for. */
export function fetchSellingCompanies(query: ShopQuery): Promise<Page<SellingCompany>> {
  return getPage('app/trade/find/company', query)
}

/** The grades that shops and companies can be filtered by. */
export function fetchShopFilterGrades(categoryId?: Id): Promise<string[]> {
  return getList('app/shop/filter/grades', { categoryId: categoryId || undefined })
}

/** Answers the new state, or nothing. */
export function setShopFollow(shopId: Id, follow = true): Promise<boolean | null> {
  return post(withQuery('app/shop/follow', { shopId, follow }))
}

export function fetchMyShops(tenantCode?: string): Promise<MyShop[]> {
  return getList('app/shop/mine', { tenantCode: tenantCode || undefined })
}

/** A shop as its own merchant sees it. */
export interface ShopDetail {
  storeName?: string
  logo?: string
  /** As customers know it. */
  storeNo?: string
  /** What it mainly sells. */
  categoryName?: string
  joinYears?: number
  creditLevel?: string
  /** "1": certified. */
  auditStatus?: Id
}

export function fetchShopDetail(shopId: Id): Promise<ShopDetail | null> {
  return get('app/shop/detail', { shopId })
}
