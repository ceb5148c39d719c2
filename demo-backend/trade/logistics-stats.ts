import { Hono } from 'hono'
import type { LogisticsStat } from '@/api/logistics-admin'
import { dayAfter } from '@/core/days'
import { timeText } from '../dates'
import { ok } from '../envelope'
import { same, type Market } from '../market'
import type { Demo } from '../session'
import { changeOf } from './trade-stats'

type Carried = Pick<
  Market['waybills'][number],
  'createdAt' | 'tenantCode' | 'vehicleId' | 'transportType' | 'freight' | 'weightTon' | 'paymentMethod' | 'status'
>

/** Waybills of each hour of a day: most goods are carried before breakfast. */
const BY_HOUR = [0, 0, 4, 6, 11, 14, 12, 8, 6, 5, 4, 3, 2, 3, 4, 4, 2, 1, 1]
const CANCELLED = 'CANCELLED'
const MOST_ROWS = 10

export const routes = new Hono<Demo>()

routes.get('/app/logistics/admin/stat', (c) => {
  const { market } = c.var
  const asked = Number(c.req.query('days'))
  const [days, ago] = asked > 0 ? [asked, 0] : [1, -asked]
  const waybills = carried(market, days, ago)
  const before = carried(market, days, ago + days)
  const [start, end] = [dayAfter(1 - days - ago), dayAfter(-ago)]

  const amount = freightOf(waybills)
  const monthly = waybills.filter(({ paymentMethod }) => paymentMethod === 'MONTHLY')
  const cash = waybills.filter(({ paymentMethod }) => paymentMethod !== 'MONTHLY')
  const onSite = waybills.filter(({ transportType }) => transportType === 'IN_MARKET')
  const offSite = waybills.filter(({ transportType }) => transportType !== 'IN_MARKET')
  const done = waybills.filter(({ status }) => status === 'COMPLETED')

  return ok<LogisticsStat>(c, {
    range: {
      start: `${start} 00:00:00`,
      end: `${end} 23:59:59`,
      text: start === end ? end : `${start} 至 ${end}`,
      days,
      all: days >= 365,
    },
    kpi: {
      orderCount: waybills.length,
      orderDelta: changeOf(waybills.length, before.length),
      freightAmount: amount,
      freightDelta: changeOf(amount, freightOf(before)),
      avgPrice: waybills.length ? amount / waybills.length : 0,
      avgDaily: amount / days,
      finishRate: shareOf(done.length, waybills.length),
      weightTon: toTenths(waybills.reduce((sum, { weightTon }) => sum + weightTon, 0)),
    },
    settle: {
      monthlyRatio: shareOf(freightOf(monthly), amount),
      monthlyCount: monthly.length,
      monthlyAmount: freightOf(monthly),
      cashCount: cash.length,
      cashAmount: freightOf(cash),
    },
    scene: {
      onSiteRatio: shareOf(onSite.length, waybills.length),
      onSiteCount: onSite.length,
      onSiteAmount: freightOf(onSite),
      offSiteCount: offSite.length,
      offSiteAmount: freightOf(offSite),
    },
    trend: { points: trendOf(waybills, days) },
    merchantTop: merchantTop(market, waybills),
    driverTop: driverTop(market, waybills),
  })
})

/** The waybills of the story, and the many others of a market. */
function carried(market: Market, days: number, ago: number): Carried[] {
  const [first, end] = [dayAfter(1 - days - ago), dayAfter(1 - ago)]
  const others = Array.from({ length: days }, (_, day) => trafficOf(market, ago + day)).flat()
  return [...market.waybills, ...others].filter(
    ({ createdAt, status }) => createdAt >= first && createdAt < end && createdAt <= timeText() && status !== CANCELLED,
  )
}

function trafficOf(market: Market, ago: number): Carried[] {
  const day = dayAfter(-ago)
  const sellers = market.companies.filter(({ store }) => store)
  const vehicles = market.vehicles.filter(({ enabled }) => enabled)
  return BY_HOUR.flatMap((usual, hour) =>
    Array.from({ length: usual && usual + ((ago * 5 + hour) % 3) }, (_, place) => {
      const part = partOf(ago * 97 + hour * 17 + place)
      const isOnSite = part(1) < 0.6
      return {
        createdAt: `${day} ${String(hour).padStart(2, '0')}:${String(place * 3).padStart(2, '0')}:00`,
        tenantCode: sellers[Math.floor(part(2) ** 2 * sellers.length)]!.tenantCode,
        vehicleId: vehicles[Math.floor(part(3) ** 2 * vehicles.length)]!.vehicleId,
        transportType: isOnSite ? 'IN_MARKET' : 'LONG_HAUL',
        freight: isOnSite ? 20 + 5 * Math.floor(part(4) * 6) : 300 + 20 * Math.floor(part(4) * 40),
        weightTon: isOnSite ? 0.8 : 3.5,
        paymentMethod: part(5) < 0.45 ? 'MONTHLY' : 'OFFLINE',
        status: ago || part(6) < 0.5 ? 'COMPLETED' : 'PICKED_UP',
      }
    }),
  )
}

/** Numbers from 0 to 1 that look like chance, the same ones each time. */
function partOf(seed: number) {
  return (kind: number) => Math.abs(Math.sin(seed * 12.9898 + kind * 78.233) * 43758.5453) % 1
}

function freightOf(waybills: Carried[]): number {
  return waybills.reduce((sum, { freight }) => sum + freight, 0)
}

function shareOf(part: number, whole: number): number {
  return whole ? toTenths((part / whole) * 100) : 0
}

function toTenths(number: number): number {
  return Math.round(number * 10) / 10
}

/** By the hour within a day, else by the day. */
function trendOf(waybills: Carried[], days: number) {
  const groups = groupsOf(waybills, ({ createdAt }) =>
    days === 1 ? `${createdAt.slice(11, 13)}:00` : createdAt.slice(0, 10),
  )
  return groups
    .sort(([a], [b]) => a.localeCompare(b))
    .map(([time, group]) => ({
      label: days === 1 ? time : time.slice(5),
      amount: freightOf(group),
      value: group.length,
    }))
}

function merchantTop(market: Market, waybills: Carried[]) {
  const stalls = market.stalls.flatMap(({ stalls }) => stalls)
  return groupsOf(waybills, ({ tenantCode }) => tenantCode)
    .map(([tenantCode, group]) => ({
      merchantId: tenantCode,
      stall: stalls.find((stall) => stall.tenantCode === tenantCode)?.resourceName,
      name: market.companies.find((company) => company.tenantCode === tenantCode)?.tenantName,
      amount: freightOf(group),
    }))
    .sort((a, b) => b.amount - a.amount)
    .slice(0, MOST_ROWS)
}

function driverTop(market: Market, waybills: Carried[]) {
  return groupsOf(
    waybills.filter(({ vehicleId }) => vehicleId),
    ({ vehicleId }) => String(vehicleId),
  )
    .map(([vehicleId, group]) => {
      const vehicle = market.vehicles.find((vehicle) => same(vehicle.vehicleId, vehicleId))
      const driver = market.people.find(({ userId }) => userId === vehicle?.driverUserId)
      return {
        driverId: vehicleId,
        name: driver?.nickName ?? vehicle?.driverName,
        plate: vehicle?.plateNo,
        count: group.length,
      }
    })
    .sort((a, b) => b.count - a.count)
    .slice(0, MOST_ROWS)
}

function groupsOf(waybills: Carried[], keyOf: (waybill: Carried) => string): [string, Carried[]][] {
  const groups = new Map<string, Carried[]>()
  for (const waybill of waybills) {
    const group = groups.get(keyOf(waybill))
    if (group) group.push(waybill)
    else groups.set(keyOf(waybill), [waybill])
  }
  return [...groups]
}
