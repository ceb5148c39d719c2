import type { BookedGoods, BookingCert, GateBooking } from '@/api/bookings'
import { trimNumberText } from '@/core/format/numbers'
import { CERTIFICATE_TYPES, QTY_UNIT_LABELS } from '@/domain/quality-const'

/** Joins texts, without empty and repeated ones: 天津市 is both a province and its city. */
export function joinFilled(texts: readonly (string | null | undefined)[], separator = ' '): string {
  const filled = texts.map((word) => word?.trim()).filter(Boolean)
  return [...new Set(filled)].join(separator)
}

/** 天津市、河北省 保定市 */
export function destsText(dests: GateBooking['dests']): string {
  const places = (dests ?? []).map(({ provinceName, cityName }) => joinFilled([provinceName, cityName]))
  return joinFilled(places, '、')
}

/** 12.5吨; without a quantity —吨 */
export function bookedQtyText({ planQty, planUnitCode }: BookedGoods): string {
  return `${trimNumberText(planQty) || '—'}${QTY_UNIT_LABELS[planUnitCode ?? ''] ?? ''}`
}

/** The certificates that have a file, grouped by type. Types without any are left out. */
export function certsByType(certs: readonly BookingCert[] | null | undefined) {
  return CERTIFICATE_TYPES.map(({ value, label }) => {
    const ofType = (certs ?? []).filter(({ certType, fileUrl }) => String(certType) === value && fileUrl)
    return { label, certs: ofType }
  }).filter((type) => type.certs.length)
}
