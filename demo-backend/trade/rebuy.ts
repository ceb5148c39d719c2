import { Hono } from 'hono'
import { ok } from '../envelope'
import type { Demo } from '../session'
import { listingSummary, onSale } from './listings'
import { ownOrder } from './orders'
import { categoryOf } from './stock'

export const routes = new Hono<Demo>()

/**
 * Finds goods for a buyer who wants to order the same again: the same listing, else others of the same variety, else
 * others of the same group.
 */
routes.get('/app/trade/order/rebuy', (c) => {
  const { market, session } = c.var
  const { order } = ownOrder(c, c.req.query('orderId'), 'buy')
  const [line] = order.items
  const variety = categoryOf(market, line!)!
  const listings = onSale(market, session)
  const ordered = listings.find(({ id }) => id === line!.productId)
  if (ordered) return ok(c, { result: 'direct', productId: ordered.id })

  const same = listings.filter(({ categoryId }) => categoryId === variety)
  if (same.length === 1) return ok(c, { result: 'similar', productId: same[0]!.id })
  const similar = same.length ? same : listings.filter(({ categoryId }) => groupIdOf(categoryId) === groupIdOf(variety))
  const candidates = similar.map((listing) => ({
    ...listingSummary(market, listing, c.req.url, session),
    productId: listing.id,
  }))
  return ok(c, { result: candidates.length ? 'choose' : 'none', candidates })
})

/**
 * The id of the group that a variety belongs to, such as 叶菜类. It is the id of the variety without the last two digits.
 */
function groupIdOf(categoryId: number): number {
  return Math.floor(categoryId / 100)
}
