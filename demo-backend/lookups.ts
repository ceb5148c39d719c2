/*
 * Serves the app's shared lists as GET routes: banks from a constant, the others from the current
 * market, wrapped by `ok`.
 */
import { Hono } from 'hono'
import { ok } from './envelope'
import { same } from './market'
import type { Demo } from './session'

const BANKS = [
  { dictLabel: '丰屿湾农商银行' },
  { dictLabel: '冀中惠民银行' },
  { dictLabel: '保定城乡银行' },
  { dictLabel: '燕南商业银行' },
  { dictLabel: '北屿村镇银行' },
  { dictLabel: '津冀合作银行' },
]

export const routes = new Hono<Demo>()

routes.get('/app/dict/public/bank_name', (c) => ok(c, BANKS))
routes.get('/app/market/stalls', (c) => ok(c, c.var.market.stalls))
routes.get('/app/trade/unit/list', (c) => ok(c, c.var.market.units))
routes.get('/app/trade/category/tree', (c) => ok(c, c.var.market.categories))

routes.get('/app/trade/category/grade/list', (c) => {
  const variety = c.var.market.varieties.find(({ categoryId }) => same(categoryId, c.req.query('categoryId')))
  // A category that matches no variety gets an empty list, not a refusal. Each grade name becomes
  // an object with `gradeName`.
  return ok(c, variety?.grades.map((gradeName) => ({ gradeName })) ?? [])
})
