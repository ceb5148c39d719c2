/*
 * Runs `doOnce` behind a real route and checks repeated, simultaneous and refused requests.
 */
import { Hono } from 'hono'
import { expect, it } from 'vitest'
import { ok, refuse } from './envelope'
import { doOnce } from './idempotency'
import { openMarket } from './market'
import { openSession, type Demo } from './session'

it('handles each requestId once, and accepts that of a refused write again', async () => {
  const market = openMarket()
  const app = new Hono<Demo>()
  const placed: number[] = []
  app.post('/order', async (c) => {
    c.set('market', market)
    c.set('session', openSession(market.people[0]!))
    const order = await c.req.json<{ requestId: string; weight: number }>()
    // `push` returns the new length, so each answer tells how many orders had been placed when its
    // write ran.
    return ok(c, await doOnce(c, order, () => (order.weight > 100 ? refuse('库存不足') : placed.push(order.weight))))
  })

  async function send(requestId: string, weight: number) {
    const answer = await app.request('/order', { method: 'POST', body: JSON.stringify({ requestId, weight }) })
    const { data, msg } = await answer.json()
    return data ?? msg
  }

  expect(await send('a', 500)).toBe('库存不足')
  // Both requests must share one write. If each ran its own, the answers would be 1 and 2.
  expect(await Promise.all([send('a', 50), send('a', 50)])).toEqual([1, 1])
  // The weight differs, but the known `requestId` still returns the first result.
  expect(await send('a', 60)).toBe(1)
  expect(await send('b', 60)).toBe(2)
  expect(placed).toEqual([50, 60])
})
