import type { BookedGoods, BookingCert } from '@/api/bookings'
import { trimNumberText } from '@/core/format'
import { CERTIFICATE_TYPES, QTY_UNIT_LABELS } from '@/domain/quality-const'

/** 12.5吨; without a quantity —吨 */
export function bookedQtyText({ planQty, planUnitCode }: BookedGoods): string {
  return `${trimNumberText(planQty) || '—'}${QTY_UNIT_LABELS[planUnitCode ?? ''] ?? ''}`
}

/** Those with a file, of each type that has any. */
export function certsByType(certs: readonly BookingCert[] | null | undefined) {
  return CERTIFICATE_TYPES.map(({ value, label }) => {
    const ofType = (certs ?? []).filter(({ certType, fileUrl }) => String(certType) === value && fileUrl)
    return { label, certs: ofType }
  }).filter((type) => type.certs.length)
}
