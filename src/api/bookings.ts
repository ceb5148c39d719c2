import type { Id } from '@/core/id'
import type { Page } from '@/core/paged-list'
import { get } from '@/core/request'
import { getPage } from './lists'

/** A booked entry into the market by truck, or exit from it. */
export interface GateBooking {
  bookingId: Id
  bookingNo?: string
}

export interface BookingQuery {
  pageNum: number
  pageSize: number
  bookingStatus?: string
  /** Codes joined by commas. */
  bookingStatusIn?: string
  direction?: string
  beginDate?: string
  endDate?: string
  keyword?: string
  bookingNo?: string
}

export function listQualityBookings(query: BookingQuery): Promise<Page<GateBooking>> {
  return getPage('app/quality/booking/page', query, { showError: false })
}

export function fetchQualityBooking(id: Id): Promise<GateBooking | null> {
  return get(`app/quality/booking/${id}`, {}, { showError: false })
}
