import { dayText } from '@/core/format/days'
import type { WaybillStatus } from '@/domain/logistics-const'
import { datedNumber, timeText } from '../dates'
import { perMarket, type Market } from '../market'
import type { DemoWaybill } from './waybills'

const FIRST_ID = 50_001
const DAYS = 40
const HOUR_MS = 3_600_000

/** The number of waybills in each hour of a day, from midnight on. There are none after ten in the morning. */
const COUNT_BY_HOUR = [0, 0, 1, 1, 2, 1, 1, 1, 0, 1]

/** A shipper with many waybills a month at uneven prices, to try a long monthly bill and its total. */
const BIG_SHIPPER = { tenantCode: '100106', driverUserId: 129, vehicleId: 5114, count: 130 }

const SHIPPERS = ['100104', '100105', '100107']

/**
 * Everyday waybills, which fill the lists and statistics. Those that other records refer to are in
 * `data/waybills.json`.
 */
export const traffic = perMarket((market): DemoWaybill[] =>
  [...everydayWaybills(market), ...bigShipperWaybills(market)].map((waybill, index) => {
    const id = FIRST_ID + index
    const orderNo = datedNumber('YD', id, waybill.createdAt)
    const isSettled = waybill.paymentMethod === 'OFFLINE' || !waybill.createdAt.startsWith(monthText(market))
    return { ...waybill, id, orderNo, freightId: isSettled ? id : undefined }
  }),
)

type Carried = Omit<DemoWaybill, 'id' | 'orderNo' | 'freightId'>

function monthText({ start }: Market): string {
  return dayText(start).slice(0, 7)
}

function everydayWaybills(market: Market): Carried[] {
  const carriers = market.vehicles.filter(({ driverName }) => driverName)
  const today = new Date(market.start).setHours(0, 0, 0, 0)
  return Array.from({ length: DAYS }, (_, ago) => ago)
    .flatMap((ago) =>
      COUNT_BY_HOUR.flatMap((count, hour) =>
        Array.from({ length: count }, (_, index) => {
          const random = randomFrom(ago * 97 + hour * 17 + index)
          const time = today - ago * 24 * HOUR_MS + (hour + index / count) * HOUR_MS
          const isOnSite = random(1) < 0.6
          // The square of a random number is mostly small, so the first shippers and vehicles get the most waybills.
          return {
            ...waybillFields(time, isOnSite, market.start.getTime() - time < 2 * HOUR_MS),
            tenantCode: SHIPPERS[Math.floor(random(2) ** 2 * SHIPPERS.length)]!,
            vehicleId: carriers[Math.floor(random(3) ** 2 * carriers.length)]!.vehicleId,
            freight: isOnSite ? 20 + 5 * Math.floor(random(4) * 6) : 300 + 20 * Math.floor(random(4) * 40),
            paymentMethod: random(5) < 0.45 ? 'MONTHLY' : 'OFFLINE',
          }
        }),
      ),
    )
    .filter(({ pickedUpAt }) => pickedUpAt < timeText(market.start))
}

/** The waybills of `BIG_SHIPPER`. All are from this month and completed, even on the first day of the month. */
function bigShipperWaybills(market: Market): Carried[] {
  const { count, ...who } = BIG_SHIPPER
  const first = new Date(`${monthText(market)}-01T00:00:00`).getTime()
  const last = Math.max(first, market.start.getTime() - 12 * HOUR_MS)
  return Array.from({ length: count }, (_, index) => ({
    ...waybillFields(first + ((last - first) * index) / count, true, false),
    ...who,
    freight: 20 + ((index * 37) % 900) / 100,
    paymentMethod: 'MONTHLY',
  }))
}

function waybillFields(time: number, isOnSite: boolean, isUnderWay: boolean) {
  const at = (hours: number) => timeText(new Date(time + hours * HOUR_MS))
  const zone = '无公害蔬菜交易区'
  return {
    status: (isUnderWay ? 'PICKED_UP' : 'COMPLETED') satisfies WaybillStatus,
    createdAt: at(0),
    acceptedAt: at(0.1),
    pickedUpAt: at(0.3),
    deliveredAt: isUnderWay ? undefined : at(1),
    completedAt: isUnderWay ? undefined : at(1.5),
    cargoName: isOnSite ? '大白菜' : '土豆',
    weightTon: isOnSite ? 0.8 : 3.5,
    packageCount: isOnSite ? 20 : 90,
    packageUnit: '袋',
    ...(isOnSite
      ? { transportType: 'IN_MARKET', destZone: zone, destDetail: '1号冷藏库', vehicleRequirement: '农用三轮平板' }
      : {
          transportType: 'LONG_HAUL',
          originCity: '保定',
          destCity: '石家庄',
          destDetail: '藁城区批发市场',
          distanceKm: 130,
          loadMode: 'FULL',
          needReceipt: 0,
          vehicleRequirement: '4.2米高栏货车',
        }),
  }
}

/** Returns a function for pseudorandom numbers from 0 to 1. The same `seed` and `kind` always give the same number. */
function randomFrom(seed: number) {
  return (kind: number) => Math.abs(Math.sin(seed * 12.9898 + kind * 78.233) * 43758.5453) % 1
}
