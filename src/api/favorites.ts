import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { post } from '@/core/request/request'
import { withQuery } from '@/platform/query'
import { getPage } from './lists'
import { withNumbers } from './numbers'
import type { PublicDemand } from './purchases'
import type { ShopSummary } from './shops'

// The lists of what the user has marked as a favourite. Each kind of favourite has its own function to add or remove
// one, such as `setShopFollow` for shops.

export interface FavoriteCategory {
  categoryId: Id
  name?: string | null
  parentName?: string | null
  /** The names of the parent categories and of this one, as one text. */
  path?: string | null
  /** Today's price per `unit`. */
  price?: Numeric
  unit?: string | null
  /** The change since yesterday, in per cent. */
  changeRate?: Numeric
  /** How much is on sale, in kilograms. */
  onSaleQty?: Numeric
}

export interface FavoriteProduct {
  favoriteSkuId: Id
  /** The id of the listing. Missing if the listing no longer exists. */
  id?: Id | null
  categoryId?: Id | null
  cover?: string | null
  variety?: string | null
  categoryName?: string | null
  listPrice?: Numeric
  unit?: string | null
  onSale?: boolean | null
  shopName?: string | null
  shopId?: Id | null
}

export function fetchFollowedShops(query: Paging): Promise<Page<ShopSummary>> {
  return withNumbers(getPage('app/shop/follow/page', query), { followCount: true, dealCount: true })
}

export function fetchFavoriteCategories(query: Paging): Promise<Page<FavoriteCategory>> {
  return getPage('app/trade/price/favorite/page', query)
}

export function fetchFavoriteProducts(query: Paging): Promise<Page<FavoriteProduct>> {
  return getPage('app/trade/product/favorite/page', query)
}

export function removeFavoriteProduct(favoriteSkuId: Id, errand: Errand): Promise<unknown> {
  return post(withQuery('app/trade/product/favorite/remove', { favoriteSkuId }), undefined, { errand })
}

export function fetchFavoriteDemands(query: Paging): Promise<Page<PublicDemand>> {
  return withNumbers(getPage('app/trade/purchase/favorite/page', query), { publisherDealCount: true })
}
