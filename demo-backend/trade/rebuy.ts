import { Hono } from 'hono'
import { ok } from '../envelope'
import type { Demo } from '../session'
import { listingSummary, onSale } from './listings'
import { ownOrder } from './orders'
import { listingOf } from './stock'

export const routes = new Hono<Demo>()

/** The same goods; else those of the same variety, or of its kind. */
routes.get('/app/trade/order/rebuy', (c) => {
  const { market, session } = c.var
  const { order } = ownOrder(c, c.req.query('orderId'), 'buy')
  const ordered = listingOf(market, order.items[0]!.productId)
  const offers = onSale(market, session)
  if (offers.includes(ordered)) return ok(c, { result: 'direct', productId: ordered.id })

  const same = offers.filter(({ categoryId }) => categoryId === ordered.categoryId)
  if (same.length === 1) return ok(c, { result: 'similar', productId: same[0]!.id })
  const similar = same.length
    ? same
    : offers.filter(({ categoryId }) => kindOf(categoryId) === kindOf(ordered.categoryId))
  const candidates = similar.map((listing) => ({
    ...listingSummary(market, listing, c.req.url, session),
    productId: listing.id,
  }))
  return ok(c, { result: candidates.length ? 'choose' : 'none', candidates })
})

/** The first digits name the kind. */
function kindOf(categoryId: number): number {
  return Math.floor(categoryId / 100)
}
