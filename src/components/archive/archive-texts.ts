import { dayOf } from '@/core/days'

interface Booked {
  bookingDate?: string | null
  timeSlot?: string | null
  /** Of older bookings, in place of the slot. */
  shiftText?: string | null
}

/** 2026-12-31 06:00-10:00; '' when neither is known. */
export function bookingTimeText({ bookingDate, timeSlot, shiftText }: Booked): string {
  return [dayOf(bookingDate), timeSlot || shiftText].filter(Boolean).join(' ')
}
