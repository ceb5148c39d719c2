import { Hono } from 'hono'
import type { LeasedSite } from '@/api/warehouse-leases'
import type { SiteWithSlots } from '@/api/warehouses'
import { dayText } from '@/core/format/days'
import type { Id } from '@/core/format/id'
import { PLATFORM_TENANT_CODE } from '@/domain/applications'
import type { Tour, Write } from '../app'
import { daysUntil } from '../dates'
import { ok, refuse } from '../envelope'
import { companyOf, type Market, nameOf, isSameId } from '../market'
import { signedIn, type Demo } from '../session'
import { subleaseOf } from './leases'
import { batchesAt } from './ledger'

interface Slot {
  locationId: number
  locationNo: string
  remark?: string
}

export interface Room extends Slot {
  slots: Slot[]
  /** The company that rents the room from the market, and its lease. All five are missing if nobody rents it. */
  tenantCode?: string
  leaseId?: number
  leaseNo?: string
  leaseStart?: string
  leaseEnd?: string
}

type Warehouse = Omit<Market['warehouses'][number], 'rooms'> & { rooms: Room[] }

/**
 * The market itself, as a company. It has a warehouse of its own (监管库), where its keepers look after the merchants'
 * goods, and it issues warrants for these.
 */
export const MARKET = PLATFORM_TENANT_CODE

export const TOUR: Tour[] = [
  { url: '/pages-logistics/warehouse/location/index', as: '06' },
  { url: '/pages-logistics/warehouse/location/index?siteId=6112', as: '23', note: '只有一间仓' },
  { url: '/pages-logistics/warehouse/location/index', as: '02', note: '没有仓' },
]

export const WRITES: Write[] = [
  {
    url: '/pages-logistics/warehouse/location/index?siteId=6101',
    as: '06',
    open: '＋ 新建货位',
    fill: { 货位名: ' 靠门 ', 备注: '先放梨' },
    tap: ['保存'],
    look: (market) => slotsIn(market, 6101).slice(4),
    result: ['靠门 先放梨'],
  },
  {
    url: '/pages-logistics/warehouse/location/index?siteId=6101',
    as: '06',
    open: '改名 A01-1',
    fill: { 货位名: '里侧' },
    tap: ['保存'],
    look: (market) => slotsIn(market, 6101),
    result: ['里侧', 'A01-2', 'A01-3', 'A01-4'],
  },
  {
    url: '/pages-logistics/warehouse/location/index?siteId=6101',
    as: '06',
    tap: ['删除 A01-4', '删除'],
    look: (market) => slotsIn(market, 6101),
    result: ['A01-1', 'A01-2', 'A01-3'],
  },
  {
    url: '/pages-logistics/warehouse/location/index',
    as: '24',
    open: '批量生成',
    tap: ['生成'],
    look: (market) => slotsIn(market, 6106).length,
    result: 10,
  },
]

function slotsIn(market: Market, locationId: number): string[] {
  const { slots } = findPlace(market, locationId)!.room
  return slots.map(({ locationNo, remark }) => [locationNo, remark].filter(Boolean).join(' '))
}

// ---- finding places, and who can use them

/** Whether this is the market's own warehouse, 监管库. */
export function isMarketsOwn({ source }: Warehouse): boolean {
  return source === 'third'
}

/**
 * The company that can use a room now. A subtenant can use it from the first day of the sublease, but not before the
 * lessor has cleared it.
 */
function userOf(market: Market, warehouse: Warehouse, room: Room): string | undefined {
  if (isMarketsOwn(warehouse)) return MARKET
  const sublease = subleaseOf(market, room)
  const hasBegun = sublease?.status === 2 && sublease.startDate <= dayText()
  const isCleared = batchesAt(market, room).every(({ tenantCode }) => tenantCode !== room.tenantCode)
  return hasBegun && isCleared ? sublease.lesseeTenantCode : room.tenantCode
}

export function warehouseOf({ warehouses }: Market, id: unknown): Warehouse | undefined {
  return warehouses.find(({ whId }) => isSameId(whId, id))
}

export interface Place {
  warehouse: Warehouse
  room: Room
  /** Missing if the place is the room as a whole. */
  slot?: Slot
}

function roomsIn({ warehouses }: Market): Place[] {
  return warehouses.flatMap((warehouse: Warehouse) => warehouse.rooms.map((room) => ({ warehouse, room })))
}

export function findPlace(market: Market, locationId: Id): Place | undefined {
  for (const { warehouse, room } of roomsIn(market)) {
    if (isSameId(room.locationId, locationId)) return { warehouse, room }
    const slot = room.slots.find((one) => isSameId(one.locationId, locationId))
    if (slot) return { warehouse, room, slot }
  }
}

export function placeNo({ room, slot }: Place): string {
  return slot?.locationNo ?? room.locationNo
}

/** The rooms that a company can use now. */
export function placesOf(market: Market, tenantCode: string): Place[] {
  return roomsIn(market).filter(({ warehouse, room }) => tenantCode && userOf(market, warehouse, room) === tenantCode)
}

/** Finds a room or slot. Refuses if the company can't use it now. */
export function ownPlace(market: Market, tenantCode: string, locationId: Id): Place {
  const place = findPlace(market, locationId) ?? refuse('货位不存在')
  if (userOf(market, place.warehouse, place.room) !== tenantCode) refuse('这间仓现在不归你用，请换一个位置')
  return place
}

// ---- rented rooms, and lists of warehouses

/** The rooms that a company rents from the market, including those that it has sublet. */
export function primaryRooms(market: Market, tenantCode: string): Place[] {
  return roomsIn(market).filter(({ room }) => tenantCode && room.tenantCode === tenantCode)
}

/** The rooms that a company can sublet: empty, not sublet yet, and rented from the market beyond today. */
export function roomsToLet(market: Market, tenantCode: string): Place[] {
  return primaryRooms(market, tenantCode).filter(
    ({ room }) => room.leaseEnd! > dayText() && !subleaseOf(market, room) && !batchesAt(market, room).length,
  )
}

/**
 * The rooms that a company rents from the market (`primary`) or from another company (`sublease`). Subleases are only
 * included once the company can use the room.
 */
function leasedSites(market: Market, tenantCode: string): LeasedSite[] {
  const siteOf = ({ warehouse: { whId, whName }, room: { locationId, locationNo } }: Place) => {
    return { locationId, locationNo, whId, whName }
  }
  const first = primaryRooms(market, tenantCode).map((place): LeasedSite => {
    const { leaseId, leaseNo, leaseStart, leaseEnd } = place.room
    const sublease = subleaseOf(market, place.room)
    const tenant = companyOf(market, sublease?.lesseeTenantCode)
    return {
      ...siteOf(place),
      source: 'primary',
      leaseId,
      leaseNo,
      leaseStart,
      leaseEnd,
      daysLeft: daysUntil(leaseEnd!),
      occupied: sublease?.status === 2,
      subleasePending: sublease?.status === 1,
      subleaseLeaseId: sublease?.leaseId,
      subleaseEnd: sublease?.endDate,
      subleaseDaysLeft: sublease && daysUntil(sublease.endDate),
      sublesseeName: nameOf(tenant),
      sublesseePhone: tenant?.contactPhone,
    }
  })
  const others = placesOf(market, tenantCode).filter(({ room }) => room.tenantCode !== tenantCode)
  const second = others.map((place): LeasedSite => {
    const lease = subleaseOf(market, place.room)
    // The market needs no lease for the rooms in its own warehouse.
    if (!lease) return { ...siteOf(place), source: 'primary' }
    const { leaseId, leaseNo, startDate: leaseStart, endDate: leaseEnd } = lease
    return {
      ...siteOf(place),
      source: 'sublease',
      leaseId,
      leaseNo,
      leaseStart,
      leaseEnd,
      daysLeft: daysUntil(leaseEnd),
    }
  })
  return [...first, ...second]
}

export const routes = new Hono<Demo>()

routes.get('/app/warehouse/has-warehouse', (c) => {
  return ok(c, leasedSites(c.var.market, signedIn(c).tenantCode).length > 0)
})

routes.get('/app/warehouse/lease/demand/my/warehouses', (c) => {
  return ok(c, leasedSites(c.var.market, signedIn(c).tenantCode))
})

const warehouseNames = ({ whId, whName, whNo, address }: Warehouse) => ({ whId, whName, whNo, address })

routes.get('/app/warehouse/wh/list', (c) => ok(c, c.var.market.warehouses.map(warehouseNames)))

routes.get('/app/warehouse/third/warehouses', (c) =>
  ok(c, c.var.market.warehouses.filter(isMarketsOwn).map(warehouseNames)),
)

// ---- slots

routes.get('/app/warehouse/location/mine', (c) => {
  const places = placesOf(c.var.market, signedIn(c).tenantCode)
  return ok(
    c,
    places.map(({ warehouse: { whName }, room: { locationId, locationNo, slots } }): SiteWithSlots => ({
      locationId,
      locationNo,
      whName,
      slots,
    })),
  )
})

interface SlotBody {
  locationNo: string
  remark: string
}

function checkName({ slots }: Room, name: string, slotId?: Id): void {
  if (!name) refuse('请填写货位名')
  if (slots.some(({ locationId, locationNo }) => locationNo === name && !isSameId(locationId, slotId))) {
    refuse(`已经有货位「${name}」了`)
  }
}

routes.post('/app/warehouse/location/slot', async (c) => {
  const { market } = c.var
  const { siteId, locationNo, remark } = await c.req.json<SlotBody & { siteId: Id }>()
  const { room } = ownPlace(market, signedIn(c).tenantCode, siteId)
  checkName(room, locationNo)
  room.slots.push({ locationId: market.nextId(), locationNo, remark })
  return ok(c, null)
})

routes.put('/app/warehouse/location/slot', async (c) => {
  const { slotId, locationNo, remark } = await c.req.json<SlotBody & { slotId: Id }>()
  const { room, slot } = ownPlace(c.var.market, signedIn(c).tenantCode, slotId)
  checkName(room, locationNo, slotId)
  Object.assign(slot ?? refuse('货位不存在'), { locationNo, remark })
  return ok(c, null)
})

routes.delete('/app/warehouse/location/slot/:id', (c) => {
  const { market } = c.var
  const { room, slot } = ownPlace(market, signedIn(c).tenantCode, c.req.param('id'))
  if (!slot) return refuse('货位不存在')
  if (batchesAt(market, slot).length) refuse('这个货位上还有货，请先移走')
  room.slots = room.slots.filter((one) => one !== slot)
  return ok(c, null)
})

routes.post('/app/warehouse/location/slot/batch', async (c) => {
  const { market } = c.var
  const { siteId, from, to } = await c.req.json<{ siteId: Id; from: number; to: number }>()
  const { room } = ownPlace(market, signedIn(c).tenantCode, siteId)
  if (to - from >= 200) refuse('一次最多生成 200 个货位')
  const names = Array.from({ length: to - from + 1 }, (_, index) => `${room.locationNo}-${from + index}`)
  const added = names.filter((name) => !room.slots.some(({ locationNo }) => locationNo === name))
  for (const locationNo of added) room.slots.push({ locationId: market.nextId(), locationNo })
  return ok(c, added.length)
})
