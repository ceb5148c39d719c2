/*
 * Builds the archive of a truck from its weighings, bookings and reported tests. Nothing is stored
 * for it: each request computes counts, totals and most frequent values anew. Inspectors search
 * across all trucks, and the other routes resolve a single one with archivedVehicle before they
 * read its records. The code relies on weighingsOf returning the latest weighing first, because
 * first and last times are read from the ends of that list.
 */
import { Hono } from 'hono'
import type {
  VehicleArchive,
  VehicleArchiveRow,
  VehicleBookingRow,
  VehicleQcRow,
  VehicleWeighRow,
} from '@/api/archives'
import { VEHICLE_TYPE_TEXT } from '@/components/logistics/vehicle-models'
import { sumMoney, multiplyPrice } from '@/domain/money'
import { bookingStatusText } from '@/domain/quality-const'
import { distinct, roundQuantity, sumQuantities } from '@/domain/warehouse'
import type { Tour } from '../app'
import { ok, okPage, refuse } from '../envelope'
import { modelOf } from '../logistics/vehicles'
import type { Market } from '../market'
import { signedIn, type Demo } from '../session'
import {
  archivedVehicle,
  archivedVehicles,
  bookingsOf,
  GATE_FEE,
  goodsNames,
  isInspector,
  ofVehicle,
  plannedTons,
  reportedTests,
  type Vehicle,
  weighingsOf,
} from './archive-access'
import { originOf, visitOf, type Weighing } from './gate'

const SEARCH = '/pages-archive/vehicle/search'
const DETAIL = '/pages-archive/vehicle/detail'

export const TOUR: Tour[] = [
  { url: SEARCH, as: '08' },
  { url: SEARCH, note: '未登录' },
  { url: `${DETAIL}?code=CL5121`, as: '08' },
  { url: `${DETAIL}?plate=冀F5D601`, as: '05', note: '自己的' },
  { url: '/pages-archive/vehicle/weigh-list?code=CL5121', as: '08' },
  { url: '/pages-archive/vehicle/qc-list?code=CL5121', as: '08' },
  { url: '/pages-archive/vehicle/booking-list?code=CL5121', as: '08' },
  { url: '/pages-archive/vehicle/qc-list?code=冀F5D601', as: '05', note: '没有送检' },
]

export const routes = new Hono<Demo>()

/**
 * Search, statistics and the list of weighings all take the merchant from here, so they agree on
 * who a weighing is counted for.
 */
const merchantOf = ({ visit }: Weighing) => visit.traderName

/** The name of the scales that have weighed the truck. */
export function laneOf({ isOut }: Weighing): string {
  return isOut ? '出场 2 号磅' : '入场 1 号磅'
}

/** The most frequent value. If several are equally frequent, the first of them. */
function commonest(values: readonly (string | undefined)[]): string | undefined {
  const count = (value: string) => values.filter((other) => other === value).length
  // The sort is stable, which settles ties: for a, b, b, a both count 2 and a stays in front. An
  // empty list gives undefined. Missing values can't win, as count takes only strings and distinct
  // has to leave them out.
  return distinct(values).sort((a, b) => count(b) - count(a))[0]
}

function typeText(market: Market, { modelId }: Vehicle): string | undefined {
  return VEHICLE_TYPE_TEXT[modelOf(market, modelId)?.vehicleType ?? '']
}

// Must stay above the route with :code, which would otherwise read 'search' as the code of a
// truck.
routes.get('/app/archive/vehicle/search', (c) => {
  if (!isInspector(signedIn(c))) refuse('没有查询车辆档案的权限')
  const { market } = c.var
  // Plates are often typed with spaces or in lower case: '冀f 5d601' becomes '冀F5D601'. Without a
  // keyword the text is empty, which every plate includes, so all trucks are listed.
  const keyword = (c.req.query('keyword') ?? '').toUpperCase().replace(/\s/g, '')
  // The merchants are carried along only for the search below and are not part of the answer. A
  // truck that was never weighed still gets a row, with a count of 0 and no date or merchant.
  const rows = archivedVehicles(market).map((vehicle): VehicleArchiveRow & { merchants: string[] } => {
    const weighed = weighingsOf(market, ofVehicle(vehicle))
    return {
      plate: vehicle.plate,
      plateCode: vehicle.plateCode,
      vehicleTypeText: typeText(market, vehicle),
      bigWeighCount: weighed.length,
      lastWeighDate: weighed[0]?.time.slice(0, 10),
      topMerchantName: commonest(weighed.map(merchantOf)),
      merchants: distinct(weighed.map(merchantOf)),
    }
  })
  // A truck is found by part of its plate, its code or the name of any merchant it has carried
  // goods for, not just the most frequent one.
  const found = rows.filter(({ plate, plateCode, merchants }) =>
    [plate, plateCode, ...merchants].some((word) => word?.includes(keyword)),
  )
  // Takes the helper list of merchants out again, so that rows have the shape of
  // VehicleArchiveRow.
  return okPage(
    c,
    found.map(({ merchants: _, ...row }) => row),
  )
})

routes.get('/app/archive/vehicle/:code', (c) => {
  const { market } = c.var
  const vehicle = archivedVehicle(c)
  const weighed = weighingsOf(market, ofVehicle(vehicle))
  // One origin for each weighing, in the same order, judged by the first of its goods. That order
  // lets origins[0] below stand for the latest weighing.
  const origins = weighed.map(({ goods }) => originOf(market, goods[0]?.name))
  const totalNetWeight = sumQuantities(weighed.map(({ netWeight }) => netWeight))
  // Weighings on the way in and out count alike, and two on one day make one active day. The fee
  // is worked out for each weighing before summing, so the total agrees with the prices in the
  // list of weighings. The average of 30 over 4 weighings is 7.5; with no weighings it is 0, as
  // dividing would give NaN.
  return ok<VehicleArchive>(c, {
    profile: { plate: vehicle.plate, plateCode: vehicle.plateCode, vehicleTypeText: typeText(market, vehicle) },
    stats: {
      bigWeighCount: weighed.length,
      bookingCount: bookingsOf(market, ofVehicle(vehicle)).length,
      qcCount: reportedTests(market, ofVehicle(vehicle)).length,
      activeDays: distinct(weighed.map(({ time }) => time.slice(0, 10))).length,
      totalNetWeight,
      totalAmount: sumMoney(weighed.map(({ netWeight }) => multiplyPrice(GATE_FEE, netWeight))),
      avgNetWeight: weighed.length ? roundQuantity(totalNetWeight / weighed.length) : 0,
      distinctMerchantCnt: distinct(weighed.map(merchantOf)).length,
      distinctOriginCnt: distinct(origins).length,
    },
    recent: { firstWeighTime: weighed.at(-1)?.time, lastWeighTime: weighed[0]?.time },
    top: {
      merchantName: commonest(weighed.map(merchantOf)),
      originName: commonest(origins),
      resourceName: commonest(weighed.map(({ visit }) => visit.stallName)),
      weighChannel: commonest(weighed.map(laneOf)),
    },
    last: { merchantName: weighed[0] && merchantOf(weighed[0]), originName: origins[0] },
  })
})

routes.get('/app/archive/vehicle/:code/weigh', (c) => {
  // Each price is the gate fee times the net weight, the same product that the archive sums up.
  // The month is the first seven characters of the time, so it relies on times that start with
  // year and month.
  const rows = weighingsOf(c.var.market, ofVehicle(archivedVehicle(c))).map((weighing): VehicleWeighRow => {
    const { wrId, time, netWeight } = weighing
    return {
      recordNo: `BD${wrId}`,
      weighTime: time,
      merchantName: merchantOf(weighing),
      netWeight,
      totalPrice: multiplyPrice(GATE_FEE, netWeight),
      weighChannel: laneOf(weighing),
      wrId,
      statMonth: time.slice(0, 7),
    }
  })
  return okPage(c, rows)
})

routes.get('/app/archive/vehicle/:code/qc', (c) => {
  // Only the verdict '2' counts as a failure; samples that are undecided ('4') or have no verdict
  // don't. A rate of 62 against the limit of 50 adds one, a rate of 21.6 adds none. Tests made by
  // orderTest name no test item, so they show the general text for pesticide residues.
  const rows = reportedTests(c.var.market, ofVehicle(archivedVehicle(c))).map(
    ({ testId, testNo, samples, ...test }): VehicleQcRow => ({
      checkNo: testNo,
      failCount: samples.filter(({ detectResult }) => detectResult === '2').length,
      sampleNames: samples.map(({ sampleName }) => sampleName).join('、'),
      checkItem: test.testItemName ?? '农药残留',
      sampleTime: test.sampleTime,
      inspectionId: testId,
    }),
  )
  return okPage(c, rows)
})

routes.get('/app/archive/vehicle/:code/booking', (c) => {
  const { market } = c.var
  // The direction goes into the status text as well, because the status code alone doesn't decide
  // the wording. The trader comes from visitOf rather than from the booking's own fields, as a
  // booking may hold just the ids of company and truck.
  const rows = bookingsOf(market, ofVehicle(archivedVehicle(c))).map((booking): VehicleBookingRow => {
    const { bookingNo, bookingStatus, direction, bookingDate, timeSlot } = booking
    return {
      bookingNo,
      statusText: bookingStatusText(bookingStatus, direction),
      bookingDate,
      timeSlot,
      direction,
      traderName: visitOf(market, booking).traderName,
      categoryName: goodsNames(booking),
      planQty: plannedTons(booking),
    }
  })
  return okPage(c, rows)
})
