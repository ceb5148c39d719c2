import { type Figure, trimNumberText } from '@/core/format'
import {
  DEFAULT_ORIGIN_CITY,
  DEFAULT_PICKUP_TEXT,
  TRANSPORT_LONG_HAUL,
  type WaybillStatus,
} from '@/domain/logistics-const'

/** The part of a waybill that its texts and rules read. */
export interface WaybillFacts {
  status?: string
  transportType?: string
  paymentMethod?: string | null
  freightId?: string | number | null
  needReceipt?: boolean | number | null
  pickupTime?: string | null
  cargoName?: string | null
  weightTon?: Figure
  packageCount?: Figure
  packageUnit?: string | null
  originCity?: string | null
  originZone?: string | null
  destCity?: string | null
  destZone?: string | null
}

type MaybeWaybill = WaybillFacts | null | undefined

// ---- what can be done, where the back end's own flags leave it open

function hasStatus(waybill: MaybeWaybill, ...statuses: WaybillStatus[]): boolean {
  return statuses.some((status) => status === waybill?.status)
}

export function waybillCanGrab(waybill: MaybeWaybill): boolean {
  return hasStatus(waybill, 'PENDING_ACCEPT')
}

export function waybillCanPickup(waybill: MaybeWaybill): boolean {
  return hasStatus(waybill, 'ACCEPTED')
}

export function waybillCanDeliver(waybill: MaybeWaybill): boolean {
  return hasStatus(waybill, 'PICKED_UP')
}

export function waybillCanConfirmDeliver(waybill: MaybeWaybill): boolean {
  return hasStatus(waybill, 'DELIVERED')
}

export function waybillCanCancel(waybill: MaybeWaybill): boolean {
  return Boolean(waybill) && !hasStatus(waybill, 'COMPLETED', 'CANCELLED')
}

export const waybillCanEditFreight = waybillCanCancel

export function waybillCanChoosePayment(waybill: MaybeWaybill): boolean {
  if (!waybill || waybill.paymentMethod || waybill.freightId) return false
  return hasStatus(waybill, 'ACCEPTED', 'PICKED_UP', 'DELIVERED', 'COMPLETED')
}

export function waybillNeedsReceipt(waybill: MaybeWaybill): boolean {
  return waybill?.transportType === TRANSPORT_LONG_HAUL && Boolean(waybill.needReceipt)
}

// ---- texts

export function pickupTimeText(waybill: MaybeWaybill): string {
  return waybill?.pickupTime || DEFAULT_PICKUP_TEXT
}

/** 2.50 reads 2.5吨 */
export function formatWeight(weight: Figure, unit = '吨'): string {
  const number = trimNumberText(weight)
  return number && `${number}${unit}`
}

/** 西瓜 · 12吨 · 30箱 */
export function cargoSummary(waybill: MaybeWaybill): string {
  if (!waybill) return ''
  const { cargoName, weightTon, packageCount, packageUnit } = waybill
  const packages = packageCount && `${packageCount}${packageUnit || '箱'}`
  return [cargoName, weightTon && formatWeight(weightTon), packages].filter(Boolean).join(' · ')
}

export function waybillRouteText(waybill: MaybeWaybill): string {
  if (!waybill) return ''
  const { originCity, originZone, destCity, destZone } = waybill
  return waybill.transportType === TRANSPORT_LONG_HAUL
    ? `${originCity || DEFAULT_ORIGIN_CITY} → ${destCity || destZone || ''}`
    : `${originZone || ''} → ${destZone || '场内转运'}`
}
