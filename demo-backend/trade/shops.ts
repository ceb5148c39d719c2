import { Hono } from 'hono'
import type { ShopSummary } from '@/api/shops'
import { fullAddress, ok, okPage } from '../envelope'
import { ownRecords, type Company, type Market } from '../market'
import { signedIn, type Demo, type Session } from '../session'

type Shop = Company & { store: NonNullable<Company['store']> }

/** Of each person, the shops that he follows. */
const followed = ownRecords(() => new Map<number, Set<string>>())

export const routes = new Hono<Demo>()

routes.get('/app/shop/list', (c) => {
  const { keyword = '' } = c.req.query()
  const shops = shopsOf(c.var.market).filter(({ store }) => store.storeName.includes(keyword))
  return okPage(
    c,
    shops.map((shop) => shopSummary(c.var.market, shop, c.req.url, c.var.session)),
  )
})

routes.post('/app/shop/follow', (c) => {
  const { shopId = '', follow } = c.req.query()
  const { userId } = signedIn(c).person
  const shops = followed(c.var.market).get(userId) ?? new Set()
  followed(c.var.market).set(userId, shops)
  if (follow === 'false') shops.delete(shopId)
  else shops.add(shopId)
  return ok(c, shops.has(shopId))
})

/** The busiest first. */
export function shopsOf({ companies }: Market): Shop[] {
  return companies
    .filter((company): company is Shop => Boolean(company.store))
    .sort((a, b) => b.store.dealCount - a.store.dealCount)
}

export function shopSummary(market: Market, shop: Shop, url: string, session?: Session): ShopSummary {
  const { storeId, storeName, logo, categoryName, followCount, dealCount } = shop.store
  return {
    shopId: storeId,
    storeName,
    logo: fullAddress(url, logo),
    address: shop.address,
    categoryName,
    creditLevel: shop.creditLevel,
    followCount,
    dealCount,
    followed: Boolean(session && followed(market).get(session.person.userId)?.has(String(storeId))),
  }
}
