import type { Figure } from '@/core/format'
import type { Id } from '@/core/id'
import type { PageAnswer, Paging } from '@/core/paged-list'
import { get } from '@/core/request'

/** A listing as everybody sees it. */
export interface ListingSummary {
  id: Id
  categoryId?: Id
  categoryName?: string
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
  tags?: string[] | null
}

export interface ListingDetail extends ListingSummary {
  /** On the viewer's intent list. */
  inCart?: boolean
  cartId?: Id | null
}

/** A listing as its merchant sees it. */
export interface MyProductRow {
  id: Id
  tenantCode?: string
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

export function fetchProductPage(query: ProductQuery): Promise<PageAnswer<ListingSummary>> {
  return get('app/trade/product/page', query)
}

export function fetchProductDetail(id: Id): Promise<ListingDetail> {
  return get('app/trade/product/detail', { id })
}

export function fetchMyProducts(
  query: Paging & { tenantCode?: string; keyword?: string },
): Promise<PageAnswer<MyProductRow>> {
  return get('app/trade/product/mine', query)
}

/** With all that its form holds, to edit or to copy. */
export function fetchMyProductDetail(id: Id, tenantCode?: string): Promise<MyProductRow> {
  return get('app/trade/product/mine/detail', { id, tenantCode: tenantCode || undefined })
}
