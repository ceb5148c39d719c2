import { Hono } from 'hono'
import type { LogisticsStat } from '@/api/logistics-admin'
import { dayAfter } from '@/core/days'
import { sumMoney } from '@/domain/money'
import type { Tour } from '../app'
import { ok } from '../envelope'
import { same, type Market } from '../market'
import type { Demo } from '../session'
import { changeOf } from '../trade/trade-stats'
import { marketOfAdmin } from './billing'
import { type Transport, waybillsOf } from './waybills'

const MOST_ROWS = 5

export const TOUR: Tour[] = [
  { url: '/pages-logistics/admin/home/index', as: '10' },
  { url: '/pages-logistics/admin/home/index', as: '06', note: '没有权限' },
  { url: '/pages-logistics/admin/stat/index', as: '10' },
]

export const routes = new Hono<Demo>()

routes.get('/app/logistics/admin/stat', (c) => {
  const market = marketOfAdmin(c)
  const asked = Number(c.req.query('days'))
  const [days, ago] = asked > 0 ? [asked, 0] : [1, -asked]
  const waybills = carried(market, days, ago)
  const before = carried(market, days, ago + days)
  const [start, end] = [dayAfter(1 - days - ago), dayAfter(-ago)]

  const amount = freightOf(waybills)
  const monthly = waybills.filter(({ paymentMethod }) => paymentMethod === 'MONTHLY')
  const cash = waybills.filter(({ paymentMethod }) => paymentMethod === 'OFFLINE')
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
      monthlyRatio: shareOf(freightOf(monthly), freightOf([...monthly, ...cash])),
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
    merchantTop: merchantTop(
      market,
      waybills.filter(({ freightId }) => freightId),
    ),
    driverTop: driverTop(market, waybills),
  })
})

function carried(market: Market, days: number, ago: number): Transport[] {
  const [first, end] = [dayAfter(1 - days - ago), dayAfter(1 - ago)]
  return waybillsOf(market).filter(
    ({ createdAt, status }) => createdAt >= first && createdAt < end && status !== 'CANCELLED',
  )
}

function freightOf(waybills: Transport[]): number {
  return sumMoney(waybills.map(({ freight }) => freight))
}

function shareOf(part: number, whole: number): number {
  return whole ? toTenths((part / whole) * 100) : 0
}

function toTenths(number: number): number {
  return Math.round(number * 10) / 10
}

/** By the hour within a day, else by the day. */
function trendOf(waybills: Transport[], days: number) {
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

function merchantTop(market: Market, waybills: Transport[]) {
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

function driverTop(market: Market, waybills: Transport[]) {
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

function groupsOf(waybills: Transport[], keyOf: (waybill: Transport) => string): [string, Transport[]][] {
  const groups = new Map<string, Transport[]>()
  for (const waybill of waybills) {
    const group = groups.get(keyOf(waybill))
    if (group) group.push(waybill)
    else groups.set(keyOf(waybill), [waybill])
  }
  return [...groups]
}
