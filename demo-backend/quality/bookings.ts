import { Hono, type Context } from 'hono'
import type { GateBooking } from '@/api/bookings'
import type { EntryBatchRow } from '@/api/entry-batches'
import { fileAddress } from '../common/uploads'
import { ok, okPage, refuse } from '../envelope'
import { type Market, same } from '../market'
import { signedIn, type Demo, type Session } from '../session'
import {
  arrivalOf,
  batches,
  type Booking,
  bookings,
  cancelBooking,
  initiatorOf,
  isPartyTo,
  latest,
  visitOf,
} from './gate'

export const routes = new Hono<Demo>()

/** The code at the gate says the number. */
function bookingRow(market: Market, booking: Booking, session: Session, url: string): GateBooking {
  const { bookingId, bookingNo, bookingStatus, direction, bookingDate, timeSlot, items, createTime } = booking
  const { traderName, stallName, contactName, contactPhone, plateNo, driverName, driverPhone, modelName } = visitOf(
    market,
    booking,
  )
  const initiator = initiatorOf(market, booking)
  const head = { bookingId, bookingNo, bookingStatus, direction, bookingDate, timeSlot }
  if (!isPartyTo(market, booking, session)) {
    return { ...head, fullVisible: false, plateNo: plateNo && `${plateNo.slice(0, 2)}****${plateNo.slice(-1)}` }
  }
  return {
    ...head,
    ...items[0],
    fullVisible: true,
    isMine: initiator === session.person,
    plateNo,
    traderName,
    stallName,
    contactName,
    contactPhone,
    initiatorName: initiator?.nickName,
    initiatorRole: initiator?.driverType ? 2 : 1,
    initiatorPhone: initiator?.phonenumber,
    createTime,
    arriveTime: arrivalOf(market, booking),
    returnReason: undefined,
    driverName,
    driverPhone,
    vehicleModelName: modelName,
    originProvinceName: booking.originName?.[0],
    originCityName: booking.originName?.[1],
    dests: booking.dests,
    items,
    certs: booking.certs?.map((cert) => ({ ...cert, fileUrl: fileAddress(market, cert.fileUrl, url) })),
    qrContent: undefined,
    traceCode: undefined,
  }
}

function findBooking(c: Context<Demo>): Booking {
  const id = c.req.param('id')
  const found = bookings(c.var.market).find(({ bookingId, bookingNo }) => same(bookingId, id) || bookingNo === id)
  return found ?? refuse('预约单不存在')
}

routes.get('/app/quality/booking/page', (c) => {
  const { market } = c.var
  const session = signedIn(c)
  const { bookingStatus, bookingStatusIn, direction, bookingNo, keyword = '', beginDate = '' } = c.req.query()
  const { endDate = '9' } = c.req.query()
  const found = latest(bookings(market), ({ createTime }) => createTime)
    .filter((booking) => isPartyTo(market, booking, session))
    .map((booking) => bookingRow(market, booking, session, c.req.url))
    .filter((row) => {
      const words = [row.bookingNo, row.plateNo, row.traderName, row.driverName, row.categoryName].join(' ')
      return (
        (!bookingStatus || row.bookingStatus === bookingStatus) &&
        (!bookingStatusIn || bookingStatusIn.split(',').includes(String(row.bookingStatus))) &&
        (!direction || row.direction === direction) &&
        (!bookingNo || row.bookingNo === bookingNo) &&
        words.toUpperCase().includes(keyword.toUpperCase()) &&
        row.bookingDate! >= beginDate &&
        row.bookingDate! <= endDate
      )
    })
  return okPage(c, found)
})

/** Whoever scans it sees how it stands. */
routes.get('/app/quality/booking/scan/:id', (c) => {
  return ok(c, bookingRow(c.var.market, findBooking(c), signedIn(c), c.req.url))
})

routes.get('/app/quality/booking/:id{[0-9]+}', (c) => {
  const booking = findBooking(c)
  if (!isPartyTo(c.var.market, booking, signedIn(c))) refuse('预约单不存在')
  return ok(c, bookingRow(c.var.market, booking, signedIn(c), c.req.url))
})

routes.put('/app/quality/booking/cancel/:id', (c) => {
  const booking = findBooking(c)
  if (initiatorOf(c.var.market, booking) !== signedIn(c).person) refuse('只能取消自己发起的预约')
  if (!['10', '15'].includes(booking.bookingStatus)) refuse('预约状态已变化，请刷新后再试')
  cancelBooking(c.var.market, booking)
  return ok(c, null)
})

// ---- what the trucks have brought: to their drivers and merchants

routes.get('/app/quality/entry/page', (c) => {
  const { market } = c.var
  const { person } = signedIn(c)
  const found = latest(batches(market), ({ entryTime }) => entryTime)
    .map((batch) => ({ batch, visit: visitOf(market, batch) }))
    .filter(({ visit }) => visit.driverPhone === person.phonenumber || person.tenants.includes(visit.tenantCode ?? '-'))
    .map(({ batch, visit }): EntryBatchRow => {
      const { entryId, entryNo, batchStatus, entryTime, traceCode } = batch
      const { plateNo, traderName, stallName } = visit
      return { entryId, entryNo, batchStatus, plateNo, entryTime, traderName, stallName, traceCode }
    })
  return okPage(c, found)
})
