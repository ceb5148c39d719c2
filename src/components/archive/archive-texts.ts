import { dayOf } from '@/core/days'
import type { Figure } from '@/core/format'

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

/** The back end's count decides, whatever the samples read. */
export function hasFailed({ failCount }: { failCount?: Figure }): boolean {
  return Number(failCount) > 0
}
