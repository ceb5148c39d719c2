import { Hono } from 'hono'
import type { Tour } from '../app'
import { ok } from '../envelope'
import { ownRecords } from '../market'
import { signedIn, type Demo } from '../session'

export const TOUR: Tour[] = [
  { url: '/pages-logistics/warehouse/self/inbound', as: '06' },
  { url: '/pages-logistics/warehouse/self/inbound', as: '23', note: '只有一间仓，五百个批次' },
  { url: '/pages-logistics/warehouse/self/inbound', as: '02', note: '没有仓' },
  { url: '/pages-logistics/warehouse/self/outbound', as: '06' },
  { url: '/pages-logistics/warehouse/self/outbound', as: '23', note: '只有一间仓，五百个批次' },
  { url: '/pages-logistics/warehouse/self/outbound', as: '02', note: '没有仓' },
  { url: '/pages-logistics/warehouse/self/move', as: '06' },
  { url: '/pages-logistics/warehouse/self/move', as: '23', note: '只有一间仓，五百个批次' },
  { url: '/pages-logistics/warehouse/self/move', as: '02', note: '没有仓' },
  { url: '/pages-logistics/warehouse/self/stocktake', as: '06' },
  { url: '/pages-logistics/warehouse/self/stocktake', as: '23', note: '只有一间仓，五百个批次' },
  { url: '/pages-logistics/warehouse/self/stocktake', as: '02', note: '没有仓' },
  { url: '/pages-logistics/warehouse/self/inbound' },
]

/** That somebody has typed, by company. */
const typedSpecs = ownRecords(() => new Map([['100103', ['单果6两']]]))

export const routes = new Hono<Demo>()

routes.get('/app/quality/specs', (c) => {
  const specs = ['80毫米，20斤箱', '75毫米，筐装', '统货']
  return ok(
    c,
    specs.map((label) => ({ label, value: label })),
  )
})

routes.get('/app/warehouse/spec/list', (c) => ok(c, typedSpecs(c.var.market).get(signedIn(c).tenantCode) ?? []))

routes.post('/app/warehouse/spec/remember', async (c) => {
  const { tenantCode } = signedIn(c)
  const { specName } = await c.req.json<{ specName: string }>()
  const known = typedSpecs(c.var.market)
  known.set(tenantCode, [...new Set([...(known.get(tenantCode) ?? []), specName])])
  return ok(c, null)
})
