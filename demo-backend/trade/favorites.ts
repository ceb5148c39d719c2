import { Hono } from 'hono'
import type { FavoriteCategory, FavoriteProduct } from '@/api/favorites'
import type { Id } from '@/core/format/id'
import type { Tour, Write } from '../app'
import { ok, okPage } from '../envelope'
import { companyOf, isSameId } from '../market'
import { signedIn, type Demo } from '../session'
import { publicDemand, favoriteDemands } from './demands'
import { isMarked, mark } from './favorite-marks'
import { favoriteListings, listingSummary } from './listings'
import { groupOf, todaysPrices, favoriteVarieties } from './prices'
import { followed, shopsOf, shopWithGoods } from './shops'

const PAGE = '/pages-trade/shop/follow'

export const TOUR: Tour[] = [{ url: PAGE }, { url: PAGE, as: '06' }, { url: PAGE, as: '12', note: '什么也没收藏' }]

export const WRITES: Write[] = [
  {
    url: PAGE,
    as: '06',
    tap: ['已关注'],
    look: (market) => [...followed(market).get(106)!],
    result: ['302', '304'],
  },
  {
    url: PAGE,
    as: '06',
    open: '商品',
    tap: ['取消收藏'],
    look: (market) => favoriteListings(market).get(106)?.size,
    result: 2,
  },
]

/** The id that the app sends to remove a listing from the favourites. It differs from the id of the listing. */
const favoriteIdOf = (listingId: Id) => `SKU${listingId}`

export const routes = new Hono<Demo>()

routes.get('/app/shop/follow/page', (c) => {
  const { market } = c.var
  const session = signedIn(c)
  const shops = shopsOf(market).filter(({ store }) => isMarked(followed(market), store.storeId, session))
  return okPage(
    c,
    shops.map((shop) => shopWithGoods(market, shop, c.req.url, session)),
  )
})

routes.get('/app/trade/price/favorite/page', (c) => {
  const { market } = c.var
  const session = signedIn(c)
  return okPage<FavoriteCategory>(
    c,
    market.varieties
      .filter(({ categoryId }) => isMarked(favoriteVarieties(market), categoryId, session))
      .map((variety) => {
        const { categoryId, name, price, onSaleQty } = variety
        const { unit, changeRate } = todaysPrices(variety)
        const parentName = groupOf(market, variety)?.name
        return { categoryId, name, parentName, path: `${parentName}-${name}`, price, unit, changeRate, onSaleQty }
      }),
  )
})

routes.get('/app/trade/product/favorite/page', (c) => {
  const { market } = c.var
  const session = signedIn(c)
  return okPage<FavoriteProduct>(
    c,
    market.listings
      .filter(({ id }) => isMarked(favoriteListings(market), id, session))
      .map((listing) => ({
        ...listingSummary(market, listing, c.req.url, session),
        favoriteSkuId: favoriteIdOf(listing.id),
        onSale: listing.status === 'online',
        shopId: listing.storeId,
        shopName: companyOf(market, listing.tenantCode)?.store?.storeName,
      })),
  )
})

routes.post('/app/trade/product/favorite/remove', (c) => {
  const ids = favoriteListings(c.var.market).get(signedIn(c).person.userId)
  for (const id of ids ?? []) if (isSameId(favoriteIdOf(id), c.req.query('favoriteSkuId'))) ids!.delete(id)
  return ok(c, true)
})

routes.get('/app/trade/purchase/favorite/page', (c) => {
  const { market } = c.var
  const session = signedIn(c)
  return okPage(
    c,
    market.demands
      .filter(({ id }) => isMarked(favoriteDemands(market), id, session))
      .map((demand) => publicDemand(market, demand)),
  )
})

routes.post('/app/trade/purchase/favorite', async (c) => {
  const { purchaseId, favorite } = await c.req.json<{ purchaseId: Id; favorite: boolean }>()
  mark(favoriteDemands(c.var.market), purchaseId, signedIn(c), favorite)
  return ok(c, favorite)
})
