/*
 * Computes the administrators' statistics for a period and the change from the equally long period
 * before it. The route selects the waybills that count, splits them by payment, place and status,
 * and derives its figures from these groups. `trendOf`, `merchantTop` and `driverTop` group the
 * same waybills by time, shipper and vehicle. Nothing is stored, so each request reflects the
 * current state of the market.
 */
import { Hono } from 'hono'
import type { LogisticsStat } from '@/api/logistics-admin'
import { dayAfter } from '@/core/format/days'
import { groupBy } from '@/core/format/group-by'
import type { Tour } from '../app'
import { ok } from '../envelope'
import { companyOf, type Market, isSameId } from '../market'
import type { Demo } from '../session'
import { roundedChange } from '../trade/trade-stats'
import { freightOf, marketOfAdmin } from './billing'
import { type Period, periodOf, stallOf, type DemoWaybill, waybillsWithin } from './waybills'

/**
 * The length of both rankings, for merchants and for drivers.
 */
const MAX_ROWS = 5

export const TOUR: Tour[] = [
  { url: '/pages-logistics/admin/home/index', as: '10' },
  { url: '/pages-logistics/admin/home/index', as: '06', note: '没有权限' },
  { url: '/pages-logistics/admin/stat/index', as: '10' },
]

export const routes = new Hono<Demo>()

routes.get('/app/logistics/admin/stat', (c) => {
  const market = marketOfAdmin(c)
  const { days, ago } = periodOf(c.req.query('days'))
  const waybills = countedWaybills(market, { days, ago })
  // Moving the end back by the length of the period gives the days directly before it: for 7 days
  // ending today, the 7 days that end 7 days ago.
  const before = countedWaybills(market, { days, ago: ago + days })
  // Both ends are included. With `days` 7 and `ago` 0 the offsets are -6 and 0, which makes 7
  // days. With `days` 1 both are the same, and the text shows a single day.
  const [start, end] = [dayAfter(1 - days - ago), dayAfter(-ago)]

  const amount = freightOf(waybills)
  const monthly = waybills.filter(({ paymentMethod }) => paymentMethod === 'MONTHLY')
  // Waybills with no payment method yet are in neither group, so the two counts can add up to less
  // than `orderCount`.
  const cash = waybills.filter(({ paymentMethod }) => paymentMethod === 'OFFLINE')
  const onSite = waybills.filter(({ transportType }) => transportType === 'IN_MARKET')
  // Whatever isn't within the market counts as off site, so these two groups together cover all
  // waybills.
  const offSite = waybills.filter(({ transportType }) => transportType !== 'IN_MARKET')
  const done = waybills.filter(({ status }) => status === 'COMPLETED')

  // The two ratios measure different things: `monthlyRatio` compares amounts, `onSiteRatio`
  // compares numbers of waybills. `avgDaily` divides by all days of the period, including those
  // without waybills: 700 in 7 days gives 100. The merchant ranking takes just waybills with a
  // `freightId`, the driver ranking all that count.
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
      orderDelta: roundedChange(before.length, waybills.length),
      freightAmount: amount,
      freightDelta: roundedChange(freightOf(before), amount),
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

/** The waybills of a period. Cancelled waybills only count if their freight was paid. */
function countedWaybills(market: Market, period: Period): DemoWaybill[] {
  return waybillsWithin(market, period).filter(({ status, freightId }) => status !== 'CANCELLED' || freightId)
}

/**
 * A percentage with one decimal: 1 of 3 gives 33.3. An empty whole gives 0 instead of NaN.
 */
function shareOf(part: number, whole: number): number {
  return whole ? toTenths((part / whole) * 100) : 0
}

/**
 * For example, 12.34 becomes 123.4, then 123, then 12.3. This also removes the tiny errors that
 * adding decimal weights leaves behind.
 */
function toTenths(number: number): number {
  return Math.round(number * 10) / 10
}

/** The amounts by hour if the period is a single day, otherwise by day. */
function trendOf(waybills: DemoWaybill[], days: number) {
  // Needs `createdAt` to have the date in its first 10 characters and the hour at positions 11 and
  // 12. Hours or days without waybills form no group and so get no point.
  const groups = groupBy(waybills, ({ createdAt }) =>
    days === 1 ? `${createdAt.slice(11, 13)}:00` : createdAt.slice(0, 10),
  )
  // Sorted by the full key, and the year is cut off afterwards. Otherwise a period across the turn
  // of the year would show January before December.
  return groups
    .sort(([a], [b]) => a.localeCompare(b))
    .map(([time, group]) => ({
      label: days === 1 ? time : time.slice(5),
      amount: freightOf(group),
      value: group.length,
    }))
}

function merchantTop(market: Market, waybills: DemoWaybill[]) {
  // Sorting comes before the cut, so the rows kept are those with the highest amounts.
  return groupBy(waybills, ({ tenantCode }) => tenantCode)
    .map(([tenantCode, group]) => ({
      merchantId: tenantCode,
      stall: stallOf(market, tenantCode).name,
      name: companyOf(market, tenantCode)?.tenantName,
      amount: freightOf(group),
    }))
    .sort((a, b) => b.amount - a.amount)
    .slice(0, MAX_ROWS)
}

function driverTop(market: Market, waybills: DemoWaybill[]) {
  // Groups by vehicle, so `driverId` holds a vehicle id and someone who drives two vehicles can
  // take two rows. Waybills without a vehicle are left out first, or they would form a group named
  // 'undefined'.
  return groupBy(
    waybills.filter(({ vehicleId }) => vehicleId),
    ({ vehicleId }) => String(vehicleId),
  )
    .map(([vehicleId, group]) => {
      // The group key is a text, hence `isSameId` instead of `===`.
      const vehicle = market.vehicles.find((vehicle) => isSameId(vehicle.vehicleId, vehicleId))
      // If no person is found for the vehicle, the name falls back to the `driverName` on the
      // vehicle itself.
      const driver = market.people.find(({ userId }) => userId === vehicle?.driverUserId)
      return {
        driverId: vehicleId,
        name: driver?.nickName ?? vehicle?.driverName,
        plate: vehicle?.plateNo,
        count: group.length,
      }
    })
    .sort((a, b) => b.count - a.count)
    .slice(0, MAX_ROWS)
}
