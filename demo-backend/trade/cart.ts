import { Hono } from 'hono'
import type { Id } from '@/core/id'
import { ok, refuse } from '../envelope'
import { onSale } from './listings'
import { ownRecords, same } from '../market'
import { signedIn, type Demo } from '../session'

interface Intent {
  cartId: number
  userId: number
  productId: number
}

export const intents = ownRecords((): Intent[] => [])

export const routes = new Hono<Demo>()

routes.post('/app/trade/cart/add', async (c) => {
  const { market } = c.var
  const { userId } = signedIn(c).person
  const { productId } = await c.req.json<{ productId: Id }>()
  const listing = onSale(market).find(({ id }) => same(id, productId)) ?? refuse('这批货已下架')
  const isThere = intents(market).some((intent) => intent.userId === userId && intent.productId === listing.id)
  if (!isThere) intents(market).push({ cartId: market.nextId(), userId, productId: listing.id })
  return ok(c, null)
})
