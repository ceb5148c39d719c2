/*
 * Supplies the gate booking form with the user's vehicles and companies, and turns the submitted
 * form into a booking. A submission is checked field by field, its nulls are replaced, and `book`
 * in `gate` then refuses overlapping trips, stores the booking and informs the people involved. A
 * booking for today is also scheduled to pass the gate.
 */
import { Hono } from 'hono'
import type { BookingContext, GateBookingRequest } from '@/api/bookings'
import { VEHICLE_TYPE_TEXT } from '@/components/logistics/vehicle-models'
import { dayText } from '@/core/format/days'
import type { Tour, Write } from '../app'
import { ok, refuse } from '../envelope'
import { doOnce } from '../idempotency'
import { modelOf, vehiclesOf } from '../logistics/vehicles'
import { companyOf, type Market, nameOf } from '../market'
import { signedIn, type Demo, type Session } from '../session'
import { stallCodeOf } from './contacts'
import { book, bookings } from './gate'

const PAGE = '/pages-logistics/driver/booking/index'

export const TOUR: Tour[] = [
  { url: PAGE, as: '01', note: '两家企业' },
  { url: PAGE, as: '02' },
  { url: PAGE, as: '03', note: '农户自有车' },
  { url: PAGE, as: '05', note: '司机' },
  { url: PAGE, as: '12', note: '没有企业' },
  { url: `${PAGE}?direction=2`, as: '01' },
  { url: PAGE, note: '未登录' },
]

/**
 * The form sends the quantity as the text 2 and the route stores a number, which is why the
 * expected item holds 2 without quotes.
 */
export const WRITES: Write[] = [
  {
    url: PAGE,
    as: '01',
    fill: {
      产地: ['河北省', '保定市', '确认'],
      预约: [],
      品类1: ['蔬菜', '叶菜类', '大白菜', '确认'],
      预计到货量: '2',
    },
    tap: ['2.商品信息', '提交'],
    look: newBookings,
    result: [['100101', '冀F5D615', { categoryName: '大白菜', planQty: 2, planUnitCode: '4' }]],
  },
]

/** For the tests in `WRITES`: company, plate number and first item of each booking that was made with the form. */
function newBookings(market: Market) {
  // Tells new bookings from those in the data files by id, so it holds only while `nextId` starts
  // above 100,000 and the data files stay below.
  return bookings(market)
    .filter(({ bookingId }) => bookingId > 100_000)
    .map(({ tenantCode, plateNo, items: [goods] }) => [tenantCode, plateNo, goods])
}

export const routes = new Hono<Demo>()

routes.get('/app/quality/booking/context', (c) => ok(c, contextOf(c.var.market, signedIn(c))))

function contextOf(market: Market, { person, tenantCode: current }: Session): BookingContext {
  const vehicles = vehiclesOf(market, person).map(({ vehicleId, plateNo, modelId }) => {
    // Every vehicle needs a known model: a missing one would throw here and fail the whole
    // request.
    const { modelName, vehicleType } = modelOf(market, modelId)!
    return { vehicleId, plateNo, modelId, modelName, vehicleType, vehicleTypeText: VEHICLE_TYPE_TEXT[vehicleType] }
  })
  // Owning a vehicle is enough to count as a driver, so a farmer with a truck but no `driverType`
  // gets the driver part as well.
  const drives = person.driverType !== undefined || vehicles.length > 0
  return {
    driver: drives ? { driverName: person.nickName, phone: person.phonenumber, vehicles } : null,
    orgs: person.tenants.map((tenantCode) => {
      const company = companyOf(market, tenantCode)!
      return {
        name: nameOf(company),
        tenantCode,
        contactUserName: company.contactUserName,
        contactPhone: company.contactPhone,
        stallCode: stallCodeOf(market, tenantCode),
        stallName: company.marketStall,
        current: tenantCode === current,
      }
    }),
  }
}

routes.post('/app/quality/booking', async (c) => {
  const { market } = c.var
  const { person } = signedIn(c)
  const body = await c.req.json<GateBookingRequest>()
  const bookingId = await doOnce(c, body, () => {
    // Dates are compared as text, so `bookingDate` must have the format of `dayText`. `book`
    // relies on the same format to recognise a booking for today.
    if (body.bookingDate < dayText()) refuse('请选择今天或以后的日期')
    // Other vehicle types may come without a plate. They are stored with an empty one, and the
    // check for duplicate trips then doesn't apply to them.
    if (!body.plateNo && body.vehicleType === '1') refuse('请填写车牌号')
    if (!body.traderName) refuse('请选择商户')
    const items = body.items.map(({ categoryName, planQty, planUnitCode }) => {
      // Written as a negation so that text which isn't a number is refused too: it becomes NaN,
      // and `NaN <= 0` would be false and let it through.
      if (!(Number(planQty) > 0)) refuse('请填写数量')
      return { categoryName, planQty: Number(planQty), planUnitCode: planUnitCode! }
    })
    if (!items.length) refuse('请至少填写 1 个品类')
    const { originProvinceName, originCityName } = body
    // A `traderCode` that matches no company leaves `tenantCode` undefined, so the booking keeps
    // just the names that were sent and no merchant staff are involved. Certificates store the
    // file id as text in `fileUrl`; `fileAddress` is applied to it when a booking is read.
    return book(market, {
      direction: body.direction,
      tenantCode: companyOf(market, body.traderCode)?.tenantCode,
      traderName: body.traderName ?? undefined,
      stallName: body.stallName ?? undefined,
      contactName: body.contactName ?? undefined,
      contactPhone: body.contactPhone ?? person.phonenumber,
      plateNo: body.plateNo ?? '',
      modelId: body.vehicleModelId ?? undefined,
      driverName: body.driverName ?? undefined,
      driverPhone: body.driverPhone ?? undefined,
      bookingDate: body.bookingDate,
      timeSlot: body.timeSlot,
      items,
      initiatorUserId: person.userId,
      originName: [originProvinceName, originCityName].filter((name) => name !== null),
      dests: body.dests.map(({ provinceName, cityName }) => ({
        provinceName: provinceName ?? undefined,
        cityName: cityName ?? undefined,
      })),
      certs: body.certs.map(({ certType, fileId, fileName }) => ({ certType, fileUrl: String(fileId), fileName })),
    }).bookingId
  })
  return ok(c, bookingId)
})
