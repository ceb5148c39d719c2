import { Hono } from 'hono'
import { ok } from '../envelope'
import type { Demo } from '../session'
import { listingSummary, onSale } from './listings'
import { ownOrder } from './orders'
import { categoryOf } from './stock'

export const routes = new Hono<Demo>()

/** Finds goods to order again: the same listing, or others of the same variety, or at least of the same group. */
routes.get('/app/trade/order/rebuy', (c) => {
  const { market, session } = c.var
  const { order } = ownOrder(c, c.req.query('orderId'), 'buy')
  const [line] = order.items
  const variety = categoryOf(market, line!)!
  const offers = onSale(market, session)
  const ordered = offers.find(({ id }) => id === line!.productId)
  if (ordered) return ok(c, { result: 'direct', productId: ordered.id })

  const same = offers.filter(({ categoryId }) => categoryId === variety)
  if (same.length === 1) return ok(c, { result: 'similar', productId: same[0]!.id })
  const similar = same.length ? same : offers.filter(({ categoryId }) => kindOf(categoryId) === kindOf(variety))
  const candidates = similar.map((listing) => ({
    ...listingSummary(market, listing, c.req.url, session),
    productId: listing.id,
  }))
  return ok(c, { result: candidates.length ? 'choose' : 'none', candidates })
})

/** The group of a variety, such as 叶菜类. Its id is that of the variety without the last two digits. */
function kindOf(categoryId: number): number {
  return Math.floor(categoryId / 100)
}
