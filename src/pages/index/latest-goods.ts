/*
 * Builds the two widgets of the built-in home tab from a request for four recommended supply
 * listings and, after it has ended, one for three shops. A failed request becomes null, so a
 * single failure only leaves its own widget without data.
 */
import type { DiyItem, DiyShopRow } from '@/api/diy'
import { fetchProductPage } from '@/api/products'
import { fetchShopList, type ShopSummary } from '@/api/shops'

/** Loads shops and the latest listings, as widgets for the built-in home tab. null if neither could be loaded. */
export async function loadLatestGoods(): Promise<DiyItem[] | null> {
  const listings = await fetchProductPage({ type: 'supply', recommend: 1, page: 1, pageSize: 4 }).catch(() => null)
  const shops = await fetchShopList({ page: 1, pageSize: 3 }).catch(() => null)
  // An answer without rows is still an answer and passes: its widget then has an empty list.
  if (!listings && !shops) return null
  return [
    {
      type: 'shop',
      params: { showTitle: true, subtitle: '严选认证，交易更放心' },
      style: { marginTop: 10 },
      data: shops?.rows.map(toShopRow) ?? [],
    },
    {
      type: 'listing',
      params: { showTitle: true, moreLink: '/pages-trade/hall/supply' },
      style: { fontSize: 14, paddingTop: 0 },
      data: listings?.rows ?? [],
    },
  ]
}

/**
 * Fits a shop to the widget's field names: `storeName` becomes `name`, `address` becomes
 * `description` and `dealCount` becomes `tradeCount`.
 */
function toShopRow(shop: ShopSummary): DiyShopRow {
  return {
    shopId: shop.shopId,
    name: shop.storeName,
    logo: shop.logo,
    description: shop.address,
    categoryName: shop.categoryName,
    creditLevel: shop.creditLevel,
    tradeCount: shop.dealCount,
    followed: shop.followed,
  }
}
