import { Hono } from 'hono'
import type { Id } from '@/core/format/id'
import type { Tour, Write } from '../app'
import { ok, okPage, refuse } from '../envelope'
import { companyOf, perMarket, isSameId } from '../market'
import { signedIn, type Demo } from '../session'
import { favoriteListings, listingSummary, onSale } from './listings'
import { followed } from './shops'

export const TOUR: Tour[] = [
  { url: '/pages-trade/hall/detail?id=2001' },
  { url: '/pages-trade/hall/detail?id=2012', as: '02' },
  { url: '/pages-trade/hall/detail?id=2045', as: '02', note: '没有价格和图片' },
]

const LISTING = { url: '/pages-trade/hall/detail?id=2001', as: '02' } as const

export const WRITES: Write[] = [
  {
    ...LISTING,
    tap: ['加入意向'],
    look: (market) => intents(market).map(({ userId, productId }) => [userId, productId]),
    result: [[102, 2001]],
  },
  { ...LISTING, tap: ['收藏'], look: (market) => [...(favoriteListings(market).get(102) ?? [])], result: ['2001'] },
  { ...LISTING, tap: ['+ 关注'], look: (market) => [...(followed(market).get(102) ?? [])], result: ['301'] },
]

interface Intent {
  cartId: number
  userId: number
  productId: number
}

export const intents = perMarket((): Intent[] => [])

export const routes = new Hono<Demo>()

routes.post('/app/trade/cart/add', async (c) => {
  const { market } = c.var
  const { userId } = signedIn(c).person
  const { productId } = await c.req.json<{ productId: Id }>()
  const listing = onSale(market, c.var.session).find(({ id }) => isSameId(id, productId)) ?? refuse('这批货已下架')
  const isThere = intents(market).some((intent) => intent.userId === userId && intent.productId === listing.id)
  if (!isThere) intents(market).push({ cartId: market.nextId(), userId, productId: listing.id })
  return ok(c, null)
})

/** The user's intent list (意向), the latest addition first. Goods that are not on sale now are left out. */
routes.get('/app/trade/cart/page', (c) => {
  const { market, session } = c.var
  const { userId } = signedIn(c).person
  const { keyword = '' } = c.req.query()
  const listings = onSale(market, session)
  const rows = intents(market)
    .filter((intent) => intent.userId === userId)
    .reverse()
    .flatMap(({ cartId, productId }) => {
      const listing = listings.find(({ id }) => id === productId)
      if (!listing?.variety.includes(keyword)) return []
      const shopName = companyOf(market, listing.tenantCode)?.store?.storeName
      return { ...listingSummary(market, listing, c.req.url, session), id: cartId, productId, shopName }
    })
  return okPage(c, rows)
})

routes.post('/app/trade/cart/remove', (c) => {
  const own = intents(c.var.market)
  const { userId } = signedIn(c).person
  const index = own.findIndex((intent) => intent.userId === userId && isSameId(intent.cartId, c.req.query('id')))
  if (index >= 0) own.splice(index, 1)
  return ok(c, null)
})

routes.post('/app/trade/cart/mine/ids', async (c) => {
  const { userId } = signedIn(c).person
  const { productIds } = await c.req.json<{ productIds: Id[] }>()
  const found = intents(c.var.market).filter(
    (intent) => intent.userId === userId && productIds.some((id) => isSameId(id, intent.productId)),
  )
  return ok(
    c,
    found.map(({ productId, cartId }) => ({ productId, cartId })),
  )
})
