import type { MerchantWeighRow } from '@/api/archives'
import type { RowKey } from '@/core/data/use-paged-list'
import { dayOf } from '@/core/format/days'
import type { Numeric } from '@/core/format/numbers'

interface Booked {
  bookingDate?: string | null
  timeSlot?: string | null
  /** Some bookings have this in place of `timeSlot`, such as 上午. */
  shiftText?: string | null
}

/** 2026-12-31 06:00-10:00; '' when neither day nor time is known. */
export function bookingTimeText({ bookingDate, timeSlot, shiftText }: Booked): string {
  return [dayOf(bookingDate), timeSlot || shiftText].filter(Boolean).join(' ')
}

/** Whether goods have failed a test. Only the back end's count of failures decides, not the measured values. */
export function hasFailed({ failCount }: { failCount?: Numeric }): boolean {
  return Number(failCount) > 0
}

/**
 * The key of a weighing in a list. The back end identifies a weighing by `wrId` and month. undefined without a `wrId`.
 */
export function weighingKey({ wrId, statMonth }: Pick<MerchantWeighRow, 'wrId' | 'statMonth'>): RowKey {
  return (wrId && `${wrId} ${statMonth}`)!
}
