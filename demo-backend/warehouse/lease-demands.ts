/*
 * Takes a company's demand for a room from application to acceptance or closing. A new demand
 * starts at status 1. One sent to the market is answered automatically, while one in the hall
 * waits until another company offers a room, which creates a lease that both then sign. The routes
 * read through `demandsOf`, directly or by `findDemand`, because that is where the automatic
 * answers are applied. Rows for the client are put together from the demand, its lease and the
 * room.
 */
import { Hono } from 'hono'
import type { LeaseDemand, LessorLocation, NewLeaseDemand } from '@/api/warehouse-leases'
import type { Id } from '@/core/format/id'
import { LEASE_CHANNEL } from '@/domain/warehouse-const'
import type { Tour, Write } from '../app'
import { datedNumber, timeText } from '../dates'
import { ok, okRows, refuse } from '../envelope'
import { doOnce } from '../idempotency'
import { isSameId, type Market } from '../market'
import { signedIn, type Demo } from '../session'
import { createLease, type Demand, demands, leases } from './leases'
import { findPlace, primaryRooms, roomsToLet } from './places'

export const TOUR: Tour[] = [
  { url: '/pages-logistics/warehouse/lease/apply', as: '24' },
  { url: '/pages-logistics/warehouse/lease/apply' },
  { url: '/pages-logistics/warehouse/lease/hall', as: '06' },
  { url: '/pages-logistics/warehouse/lease/hall', as: '02', note: '没有可出租的仓' },
  { url: '/pages-logistics/warehouse/lease/mine', as: '24' },
  { url: '/pages-logistics/warehouse/lease/mine?tab=accepted', as: '06' },
  { url: '/pages-logistics/warehouse/lease/mine', as: '07', note: '没有需求' },
  { url: '/pages-logistics/warehouse/lease/info', as: '06', note: '一间已出租' },
  { url: '/pages-logistics/warehouse/lease/info', as: '24', note: '转租来的' },
  { url: '/pages-logistics/warehouse/lease/info', as: '22', note: '待双方签署' },
  { url: '/pages-logistics/warehouse/lease/info', as: '21', note: '今天到期' },
  { url: '/pages-logistics/warehouse/lease/info?tab=apply', as: '02' },
  { url: '/pages-logistics/warehouse/lease/info', as: '12', note: '没有仓' },
]

export const WRITES: Write[] = [
  {
    url: '/pages-logistics/warehouse/lease/apply',
    as: '24',
    fill: {
      开始日期: ['今天'],
      结束日期: ['明天'],
      '期望租金（选填）': '120.5',
      联系人: '韦春兰',
      联系电话: '13800000024',
    },
    tap: ['提交申请'],
    look: (market) => latestDemand(market, '100107'),
    result: [LEASE_CHANNEL.MARKET, 1, '韦春兰', 120.5, 2],
  },
  {
    url: '/pages-logistics/warehouse/lease/mine',
    as: '22',
    tap: ['关闭这条需求', '关闭'],
    look: (market) => latestDemand(market, '100105'),
    result: [LEASE_CHANNEL.HALL, 4, '符亚明', 120, 1],
  },
]

/**
 * For the tests in `WRITES`: channel, status, contact and expected rent of a company's latest demand, and the number of
 * all its demands.
 */
function latestDemand(market: Market, tenantCode: string) {
  // Reads `demands` directly, since `demandsOf` could change a status while the test looks. The
  // last entry is the latest because new demands are pushed at the end: 100107 has one seeded
  // demand, so its new one makes the count 2.
  const own = demands(market).filter((demand) => demand.tenantCode === tenantCode)
  const { channel, status, contactName, expectRent } = own.at(-1)!
  return [channel, status, contactName, expectRent, own.length]
}

const MARKET_ANSWERS_AFTER_MS = 60_000

/** All demands, latest first. Demands to the market itself are accepted automatically after a minute. */
function demandsOf(market: Market): Demand[] {
  // No timer runs; the answer is applied by the first read that comes late enough. Times are
  // compared as text: a demand created at 10:00 stays open while this is 09:59 and is accepted
  // once it is 10:00.
  const aMinuteAgo = timeText(new Date(Date.now() - MARKET_ANSWERS_AFTER_MS))
  for (const demand of demands(market)) {
    if (demand.channel !== LEASE_CHANNEL.MARKET || demand.status !== 1 || demand.createTime > aMinuteAgo) continue
    Object.assign(demand, { status: 3, handleRemark: '已安排招商部与您联系' })
  }
  // Sorts a copy, because `sort` works in place and the stored list has to keep its order of
  // creation.
  return [...demands(market)].sort((a, b) => b.createTime.localeCompare(a.createTime))
}

/**
 * A demand that nobody has accepted has no `leaseId` and so finds no lease, which leaves the lease
 * and room fields of its row undefined. After a cancellation the id stays, so the row still shows
 * the lease with status 3.
 */
function leaseOf(market: Market, { leaseId }: Demand) {
  return leases(market).find((one) => one.leaseId === leaseId)
}

function rowOf(market: Market, demand: Demand): LeaseDemand {
  // All other fields go to the client, so a new field of `Demand` shows up there unless it is
  // taken out here.
  const { tenantCode: _, ...fields } = demand
  const made = leaseOf(market, demand)
  const place = made && findPlace(market, made.locationId)
  return {
    ...fields,
    acceptWhName: place?.warehouse.whName,
    acceptLocationId: made?.locationId,
    acceptLocationNo: place?.room.locationNo,
    leaseNo: made?.leaseNo,
    leaseStatus: made?.status,
  }
}

export const routes = new Hono<Demo>()

routes.get('/app/warehouse/lease/demand/mine', (c) => {
  const { market } = c.var
  const { tenantCode } = signedIn(c)
  const own = demandsOf(market).filter((demand) => demand.tenantCode === tenantCode)
  return okRows(c, own, (demand) => rowOf(market, demand))
})

routes.get('/app/warehouse/lease/demand/accepted', (c) => {
  const { market } = c.var
  const { tenantCode } = signedIn(c)
  // A demand doesn't record who accepted it; only the lessor of its lease tells.
  const taken = demandsOf(market).filter((demand) => leaseOf(market, demand)?.lessorTenantCode === tenantCode)
  return okRows(c, taken, (demand) => rowOf(market, demand))
})

/**
 * The open demands of other companies, for merchants who have a room to sublet. Demands to the market itself are left
 * out.
 */
routes.get('/app/warehouse/lease/demand/hall', (c) => {
  const { market } = c.var
  const { tenantCode } = signedIn(c)
  const { tempType } = c.req.query()
  // Of the seeded demands, company 100103 sees 6753 and 6754, and only 6754 with `tempType` 1.
  // Company 100105 doesn't see 6753, which is its own.
  const open = demandsOf(market).filter(
    (demand) =>
      demand.channel === LEASE_CHANNEL.HALL &&
      demand.status === 1 &&
      demand.tenantCode !== tenantCode &&
      (!tempType || isSameId(demand.tempType, tempType)),
  )
  return okRows(c, open, (demand) => rowOf(market, demand))
})

routes.post('/app/warehouse/lease/demand/add', async (c) => {
  const { market } = c.var
  const { tenantCode } = signedIn(c)
  if (!tenantCode) refuse('请先加入一家企业，再申请租赁')
  const body = await c.req.json<NewLeaseDemand>()
  // Taking the id and storing the demand both happen inside the callback, so nothing is created
  // unless `doOnce` runs it.
  return ok(
    c,
    await doOnce(c, body, () => {
      const { requestId: _, cargoCategoryId: _category, ...form } = body
      if (form.expectEnd <= form.expectStart) refuse('结束日期要晚于开始日期')
      const demandId = market.nextId()
      const createTime = timeText()
      const demandNo = datedNumber('QZ', demandId)
      // Drops the fields the form sent as null, as `Demand` leaves optional fields out instead.
      // Zero and empty text are kept.
      const filled = Object.fromEntries(Object.entries(form).filter(([, value]) => value !== null)) as typeof form
      // The server's own fields come after the spread, so they win over fields of the same name in
      // the body.
      const demand = { ...filled, demandId, demandNo, tenantCode, status: 1, createTime }
      demands(market).push(demand as Demand)
      return demandId
    }),
  )
})

function findDemand(market: Market, id: Id): Demand {
  return demandsOf(market).find(({ demandId }) => isSameId(demandId, id)) ?? refuse('这条需求不存在')
}

routes.post('/app/warehouse/lease/demand/close', async (c) => {
  const { demandId } = await c.req.json<{ demandId: Id }>()
  const demand = findDemand(c.var.market, demandId)
  if (demand.tenantCode !== signedIn(c).tenantCode) refuse('只能关闭自己的需求')
  // `findDemand` has applied the automatic answer by now, so a demand to the market that is over a
  // minute old is at 3 and can't be closed. One with a lease is at 2 and is closed by cancelling
  // the lease.
  if (demand.status !== 1) refuse('这条需求已经有人处理了')
  demand.status = 4
  return ok(c, null)
})

// ---- for companies that have a room to sublet

routes.get('/app/warehouse/lease/demand/lessor/flag', (c) => {
  return ok(c, primaryRooms(c.var.market, signedIn(c).tenantCode).length > 0)
})

routes.get('/app/warehouse/lease/demand/lessor/locations', (c) => {
  const rooms = roomsToLet(c.var.market, signedIn(c).tenantCode)
  return ok(
    c,
    rooms.map(({ warehouse: { whId, tempType }, room: { locationId, locationNo } }): LessorLocation => {
      return { locationId, whId, locationNo, tempType }
    }),
  )
})

routes.post('/app/warehouse/lease/demand/accept', async (c) => {
  const { market } = c.var
  const { demandId, locationId } = await c.req.json<{ demandId: Id; locationId: Id }>()
  const demand = findDemand(market, demandId)
  const { tenantCode } = signedIn(c)
  if (demand.status !== 1 || demand.channel !== LEASE_CHANNEL.HALL) refuse('这条需求已经被别人接了')
  if (demand.tenantCode === tenantCode) refuse('不能接自己的需求')
  // Looks in the same list that the locations route offers, but afresh, as the room may have been
  // let since the page was loaded.
  const place = roomsToLet(market, tenantCode).find(({ room }) => isSameId(room.locationId, locationId))
  if (!place) return refuse('这间仓现在不能出租')
  // `createLease` cuts the term to the lessor's own. If the lessor holds the room until day 30, a
  // demand for days 5 to 65 becomes 5 to 30, but one starting on day 30 would have no days left.
  if (demand.expectStart >= place.room.leaseEnd!) refuse('这间仓在对方需要之前就到期了')
  // Sets the demand to 2, so a second company that accepts it is refused above.
  return ok(c, createLease(market, demand, place.room).leaseId)
})
