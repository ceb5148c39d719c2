/*
 * Lists a market's warehouse inspections and lets a user whose tenant is the market check in at
 * one. The rows live in `inspections`, which both routes and the test in `WRITES` share: the list
 * route filters them, and the confirm route moves a row from status 1 to 2 in place, so the next
 * read shows it.
 */
import { Hono } from 'hono'
import type { Inspection } from '@/api/warehouse-work'
import type { Tour, Write } from '../app'
import { ok, okPage, refuse } from '../envelope'
import { perMarket, isSameId } from '../market'
import { signedIn, type Demo } from '../session'
import { MARKET } from './places'

export const TOUR: Tour[] = [
  { url: '/pages-logistics/inspection-checkin/index', as: '07' },
  { url: '/pages-logistics/inspection-checkin/index', as: '06', note: '没有任务' },
]

export const WRITES: Write[] = [
  {
    url: '/pages-logistics/inspection-checkin/index',
    as: '07',
    tap: ['确认打卡'],
    look: (market) => inspections(market).map(({ status }) => status),
    result: [2, 1],
  },
]

export const inspections = perMarket((): Inspection[] => [
  {
    inspectionId: 6851,
    inspectionNo: 'XJ{-0}851',
    status: 1,
    whName: '4号监管库',
    inspectType: 1,
    planTime: '+0d 06:00',
    itemCount: 12,
  },
  {
    inspectionId: 6852,
    inspectionNo: 'XJ{-0}852',
    status: 1,
    whName: '1号冷藏库',
    inspectType: 2,
    planTime: '+0d 09:30',
    itemCount: 5,
  },
])

export const routes = new Hono<Demo>()

routes.get('/app/logistics/inspection/page', (c) => {
  // Other tenants get an empty page here, whereas the confirm route refuses them.
  const own = signedIn(c).tenantCode === MARKET ? inspections(c.var.market) : []
  const { status } = c.req.query()
  return okPage(
    c,
    own.filter((one) => !status || isSameId(one.status, status)),
  )
})

routes.put('/app/logistics/inspection/:id/confirm', (c) => {
  if (signedIn(c).tenantCode !== MARKET) refuse('没有巡检权限')
  const found = inspections(c.var.market).find(({ inspectionId }) => isSameId(inspectionId, c.req.param('id')))
  // An unknown id leaves `found` undefined, so it gets the same refusal as a row that is already
  // at 2.
  if (found?.status !== 1) return refuse('这项巡检已经打过卡了')
  found.status = 2
  return ok(c, null)
})
