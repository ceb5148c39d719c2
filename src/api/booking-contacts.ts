import type { Id } from '@/core/id'
import { del, post } from '@/core/request'
import { getList } from './lists'

// The drivers and merchants that a user keeps for his gate bookings.

export interface BookingDriver {
  /** null: a new entry. */
  id: Id | null
  driverName: string
  phone: string
  plateNo: string
  /** One of the vehicle models, or null. */
  modelId: Id | null
  modelName: string
  vehicleType: string | number | null
  /** The driver's entry in the transport service, when taken from there. */
  lgsDriverId?: Id
}

export interface BookingMerchant {
  id: Id
  merchantName: string
  phone?: string
  contactName?: string
  traderType?: string | number
  traderCode?: string
  stallName?: string
  stallCode?: string
}

/** A merchant of the market, whether or not the user keeps him. */
export interface PlatformMerchantMatch {
  traderName: string
  phone: string
  contactName?: string
  tenantCode?: string
  /** In place of the tenant code. */
  traderCode?: string
  stallName?: string
  stallCode?: string
}

export function listBookingDrivers(): Promise<BookingDriver[]> {
  return getList('app/quality/booking/user-drivers')
}

export function saveBookingDriver(driver: BookingDriver): Promise<unknown> {
  return post('app/quality/booking/user-drivers', driver)
}

export function deleteBookingDriver(id: Id): Promise<unknown> {
  return del(`app/quality/booking/user-drivers/${id}`)
}

export function listBookingMerchants(): Promise<BookingMerchant[]> {
  return getList('app/quality/booking/user-merchants')
}

export function lookupBookingMerchantByPhone(phone: string): Promise<PlatformMerchantMatch[]> {
  return getList('app/quality/booking/merchant-by-phone', { phone })
}
