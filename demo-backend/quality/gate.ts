import { dayText } from '@/core/format/days'
import type { Id } from '@/core/format/id'
import { BOOKING_DIRECTION, isExit } from '@/domain/quality-const'
import { sumQuantities, roundQuantity } from '@/domain/warehouse'
import { datedNumber, timeText } from '../dates'
import { refuse } from '../envelope'
import { modelOf } from '../logistics/vehicles'
import { companyOf, nameOf, type Market, type Person } from '../market'
import { staffOf, notify } from '../messages/news'
import { scheduleSteps } from '../scheduled-steps'
import type { Session } from '../session'
import { seedHistory } from './seed-history'

/**
 * Who comes to the gate: the merchant, the truck and its driver. `visitOf` fills in missing fields from the records of
 * the company and the vehicle.
 */
interface Visit {
  tenantCode?: string
  vehicleId?: number
  traderName?: string
  stallName?: string
  contactName?: string
  contactPhone?: string
  plateNo?: string
  modelId?: Id
  driverName?: string
  driverPhone?: string
}

export interface Booking extends Visit {
  bookingId: number
  bookingNo: string
  /** A code of `BOOKING_DIRECTION`. */
  direction: string
  /** A code of `BOOKING_STATUS`. */
  bookingStatus: string
  bookingDate: string
  timeSlot: string
  items: { categoryName: string; planQty: number; planUnitCode: string }[]
  createTime: string
  arriveTime?: string
  /** The batch that the truck has brought. */
  entryId?: number
  waybillId?: number
  initiatorUserId?: number
  originName?: string[]
  dests?: { provinceName?: string; cityName?: string }[]
  certs?: { certType: string; fileUrl: string; fileName: string }[]
}

/** The goods that one truck has brought to the market. */
export interface Batch extends Visit {
  entryId: number
  entryNo: string
  traceCode: string
  /** A code of `BATCH_STATUS`. */
  batchStatus: string
  entryTime: string
  /** `itemStatus` is a code of `BATCH_ITEM_STATUS`. */
  items: { varietyName: string; tons: number; itemStatus: string }[]
  bookingId?: number
  testId?: number
  downgradeVarieties?: string[]
  downgradeDisposeNo?: string
}

export function bookings(market: Market): Booking[] {
  seedHistory(market)
  return market.bookings
}

export function batches(market: Market): Batch[] {
  seedHistory(market)
  return market.entries
}

/** Returns a sorted copy, latest first. */
export function latest<Row>(rows: readonly Row[], timeOf: (row: Row) => string): Row[] {
  return [...rows].sort((a, b) => timeOf(b).localeCompare(timeOf(a)))
}

/** When the truck came to the gate. undefined if it hasn't. */
export function arrivalOf(market: Market, booking: Booking): string | undefined {
  const batch = batches(market).find(({ entryId }) => entryId === booking.entryId)
  const waybill = market.waybills.find(({ id }) => id === booking.waybillId)
  return booking.arriveTime ?? batch?.entryTime ?? waybill?.pickedUpAt
}

// ---- people and vehicles

export function visitOf(market: Market, visit: Visit) {
  const company = companyOf(market, visit.tenantCode)
  const vehicle = market.vehicles.find(({ vehicleId }) => vehicleId === visit.vehicleId)
  const owner = market.people.find(({ userId }) => userId === vehicle?.driverUserId)
  const modelId = visit.modelId ?? vehicle?.modelId
  return {
    tenantCode: visit.tenantCode,
    vehicleId: visit.vehicleId,
    traderName: visit.traderName ?? nameOf(company),
    stallName: visit.stallName ?? company?.marketStall,
    contactName: visit.contactName ?? company?.contactUserName,
    contactPhone: visit.contactPhone ?? company?.contactPhone,
    plateNo: visit.plateNo ?? vehicle?.plateNo ?? '',
    modelId,
    modelName: modelOf(market, modelId)?.modelName,
    driverName: visit.driverName ?? vehicle?.driverName ?? owner?.nickName,
    driverPhone: visit.driverPhone ?? vehicle?.driverPhone ?? owner?.phonenumber,
  }
}

function withPhone({ people }: Market, phone: string | undefined): Person | undefined {
  return people.find(({ phonenumber }) => phonenumber === phone)
}

/** The user who has made a booking. For bookings from the data files, this is the merchant's contact person. */
export function initiatorOf(market: Market, booking: Booking): Person | undefined {
  const userId = booking.initiatorUserId ?? companyOf(market, booking.tenantCode)?.contactUserId
  return market.people.find((person) => person.userId === userId)
}

/** The ids of the users who are involved: the one who has made the booking, the driver, and the merchant's staff. */
function partiesOf(market: Market, booking: Booking): number[] {
  const driver = withPhone(market, visitOf(market, booking).driverPhone)
  const people = [initiatorOf(market, booking)?.userId, driver?.userId].filter((userId) => userId !== undefined)
  return [...new Set([...people, ...(booking.tenantCode ? staffOf(market, booking.tenantCode) : [])])]
}

export function isPartyTo(market: Market, booking: Booking, { person }: Session): boolean {
  return partiesOf(market, booking).includes(person.userId)
}

// ---- varieties, found by name

function varietyOf({ varieties }: Market, name: string | undefined) {
  return varieties.find((variety) => variety.name === name)
}

export function originOf(market: Market, varietyName: string | undefined): string | undefined {
  return varietyOf(market, varietyName)?.producer
}

export function marketTypeName(market: Market, varietyName: string): string | undefined {
  const variety = varietyOf(market, varietyName)
  return variety && (variety.marketType === 1 ? '水果' : '蔬菜')
}

// ---- steps. Nobody works at the gate in this app, so trucks that are booked for today pass it after a minute.

type NewBooking = Omit<Booking, 'bookingId' | 'bookingNo' | 'bookingStatus' | 'createTime'>

/** Refuses a second booking for the same trip. The driver and the merchant may both try to make one. */
function refuseDuplicate(market: Market, wanted: NewBooking): void {
  const tripOf = (booking: NewBooking) => {
    const { plateNo, traderName } = visitOf(market, booking)
    return [plateNo, traderName, booking.direction, booking.bookingDate].join()
  }
  const [from = '', to = ''] = wanted.timeSlot.split('-')
  const made = bookings(market).find((booking) => {
    const [begin = '', end = ''] = booking.timeSlot.split('-')
    return (
      ['10', '15'].includes(booking.bookingStatus) && tripOf(booking) === tripOf(wanted) && from < end && begin < to
    )
  })
  if (wanted.plateNo && made) refuse(`这辆车该时段已有预约 ${made.bookingNo}，请勿重复预约`)
}

export function book(market: Market, booking: NewBooking): Booking {
  refuseDuplicate(market, booking)
  const bookingId = market.nextId()
  const bookingNo = datedNumber('YY', bookingId)
  const made = { ...booking, bookingId, bookingNo, bookingStatus: '15', createTime: timeText() }
  bookings(market).push(made)
  if (made.bookingDate === dayText()) scheduleSteps(market, () => pass(market, made))
  notifyParties(market, made, 'created', '预约已提交', made.initiatorUserId)
  return made
}

export function cancelBooking(market: Market, booking: Booking): void {
  booking.bookingStatus = '30'
  notifyParties(market, booking, 'cancelled', '预约已取消', booking.initiatorUserId)
}

function pass(market: Market, booking: Booking): void {
  if (booking.bookingStatus !== '15') return
  booking.bookingStatus = '20'
  booking.arriveTime = timeText()
  if (!isExit(booking.direction)) booking.entryId = bringIn(market, booking).entryId
  notifyParties(market, booking, 'passed', isExit(booking.direction) ? '车辆已出场' : '车辆已入场')
}

function bringIn(market: Market, booking: Booking): Batch {
  const entryId = market.nextId()
  const { bookingId, items, arriveTime: entryTime = timeText() } = booking
  const { modelName: _, ...visit } = visitOf(market, booking)
  const batch = {
    ...visit,
    entryId,
    entryNo: datedNumber('PC', entryId),
    traceCode: datedNumber('SY', entryId),
    batchStatus: '10',
    entryTime,
    items: items.map((goods) => ({ varietyName: goods.categoryName, tons: tonsOf(goods), itemStatus: '10' })),
    bookingId,
  }
  batches(market).push(batch)
  return batch
}

function notifyParties(market: Market, booking: Booking, event: string, title: string, except?: number) {
  const { bookingId, bookingNo, bookingDate, timeSlot, direction } = booking
  const { plateNo } = visitOf(market, booking)
  notify(market, {
    to: partiesOf(market, booking).filter((userId) => userId !== except),
    title: `【质检】${title.startsWith('预约') ? BOOKING_DIRECTION[direction] : ''}${title}`,
    content: [`时间：${bookingDate} ${timeSlot}`, plateNo && `车牌：${plateNo}`].filter(Boolean).join('\n'),
    sourceModule: 'quality',
    businessType: 'QUALITY',
    eventCode: `quality.booking.${event}`,
    businessId: bookingId,
    businessNo: bookingNo,
  })
}

// ---- the scales

/** The tonnes in one unit, by the code of the unit: 1 件 (counted as 10 kg), 2 斤, 3 公斤, 4 吨. */
const TONS: Readonly<Record<string, number>> = { 1: 0.01, 2: 0.0005, 3: 0.001, 4: 1 }

export function tonsOf({ planQty, planUnitCode }: Booking['items'][number]): number {
  return roundQuantity(planQty * TONS[planUnitCode]!)
}

/** A truck that was weighed on its way in or out. All weights are in tonnes. */
export interface Weighing {
  wrId: number
  visit: ReturnType<typeof visitOf>
  isOut: boolean
  time: string
  goods: { name: string; tons: number }[]
  netWeight: number
  tareWeight: number
  /** The weight of baskets and straw, which doesn't count as goods. */
  deductTons: number
  grossWeight: number
  booking?: Booking
}

/** Latest first. */
export function weighings(market: Market): Weighing[] {
  const entries = batches(market).map((batch) => {
    const goods = batch.items.map(({ varietyName, tons }) => ({ name: varietyName, tons }))
    const booking = bookings(market).find(({ bookingId }) => bookingId === batch.bookingId)
    return weigh(market, { ...batch, wrId: batch.entryId, time: batch.entryTime, goods, booking, isOut: false })
  })
  const exits = bookings(market)
    .filter(({ direction, bookingStatus }) => isExit(direction) && bookingStatus === '20')
    .map((booking) => {
      const goods = booking.items.map((one) => ({ name: one.categoryName, tons: tonsOf(one) }))
      const time = arrivalOf(market, booking) ?? booking.createTime
      return weigh(market, { ...booking, wrId: booking.bookingId, time, goods, booking, isOut: true })
    })
  return latest([...entries, ...exits], ({ time }) => time)
}

function weigh(
  market: Market,
  {
    wrId,
    time,
    goods,
    booking,
    isOut,
    ...rest
  }: Visit & Pick<Weighing, 'wrId' | 'time' | 'goods' | 'booking' | 'isOut'>,
): Weighing {
  const visit = visitOf(market, rest)
  const netWeight = sumQuantities(goods.map(({ tons }) => tons))
  const tareWeight = roundQuantity(1 + 0.6 * (modelOf(market, visit.modelId)?.maxLoadTon ?? 3))
  const deductTons = netWeight < 10 ? 0 : 0.1
  const grossWeight = sumQuantities([netWeight, tareWeight, deductTons])
  return { wrId, visit, isOut, time, goods, netWeight, tareWeight, deductTons, grossWeight, booking }
}
