import { fetchQualityBooking, fetchScannedBooking, type GateBooking, listQualityBookings } from '@/api/bookings'
import { noneIfRefused } from '@/core/request/request'
import type { PageQuery } from '@/platform/pages'

/**
 * By its `id`, or its number `no`; with `scan=1` its code was scanned, which shows the head of anybody's booking.
 * null: there is none that the user may see. Rejects when no answer came, and when a scan was refused.
 */
export async function findBooking({ id, no, scan }: PageQuery): Promise<GateBooking | null> {
  const isScanned = scan === '1'
  const byId = id ? (isScanned ? fetchScannedBooking(id) : fetchQualityBooking(id)) : Promise.resolve(null)
  const booking = (await byId.catch(noneIfRefused)) ?? (no ? await fetchByNo(no).catch(noneIfRefused) : null)
  return booking ?? (isScanned ? byId : null) // the scan's refusal says why
}

async function fetchByNo(no: string): Promise<GateBooking | null> {
  const { rows } = await listQualityBookings({ pageNum: 1, pageSize: 10, bookingNo: no })
  return rows.find(({ bookingNo }) => bookingNo === no) ?? null
}
