import { Hono } from 'hono'
import { ok } from '../envelope'
import { perMarket } from '../market'
import type { Demo } from '../session'

/** The page visits that the app has reported, the oldest first. */
export const visits = perMarket((): Record<string, string>[] => [])

export const routes = new Hono<Demo>()

routes.post('/app/visit/report', (c) => {
  visits(c.var.market).push(c.req.query())
  return ok(c, null)
})
