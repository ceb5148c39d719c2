import { Hono } from 'hono'
import { ok } from '../envelope'
import { isSameId, type Market } from '../market'
import type { Demo } from '../session'

type Region = Market['regions'][number]

export const routes = new Hono<Demo>()

routes.get('/app/region/children', (c) => {
  const parentId = c.req.query('parentId') ?? 0
  const children = c.var.market.regions.filter((region) => isSameId(region.parentId, parentId))
  return ok(c, children)
})

routes.get('/app/region/by-ids', (c) => {
  const ids = (c.req.query('ids') ?? '').split(',')
  const named = c.var.market.regions.filter((region) => ids.includes(String(region.regionId)))
  return ok(c, named)
})

/** Finds a region by its official code. Returns it with the province and city that it belongs to. */
routes.get('/app/region/by-zip', (c) => {
  const { regions } = c.var.market
  const found = regions.find((region) => region.zipCode === c.req.query('zipCode'))
  return ok(c, found ? regionPath(regions, found) : [])
})

/** The province and city that a region belongs to, followed by the region itself. */
export function regionPath(regions: readonly Region[], region: Region): Region[] {
  const parent = regions.find(({ regionId }) => regionId === region.parentId)
  return parent ? [...regionPath(regions, parent), region] : [region]
}
