import type { Id } from '@/core/id'
import type { PageAnswer, Paging } from '@/core/paged-list'
import { get, post } from '@/core/request'
import { withQuery } from '@/platform/query'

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

export function fetchShopList(query: ShopQuery): Promise<PageAnswer<ShopSummary>> {
  return get('app/shop/list', query)
}

/** The grades that shops and companies can be filtered by. */
export function fetchShopFilterGrades(categoryId?: Id): Promise<string[] | null> {
  return get('app/shop/filter/grades', { categoryId: categoryId || undefined })
}

/** Answers the new state, or nothing. */
export function setShopFollow(shopId: Id, follow = true): Promise<boolean | null> {
  return post(withQuery('app/shop/follow', { shopId, follow }))
}

export function fetchMyShops(tenantCode?: string): Promise<MyShop[] | null> {
  return get('app/shop/mine', { tenantCode: tenantCode || undefined })
}
