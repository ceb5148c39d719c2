import type { Page } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { get, post, put } from '@/core/request/request'
import { getPage } from './lists'

/** 1 or missing: entry into the market; 2: exit. */
type Direction = string | number | null

/** A truck's entry into the market or exit from it, booked in advance. */
export interface GateBooking {
  bookingId: Id
  bookingNo?: string | null
  /** A key of `BOOKING_STATUS`. */
  bookingStatus?: string | number | null
  direction?: Direction
  /** false: the user is not involved in the booking, so the answer contains only its main facts. */
  fullVisible?: boolean | null
  /** The user has made the booking. */
  isMine?: boolean | null
  plateNo?: string | null
  bookingDate?: string | null
  /** Such as "06:00-10:00". */
  timeSlot?: string | null
  traderName?: string | null
  stallName?: string | null
  contactName?: string | null
  contactPhone?: string | null
  initiatorName?: string | null
  /** Who has made the booking. 1: the merchant, 2: the driver. */
  initiatorRole?: string | number | null
  initiatorPhone?: string | null
  createTime?: string | null
  arriveTime?: string | null
  returnReason?: string | null
  driverName?: string | null
  driverPhone?: string | null
  vehicleModelName?: string | null
  originProvinceName?: string | null
  originCityName?: string | null
  dests?: readonly { provinceName?: string | null; cityName?: string | null }[] | null
  items?: readonly BookedGoods[] | null
  /** `categoryName`, `planQty` and `planUnitCode` describe the goods if there are no `items`. */
  categoryName?: string | null
  planQty?: Numeric
  planUnitCode?: string | number | null
  certs?: readonly BookingCert[] | null
  qrContent?: string | null
  traceCode?: string | null
}

export interface BookedGoods {
  categoryName?: string | null
  planQty?: Numeric
  /** A key of `QTY_UNIT_LABELS`. */
  planUnitCode?: string | number | null
}

export interface BookingCert {
  /** A value of `CERTIFICATE_TYPES`. */
  certType?: string | number | null
  fileUrl?: string | null
  fileName?: string | null
}

export interface BookingQuery {
  pageNum: number
  pageSize: number
  bookingStatus?: string
  /** Keys of `BOOKING_STATUS`, joined by commas. */
  bookingStatusIn?: string
  direction?: string
  beginDate?: string
  endDate?: string
  /** A part of the booking's number, plate, merchant, driver or goods. */
  keyword?: string
  bookingNo?: string
}

/** The user's own bookings, and those that name them as driver or merchant. */
export function listQualityBookings(query: BookingQuery): Promise<Page<GateBooking>> {
  return getPage('app/quality/booking/page', query, { showError: false })
}

export function fetchQualityBooking(id: Id): Promise<GateBooking | null> {
  return get(`app/quality/booking/${encodeURIComponent(id)}`, {}, { showError: false })
}

/** For a scanned QR code. Also works for users who are not involved in the booking: they see only its main facts. */
export function fetchScannedBooking(id: Id): Promise<GateBooking | null> {
  return get(`app/quality/booking/scan/${encodeURIComponent(id)}`, {}, { showError: false })
}

export function cancelGateBooking(id: Id, errand: Errand): Promise<unknown> {
  return put(`app/quality/booking/cancel/${encodeURIComponent(id)}`, {}, { errand })
}

// ---- making a booking

/** The companies for which the user can make a booking, and their own vehicles if they are a driver. */
export interface BookingContext {
  /** null: the user is not a driver. */
  driver?: BookingDriverProfile | null
  orgs?: readonly BookingCompany[] | null
}

export interface BookingDriverProfile {
  driverName?: string | null
  phone?: string | null
  vehicles?: readonly BookingVehicle[] | null
}

export interface BookingVehicle {
  vehicleId: Id
  plateNo?: string | null
  modelId?: Id | null
  modelName?: string | null
  /** A key of `VEHICLE_TYPE_TEXT`. Vehicles of type 4 may have no plate. */
  vehicleType?: string | number | null
  vehicleTypeText?: string | null
}

export interface BookingCompany {
  name?: string | null
  tenantCode?: string | null
  contactUserName?: string | null
  contactPhone?: string | null
  stallCode?: string | null
  stallName?: string | null
  /** The user's current company. */
  current?: boolean | null
}

export function fetchBookingContext(): Promise<BookingContext | null> {
  return get('app/quality/booking/context')
}

export interface GateBookingRequest {
  requestId: string
  /** 1: entry, 2: exit. */
  direction: '1' | '2'
  plateNo: string | null
  /** 1: a vehicle with a plate, 2: a small one that may have none. */
  vehicleType: '1' | '2'
  vehicleModelId: Id | null
  vehicleModelName: string | null
  /** A key of `MERCHANT_TYPE_LABELS`. */
  traderType: string
  traderName: string | null
  traderCode: string | null
  stallCode: string | null
  stallName: string | null
  bookingDate: string
  timeSlot: string
  isLoadedPlanned: '1'
  /** This and the next three fields repeat the first of `items`. */
  categoryCode: string | null
  categoryName: string | null
  planQty: string | null
  planUnitCode: string | null
  items: readonly {
    categoryCode: string | null
    categoryName: string
    planQty: string | null
    planUnitCode: string | null
  }[]
  /** This and the next two fields repeat the first of `certs`. */
  commitmentOssId: Id | null
  commitmentUrl: string | null
  commitmentName: string | null
  certs: readonly { certType: string; fileId: Id; fileName: string; fileUrl: string }[]
  contactName: string | null
  contactPhone: string | null
  driverName: string | null
  driverPhone: string | null
  remark: string | null
  originProvinceCode: string | null
  originProvinceName: string | null
  originCityCode: string | null
  originCityName: string | null
  dests: readonly {
    provinceCode: string | null
    provinceName: string | null
    cityCode: string | null
    cityName: string | null
  }[]
}

export function addGateBooking(booking: GateBookingRequest, errand: Errand): Promise<unknown> {
  return post('app/quality/booking', booking, { errand })
}
