import { fetchQualityBooking, fetchScannedBooking, type GateBooking, listQualityBookings } from '@/api/bookings'
import { nullIfRefused } from '@/core/request/request'
import type { PageQuery } from '@/platform/pages'

/**
 * Finds a booking by its `id`, or by its number `no`. `scan=1` means that the user has scanned the booking's code: then
 * the back end shows the main data of any booking, not only of the user's own.
 *
 * Resolves to null if there is no such booking that the user may see. Rejects if the request failed. Also rejects if a
 * scan was refused and `no` finds nothing either.
 */
export async function findBooking({ id, no, scan }: PageQuery): Promise<GateBooking | null> {
  const isScanned = scan === '1'
  const byId = id ? (isScanned ? fetchScannedBooking(id) : fetchQualityBooking(id)) : Promise.resolve(null)
  const booking = (await byId.catch(nullIfRefused)) ?? (no ? await fetchByNo(no).catch(nullIfRefused) : null)
  return booking ?? (isScanned ? byId : null) // if the scan was refused, this rejects with the reason
}

async function fetchByNo(no: string): Promise<GateBooking | null> {
  const { rows } = await listQualityBookings({ pageNum: 1, pageSize: 10, bookingNo: no })
  return rows.find(({ bookingNo }) => bookingNo === no) ?? null
}
