import type { ArchiveBookingDetail } from '@/api/archive-records'
import { destsText } from '@/components/quality/booking-texts'
import { dayOf } from '@/core/format/days'
import { formatAmount } from '@/core/format/numbers'
import { trimSeconds } from '@/core/format/text'
import { directionText, isExit } from '@/domain/quality-const'

type Booking = NonNullable<ArchiveBookingDetail['booking']>
type FoundBooking = ArchiveBookingDetail & { booking: Booking }

export function bookingRows(booking: Booking) {
  const tons = formatAmount(booking.planQty)
  return [
    ['预约日期', dayOf(booking.bookingDate)],
    ['预约时段', booking.timeSlot],
    ['方向', directionText(booking.direction)],
    ['状态', booking.statusText],
    ['品类', booking.categoryName],
    ['计划重量', tons && `${tons} 吨`],
    ['追溯码', booking.traceCode],
    ['提交时间', trimSeconds(booking.createTime)],
  ] as const
}

export function partyRows(booking: Booking) {
  return [
    ['商户', booking.traderName],
    ['商户编码', booking.traderCode],
    ['联系人', booking.contactName],
    ['联系电话', booking.contactPhone],
    ['货位', booking.stallName],
    ['司机', booking.driverName],
    ['司机电话', booking.driverPhone],
  ] as const
}

export function goodsRows({ items }: ArchiveBookingDetail) {
  return (items ?? []).map(({ categoryName, planQty }) => ({ names: [categoryName || '-'], tons: planQty }))
}

/** Where the goods come from, or go to. If that is unknown, a row without a label says so. */
export function placeRows({ booking, dests }: FoundBooking) {
  const isOut = isExit(booking.direction)
  const label = isOut ? '销地' : '产地'
  const place = isOut ? destsText(dests) : booking.originName
  return place && place !== '-' ? ([[label, place]] as const) : ([['', `未填${label}`]] as const)
}

/**
 * The pictures of a booking's documents. `expected` is true for goods that come in: they need a letter of commitment
 * (承诺书), so the card is shown even without pictures.
 */
export function papersOf({ booking, certs }: FoundBooking) {
  const isOut = isExit(booking.direction)
  const title = isOut ? '出场明细单' : '承诺书'
  const pictures = (certs ?? []).map(({ fileUrl, fileName }) => ({ url: fileUrl, name: fileName || title }))
  return { title, pictures, expected: !isOut }
}
