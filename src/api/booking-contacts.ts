import type { Id } from '@/core/format/id'
import type { Errand } from '@/core/request/errand'
import { del, post } from '@/core/request/request'
import { getList } from './lists'

// The user's contacts for gate bookings: drivers and merchants.

/** A driver and their truck. */
interface DriverFacts {
  driverName?: string | null
  phone?: string | null
  plateNo?: string | null
  modelId?: Id | null
  modelName?: string | null
  /** A key of `VEHICLE_TYPE_TEXT`. */
  vehicleType?: string | number | null
}

export interface BookingDriverContact extends DriverFacts {
  id: Id
}

/** A driver who is registered at the market, whether or not they are among the user's contacts. */
export interface LibraryDriverMatch extends DriverFacts {
  driverId?: Id | null
}

export interface DriverBody {
  /** Without an id, a driver is added, or the one with the same phone number is updated. */
  id?: Id | null
  driverName: string
  phone: string
  plateNo: string
  modelId: Id | null
  modelName: string
  vehicleType: string | number | null
  /** The `driverId` of a `LibraryDriverMatch`. */
  lgsDriverId?: Id | null
}

export function listBookingDrivers(): Promise<BookingDriverContact[]> {
  return getList('app/quality/booking/user-drivers')
}

export function saveBookingDriver(driver: DriverBody, errand: Errand): Promise<unknown> {
  return post('app/quality/booking/user-drivers', driver, { errand })
}

export function deleteBookingDriver(id: Id, errand: Errand): Promise<unknown> {
  return del(`app/quality/booking/user-drivers/${encodeURIComponent(id)}`, undefined, { errand })
}

/** `phone` is the whole number, or at least its last four digits. */
export function lookupBookingDriverByPhone(phone: string): Promise<LibraryDriverMatch[]> {
  return getList('app/quality/booking/driver-by-phone', { phone })
}

// ---- merchants

export interface BookingMerchantContact {
  id: Id
  merchantName?: string | null
  phone?: string | null
  contactName?: string | null
  /** A key of `MERCHANT_TYPE_LABELS`. */
  traderType?: string | number | null
  traderCode?: string | null
  stallName?: string | null
  stallCode?: string | null
}

/** A merchant of the market, whether or not they are among the user's contacts. */
export interface PlatformMerchantMatch {
  traderName?: string | null
  phone?: string | null
  contactName?: string | null
  tenantCode?: string | null
  /** Some merchants have this instead of `tenantCode`. */
  traderCode?: string | null
  stallName?: string | null
  stallCode?: string | null
}

export interface MerchantBody {
  /** Left out for a new entry. */
  id?: Id
  merchantName: string
  phone: string
  contactName: string
  traderType: string
  traderCode: string
  stallName: string
  stallCode: string
}

export function listBookingMerchants(): Promise<BookingMerchantContact[]> {
  return getList('app/quality/booking/user-merchants')
}

export function saveBookingMerchant(merchant: MerchantBody, errand: Errand): Promise<unknown> {
  return post('app/quality/booking/user-merchants', merchant, { errand })
}

export function deleteBookingMerchant(id: Id, errand: Errand): Promise<unknown> {
  return del(`app/quality/booking/user-merchants/${encodeURIComponent(id)}`, undefined, { errand })
}

/** `phone` is the whole number, or at least its last four digits. */
export function lookupBookingMerchantByPhone(phone: string): Promise<PlatformMerchantMatch[]> {
  return getList('app/quality/booking/merchant-by-phone', { phone })
}
