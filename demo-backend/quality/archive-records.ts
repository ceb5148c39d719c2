/*
 * Answers requests for one weighing, one booking or one inspection out of the archive of a
 * merchant or a vehicle. The path decides the archive: it becomes a `Belongs`, and the finders
 * search just the records that `archive-access` yields for that value. A hit is reshaped into the
 * form the archive pages expect, and a miss is answered with null instead of a refusal. The
 * merchant, truck and driver shown with a record come from `visitOf`, which fills gaps from the
 * company and vehicle records.
 */
import { Hono, type Context } from 'hono'
import type { ArchiveBookingDetail, ArchiveInspectionDetail, ArchiveWeighDetail } from '@/api/archive-records'
import { multiplyPrice } from '@/domain/money'
import { bookingStatusText, isRateTest } from '@/domain/quality-const'
import { distinct } from '@/domain/warehouse'
import type { Tour } from '../app'
import { fileAddress } from '../common/uploads'
import { resolveDates } from '../dates'
import { ok } from '../envelope'
import { type Market, isSameId } from '../market'
import type { Demo } from '../session'
import {
  archivedMerchant,
  archivedVehicle,
  type Belongs,
  bookingsOf,
  GATE_FEE,
  goodsNames,
  ofMerchant,
  ofVehicle,
  plannedTons,
  reportedTests,
  weighingsOf,
} from './archive-access'
import { type Booking, marketTypeName, originOf, tonsOf, visitOf, type Weighing } from './gate'
import type { Test } from './tests'
import { laneOf } from './vehicle-archive'

// Details of single records. Each path exists twice: for the archive of a merchant, and for that of a vehicle.

const WEIGHING = '/pages-archive/merchant/weigh-detail'
const BOOKING = '/pages-archive/merchant/booking-detail'
const INSPECTION = '/pages-archive/merchant/qc-detail'

/**
 * The booking numbers contain a date that is resolved once, when the module loads, not when an
 * entry is opened.
 */
export const TOUR: Tour[] = [
  { url: `${WEIGHING}?code=CL5121&wrId=7101`, as: '08' },
  { url: `${WEIGHING}?tenantCode=100104&wrId=7009&dir=exit`, as: '08', note: '出场' },
  { url: `${WEIGHING}?code=CL5121&wrId=9`, as: '08', note: '没有记录' },
  { url: `${BOOKING}?tenantCode=100103&bookingNo=${resolveDates('YY{0}008', new Date())}`, as: '08' },
  { url: `${BOOKING}?tenantCode=100104&bookingNo=${resolveDates('YY{-1}009', new Date())}`, as: '08', note: '出场' },
  { url: `${INSPECTION}?code=CL5121&inspectionId=7208`, as: '08' },
]

export const routes = new Hono<Demo>()

const ofMerchantInPath = (c: Context<Demo>) => ofMerchant(archivedMerchant(c))
const ofVehicleInPath = (c: Context<Demo>) => ofVehicle(archivedVehicle(c))

// `as const` keeps each pair a tuple. Without it, `path` and `archiveOf` would both have the type
// string or function, and `archiveOf` couldn't be called.
for (const [path, archiveOf] of [
  ['/app/archive/merchant/:tenantCode', ofMerchantInPath],
  ['/app/archive/vehicle/:code', ofVehicleInPath],
] as const) {
  routes.get(`${path}/weigh/:id`, (c) => ok(c, findWeighing(c, archiveOf(c))))
  routes.get(`${path}/booking/:id`, (c) => ok(c, findBooking(c, archiveOf(c))))
  // Both words for an inspection reach the same handler, which never reads `kind`. The pattern
  // keeps other words from matching.
  routes.get(`${path}/:kind{inspection|qc}/:id`, (c) => ok(c, findInspection(c, archiveOf(c))))
}

function findWeighing(c: Context<Demo>, belongs: Belongs): ArchiveWeighDetail | null {
  const { market } = c.var
  // A record of another archive isn't in this list, so its id gives null, just like an id that
  // doesn't exist.
  const found = weighingsOf(market, belongs).find(({ wrId }) => isSameId(wrId, c.req.param('id')))
  return found ? weighDetail(market, found, c.req.url) : null
}

/**
 * The fee is charged on the net weight. By the sums in `weigh`, 10 t of goods on a truck with a
 * tare of 2.8 t get a deduction of 0.1 t and a gross weight of 12.9 t, but `GATE_FEE` is
 * multiplied by 10.
 */
function weighDetail(market: Market, weighing: Weighing, url: string): ArchiveWeighDetail {
  const { wrId, visit, isOut, time, goods, booking } = weighing
  const { grossWeight, tareWeight, deductTons, netWeight } = weighing
  // A weighing has one time and one lane, so either the fields for the exit or those for the entry
  // are filled, and the others stay absent.
  const scales = isOut
    ? { outTime: time, outChannel: laneOf(weighing), weigher: '安司磅' }
    : { grossTime: time, grossChannel: laneOf(weighing), grossWeigher: '安司磅' }
  // `||` after the joined origin matters: an empty `originName` joins to an empty text, which `??`
  // would keep, while here the producer of the first goods steps in.
  return {
    licensePlate: visit.plateNo,
    actualTime: time,
    weighRecordNo: `BD${wrId}`,
    channelType: isOut ? '20' : '10',
    direction: isOut ? '2' : '1',
    merchantName: visit.traderName,
    merchantTenantCode: visit.tenantCode,
    merchantPhone: visit.contactPhone,
    resourceName: visit.stallName,
    bookingNo: booking?.bookingNo,
    ...scales,
    grossWeight,
    tareWeight,
    deductTons,
    netWeight,
    exStandardName: '按吨计费',
    unitPrice: GATE_FEE,
    totalPrice: multiplyPrice(GATE_FEE, netWeight),
    payStatus: 1,
    feeTime: time,
    categoryName: marketTypeName(market, goods[0]?.name ?? ''),
    productName: goods.map(({ name }) => name).join('、'),
    originName: booking?.originName?.join('') || originOf(market, goods[0]?.name),
    destinationName: booking && destinations(booking),
    items: goods.map(({ name, tons }) => ({
      categoryName: marketTypeName(market, name),
      productName: name,
      quantity: tons,
    })),
    certificates: booking?.certs?.map(({ certType, fileUrl }) => ({
      certType: certType === '1' ? 'cert' : 'other',
      fileUrl: fileAddress(market, fileUrl, url),
    })),
  }
}

/**
 * A province and city of the same name are written once: 北京市 and 北京市 give 北京市, while 河北省 and 保定市
 * give 河北省保定市. A missing name adds nothing, and no destinations give an empty text.
 */
function destinations({ dests = [] }: Booking): string {
  return dests.map(({ provinceName, cityName }) => distinct([provinceName, cityName]).join('')).join('、')
}

function findBooking(c: Context<Demo>, belongs: Belongs): ArchiveBookingDetail | null {
  const { market } = c.var
  // The `id` in this path is the booking number, a text that has to match exactly, not the numeric
  // `bookingId`.
  const booking = bookingsOf(market, belongs).find(({ bookingNo }) => bookingNo === c.req.param('id'))
  if (!booking) return null
  const { direction, bookingDate, timeSlot, bookingNo, bookingStatus, createTime, items, dests, certs } = booking
  // What remains in `visit` is spread into the answer, so a field added to the result of `visitOf`
  // shows up there too unless it is taken out here.
  const { tenantCode: traderCode, modelId: _, vehicleId: __, ...visit } = visitOf(market, booking)
  // Quantities of the items are converted to tonnes, whatever unit was booked: 500 with unit code
  // 2 becomes 0.25.
  return {
    booking: {
      ...visit,
      traderCode,
      direction,
      bookingDate,
      timeSlot,
      bookingNo,
      statusText: bookingStatusText(bookingStatus, direction),
      categoryName: goodsNames(booking),
      planQty: plannedTons(booking),
      createTime,
      originName: booking.originName?.join(' ') || originOf(market, items[0]?.categoryName),
    },
    items: items.map((goods) => ({ categoryName: goods.categoryName, planQty: tonsOf(goods) })),
    dests,
    certs: certs?.map(({ fileUrl, fileName }) => ({ fileUrl: fileAddress(market, fileUrl, c.req.url), fileName })),
  }
}

function findInspection(c: Context<Demo>, belongs: Belongs): ArchiveInspectionDetail | null {
  const { market } = c.var
  const test = reportedTests(market, belongs).find(({ testId }) => isSameId(testId, c.req.param('id')))
  return test ? inspectionDetail(market, test) : null
}

function inspectionDetail(market: Market, test: Test): ArchiveInspectionDetail {
  const { testId, testNo, samples, sampleTime, methodName, limitValue, limitUnit } = test
  // `visitOf` prefers a `traderName` that it is given. Blanking it makes the merchant's name come
  // from the company record, while the name in the test itself is used for `sendPerson`.
  const visit = visitOf(market, { ...test, traderName: undefined })
  // Decides which fields make sense: the quick test type, the instrument and the limit are filled
  // for rate tests and left undefined for others.
  const isRate = isRateTest(test.judgeBasisType)
  return {
    record: {
      checkNo: testNo,
      failCount: samples.filter(({ detectResult }) => detectResult === '2').length,
      sampleTime,
      inspectionId: testId,
      checkVehicle: visit.plateNo,
      checkType: '入场检测',
      quickType: isRate ? '农残速测' : undefined,
      checkItem: test.testItemName ?? '农药残留',
      checkStandard: methodName,
      checkInstrument: isRate ? '农残速测仪 2 号' : undefined,
      checkPerson: '沈清越',
      sendPerson: test.traderName ?? visit.contactName,
      merchantName: visit.traderName,
      merchantPhone: visit.contactPhone,
      stallAddress: visit.stallName,
      salePlace: originOf(market, samples[0]?.sampleName),
    },
    samples: samples.map(({ sampleName, inhibitionRate }) => ({ productName: sampleName, enzymeRate: inhibitionRate })),
    limit: isRate ? { limitValue, limitUnit } : undefined,
  }
}
