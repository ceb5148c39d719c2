/*
 * Lets users list, open, scan and cancel gate bookings, and lists the batches that trucks have
 * brought. Booking rows are built by `bookingRow`, which decides per user between the full row and
 * a reduced one, so the routes needn't hide fields themselves. The data belongs to `gate`; the one
 * change made from here is a cancellation, which goes through `cancelBooking` so that the people
 * involved are notified.
 */
import { Hono, type Context } from 'hono'
import type { GateBooking } from '@/api/bookings'
import type { EntryBatchRow } from '@/api/entry-batches'
import type { Tour, Write } from '../app'
import { codeLink } from '../common/scan'
import { fileAddress } from '../common/uploads'
import { ok, okPage, refuse } from '../envelope'
import { type Market, isSameId } from '../market'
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

const HISTORY = '/pages-quality/booking-my/index'
const DETAIL = '/pages-quality/booking-detail/index'
const CERTS = '/pages-quality/booking-cert/index'
const BATCHES = '/pages-logistics/driver/batches/index'

export const TOUR: Tour[] = [
  { url: HISTORY, as: '01' },
  { url: HISTORY, as: '22', note: '很多' },
  { url: HISTORY, as: '05', note: '司机' },
  { url: HISTORY, as: '02', note: '没有预约' },
  { url: HISTORY, note: '未登录' },
  { url: `${DETAIL}?id=7003`, as: '01' },
  { url: `${DETAIL}?id=7008`, as: '06', note: '有凭证' },
  { url: `${DETAIL}?id=7008&scan=1`, as: '02', note: '旁人扫码' },
  { url: `${DETAIL}?id=7009`, as: '05', note: '出场' },
  { url: `${DETAIL}?id=7010`, as: '25', note: '待审核' },
  { url: `${DETAIL}?id=7011`, as: '22', note: '已爽约' },
  { url: DETAIL, as: '01', note: '预约不存在' },
  { url: DETAIL, note: '未登录' },
  { url: `${CERTS}?id=7008`, as: '06' },
  { url: `${CERTS}?id=7003`, as: '01', note: '没有凭证' },
  { url: BATCHES, as: '01' },
  { url: BATCHES, as: '22', note: '很多' },
  { url: BATCHES, as: '02', note: '没有批次' },
]

export const WRITES: Write[] = [
  {
    url: HISTORY,
    as: '06',
    tap: ['取消订单', '确定'],
    // Expects the code that `cancelBooking` writes. Booking 7008 has to start with status 10 or
    // 15, or the route would refuse.
    look: (market) => bookings(market).find(({ bookingId }) => bookingId === 7008)!.bookingStatus,
    result: '30',
  },
]

export const routes = new Hono<Demo>()

function bookingRow(market: Market, booking: Booking, session: Session, url: string): GateBooking {
  const { bookingId, bookingNo, bookingStatus, direction, bookingDate, timeSlot, items, createTime } = booking
  const { traderName, stallName, contactName, contactPhone, plateNo, driverName, driverPhone, modelName } = visitOf(
    market,
    booking,
  )
  const initiator = initiatorOf(market, booking)
  // The fields that everybody may see, whether involved or not.
  const head = { bookingId, bookingNo, bookingStatus, direction, bookingDate, timeSlot }
  // Keeps the first two characters and the last one: 冀F5D615 becomes 冀F****5. An empty plate stays
  // empty instead of turning into bare asterisks.
  if (!isPartyTo(market, booking, session)) {
    return { ...head, fullVisible: false, plateNo: plateNo && `${plateNo.slice(0, 2)}****${plateNo.slice(-1)}` }
  }
  // The first item is also spread into the row itself, which gives it a `categoryName` and
  // quantity for lists; with no items, nothing is added. `isMine` compares the person objects
  // themselves, so both have to come from the same market. An unknown initiator gets role 1.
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
    qrContent: codeLink(url, 'quality.appointment', bookingNo),
    traceCode: undefined,
  }
}

function findBooking(c: Context<Demo>): Booking {
  const id = c.req.param('id')
  // Accepts the booking number as well as the id, because the QR code made in `bookingRow` carries
  // the number.
  const found = bookings(c.var.market).find(({ bookingId, bookingNo }) => isSameId(bookingId, id) || bookingNo === id)
  return found ?? refuse('预约单不存在')
}

routes.get('/app/quality/booking/page', (c) => {
  const { market } = c.var
  const session = signedIn(c)
  const { bookingStatus, bookingStatusIn, direction, bookingNo, keyword = '', beginDate = '' } = c.req.query()
  // The default sorts after any date that starts with a smaller digit, so without an `endDate` the
  // range is open at the end. The empty default of `beginDate` does the same at the start.
  const { endDate = '9' } = c.req.query()
  // Filtering by party comes before building the rows, so every row here is a full one and the
  // search below can rely on names and goods.
  const found = latest(bookings(market), ({ createTime }) => createTime)
    .filter((booking) => isPartyTo(market, booking, session))
    .map((booking) => bookingRow(market, booking, session, c.req.url))
    .filter((row) => {
      // The keyword is looked up in this text regardless of case: f5d6 finds 冀F5D615. Of the
      // goods, just the first item is searched.
      const text = [row.bookingNo, row.plateNo, row.traderName, row.driverName, row.categoryName].join(' ')
      return (
        (!bookingStatus || row.bookingStatus === bookingStatus) &&
        (!bookingStatusIn || bookingStatusIn.split(',').includes(String(row.bookingStatus))) &&
        (!direction || row.direction === direction) &&
        (!bookingNo || row.bookingNo === bookingNo) &&
        text.toUpperCase().includes(keyword.toUpperCase()) &&
        row.bookingDate! >= beginDate &&
        row.bookingDate! <= endDate
      )
    })
  return okPage(c, found)
})

/**
 * Answers every user who scans the code of a booking. Those who are not involved see neither names nor goods, and only
 * a part of the plate number.
 */
routes.get('/app/quality/booking/scan/:id', (c) => {
  return ok(c, bookingRow(c.var.market, findBooking(c), signedIn(c), c.req.url))
})

// The digits pattern keeps this route from catching words such as `page`.
routes.get('/app/quality/booking/:id{[0-9]+}', (c) => {
  const booking = findBooking(c)
  // Uses the same message as for a booking that doesn't exist, so outsiders can't tell the two
  // apart.
  if (!isPartyTo(c.var.market, booking, signedIn(c))) refuse('预约单不存在')
  return ok(c, bookingRow(c.var.market, booking, signedIn(c), c.req.url))
})

routes.put('/app/quality/booking/cancel/:id', (c) => {
  const booking = findBooking(c)
  // Being involved isn't enough: a driver can't cancel what the merchant has booked. For a booking
  // without `initiatorUserId`, the merchant's contact person counts as the initiator.
  if (initiatorOf(c.var.market, booking) !== signedIn(c).person) refuse('只能取消自己发起的预约')
  // Once the truck has passed, the status is 20 and it is too late. The other way round, a step
  // already scheduled for a cancelled booking does nothing, since `pass` requires status 15.
  if (!['10', '15'].includes(booking.bookingStatus)) refuse('预约状态已变化')
  cancelBooking(c.var.market, booking)
  return ok(c, null)
})

// ---- batches that trucks have brought, for their drivers and merchants

routes.get('/app/quality/entry/page', (c) => {
  const { market } = c.var
  const { person } = signedIn(c)
  // A batch is shown to its driver, recognised by phone number, and to members of its company. The
  // visit is resolved before filtering, so a phone number known just from the vehicle record
  // counts too. The dash stands in for a missing company and is meant to match no tenant code.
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
