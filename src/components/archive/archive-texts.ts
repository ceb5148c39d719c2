import type { MerchantWeighRow } from '@/api/archives'
import { dayOf } from '@/core/format/days'
import type { Figure } from '@/core/format/numbers'
import type { RowKey } from '@/core/data/use-paged-list'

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

/** Each month counts its weighings anew. One without a number stands for itself. */
export function weighingKey({ wrId, statMonth }: Pick<MerchantWeighRow, 'wrId' | 'statMonth'>): RowKey {
  return (wrId && `${wrId} ${statMonth}`)!
}
