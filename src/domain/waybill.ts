import { type Numeric, formatYuan, toNumberOrNull, trimNumberText } from '@/core/format/numbers'
import type { TextByCode } from '@/core/format/options'
import {
  DEFAULT_ORIGIN_CITY,
  DEFAULT_PICKUP_TEXT,
  RECEIPT_STATUS,
  type ReceiptStatus,
  SETTLE_METHOD_SHORT_TEXT,
  SETTLE_METHOD_TEXT,
  TRANSPORT_LONG_HAUL,
  WAYBILL_STATUS_TEXT,
  type WaybillStatus,
} from './logistics-const'
import { sumMoney } from './money'
import { formatPlateNumber } from './plate'

/** The fields of a waybill that this file uses. */
export interface WaybillFields {
  status?: string | null
  transportType?: string | null
  /** The steps that the user can take, as the back end decides. Values other than true and false are ignored. */
  can?: Partial<Record<WaybillStep, unknown>> | null
  createdAt?: string | null
  freight?: Numeric
  paymentMethod?: string | null
  /** Set once the freight has been settled. */
  freightId?: string | number | null
  /** What the driver was paid on the spot. */
  actualAmount?: Numeric
  needReceipt?: boolean | Numeric
  receiptStatus?: string | null
  pickupTime?: string | null
  cargoName?: string | null
  weightTon?: Numeric
  packageCount?: Numeric
  packageUnit?: string | null
  originCity?: string | null
  originZone?: string | null
  originDetail?: string | null
  destCity?: string | null
  destZone?: string | null
  destDetail?: string | null
  driverName?: string | null
  driverVehicle?: string | null
  driverPlate?: string | null
}

type MaybeWaybill = WaybillFields | null | undefined

// ---- rules

const isAt =
  (...statuses: WaybillStatus[]) =>
  ({ status }: WaybillFields) =>
    statuses.some((one) => one === status)

export const isWaybillOpen = isAt('PENDING_ACCEPT', 'ACCEPTED', 'PICKED_UP', 'DELIVERED')
export const isWaybillOver = isAt('COMPLETED', 'CANCELLED')
const isTaken = isAt('ACCEPTED', 'PICKED_UP', 'DELIVERED', 'COMPLETED')

/** When each step is possible. Only the back end knows which user may take it. */
const RULES = {
  grab: isAt('PENDING_ACCEPT'),
  pickup: isAt('ACCEPTED'),
  deliver: isAt('PICKED_UP'),
  receipt: (waybill) => waybill.status === 'COMPLETED' && waybillNeedsReceipt(waybill),
  choosePayment: (waybill) => !waybill.paymentMethod && !waybill.freightId && isTaken(waybill),
  collect: (waybill) =>
    waybill.paymentMethod === 'OFFLINE' && Boolean(waybill.freightId) && waybill.status !== 'CANCELLED',
  confirmDeliver: isAt('DELIVERED'),
  editFreight: (waybill) => !isWaybillOver(waybill),
  cancel: (waybill) => !isWaybillOver(waybill),
} satisfies Record<string, (waybill: WaybillFields) => boolean>

export type WaybillStep = keyof typeof RULES

/** Whether the user can take a step. If the back end has not sent it in `can`, `RULES` decides. */
export function waybillCan(waybill: MaybeWaybill, step: WaybillStep): boolean {
  if (!waybill) return false
  const allowed = waybill.can?.[step]
  return typeof allowed === 'boolean' ? allowed : RULES[step](waybill)
}

/** Why the step is not possible any more. '' if it still is. */
export function stepBlockedReason(waybill: WaybillFields, step: WaybillStep): string {
  if (waybillCan(waybill, step)) return ''
  if (waybill.status === 'CANCELLED') return '商户已取消这一单'
  if (step === 'choosePayment' && waybill.paymentMethod) return chosenMethodText(waybill)
  if (step === 'editFreight' && waybill.freightId) return '运费已结算，不能修改'
  return `运单现在是「${waybillStatusText(waybill)}」，这一步不能再做`
}

/** Tells a user who wants to choose a payment method that there is one already. '' if there is none. */
export function chosenMethodText({ paymentMethod }: WaybillFields): string {
  return paymentMethod ? `付款方式已定为${SETTLE_METHOD_TEXT[paymentMethod] ?? paymentMethod}` : ''
}

/** Whether the transport leaves the market for another city. */
export function isLongHaul({ transportType }: Pick<WaybillFields, 'transportType'>): boolean {
  return transportType === TRANSPORT_LONG_HAUL
}

export function waybillNeedsReceipt(waybill: WaybillFields): boolean {
  return isLongHaul(waybill) && Boolean(Number(waybill.needReceipt))
}

/** 'NONE' if the status is missing or unknown: the receipt has yet to be uploaded. */
export function receiptStatusOf({ receiptStatus }: WaybillFields): ReceiptStatus {
  return Object.values(RECEIPT_STATUS).find((status) => status === receiptStatus) ?? 'NONE'
}

// ---- route and pickup time

/** The start and the destination: cities for long hauls, zones of the market for all others. Either may be ''. */
export function waybillEnds(waybill: WaybillFields): [from: string, to: string] {
  const { originCity, originZone, destCity, destZone, destDetail } = waybill
  return isLongHaul(waybill)
    ? [originCity || '', destCity || destZone || destDetail || '']
    : [originZone || '', destZone || '场内转运']
}

/** Like `waybillEnds`, but a long haul without a start begins in the market's own city. */
export function waybillRoute(waybill: WaybillFields): [from: string, to: string] {
  const [from, to] = waybillEnds(waybill)
  return [from || (isLongHaul(waybill) ? DEFAULT_ORIGIN_CITY : ''), to]
}

/** 保定 → 北京 */
export function waybillRouteText(waybill: MaybeWaybill): string {
  return waybill ? waybillRoute(waybill).join(' → ') : ''
}

/**
 * Removes the place from the beginning of an address, for texts that show the place already. After "北京", "北京市丰台区"
 * becomes "丰台区".
 */
export function detailWithoutPlace(place: string | null | undefined, detail: string | null | undefined): string {
  const [start, text] = [place?.trim() ?? '', detail?.trim() ?? '']
  if (!start || !text.startsWith(start)) return text
  return text
    .slice(start.length)
    .replace(/^市(?!场|区|中心)/, '')
    .trim()
}

export function pickupTimeText(waybill: MaybeWaybill): string {
  return waybill?.pickupTime || DEFAULT_PICKUP_TEXT
}

/** 2026-12-31 15:30 装货, or 立即取货 if there is no pickup time. */
export function loadingTimeText(waybill: WaybillFields): string {
  const text = pickupTimeText(waybill)
  return text.startsWith(DEFAULT_PICKUP_TEXT) ? text : `${text} 装货`
}

// ---- cargo

/** 2.50 reads 2.5吨 */
export function formatWeight(weight: Numeric, unit = '吨'): string {
  const number = trimNumberText(weight)
  return number && `${number}${unit}`
}

/** 12吨; '' for 0, and for values that are not numbers. */
export function weightText({ weightTon }: WaybillFields): string {
  const tons = toNumberOrNull(weightTon)
  return tons ? formatWeight(tons) : ''
}

/** 30箱; '' for 0. */
export function packagesText({ packageCount, packageUnit }: WaybillFields, unit = '箱'): string {
  return Number(packageCount) ? `${packageCount}${packageUnit || unit}` : ''
}

/** 西瓜 12吨 30箱 */
export function cargoText(waybill: WaybillFields, unit?: string): string {
  return cargoParts(waybill, unit).join(' ')
}

/** 西瓜 · 12吨 · 30箱 */
export function cargoSummary(waybill: MaybeWaybill): string {
  return waybill ? cargoParts(waybill).join(' · ') : ''
}

function cargoParts(waybill: WaybillFields, unit?: string) {
  return [waybill.cargoName, weightText(waybill), packagesText(waybill, unit)].filter(Boolean)
}

// ---- driver, date and status

/** 贾延峰 9.6米冷藏车 冀F 5D603 */
export function driverText({ driverName, driverVehicle, driverPlate }: WaybillFields): string {
  return [driverName, driverVehicle, formatPlateNumber(driverPlate)].filter(Boolean).join(' ')
}

/** For list rows: month, day, hour and minute, such as "12-31 04:30". */
export function createdText({ createdAt }: WaybillFields): string {
  return createdAt?.slice(5, 16) ?? ''
}

export function waybillStatusText({ status }: WaybillFields): string {
  return WAYBILL_STATUS_TEXT[status ?? ''] ?? status ?? ''
}

/** The status. For completed waybills, also how they are settled. */
export function waybillStatusLine(waybill: WaybillFields): string {
  const method = SETTLE_METHOD_SHORT_TEXT[waybill.paymentMethod ?? '']
  const text = waybillStatusText(waybill)
  return waybill.status === 'COMPLETED' && method ? `${text} (${method})` : text
}

// ---- money

/**
 * A note for drivers about the payment of the freight. '' until the goods are delivered. `format` formats the amounts.
 */
export function driverFreightNote(waybill: WaybillFields, format = formatYuan): string {
  const { status, paymentMethod, freightId, freight } = waybill
  const method = paymentMethod || ''
  if (status === 'DELIVERED') return `已送达 · ${DELIVERED_NOTES[method] ?? ''}待商户确认后完结`
  if (status !== 'COMPLETED') return ''
  const isOpen = !method && !freightId
  return `运费 ${format(freight || 0)} ${isOpen ? '待商户选择支付方式' : (COMPLETED_NOTES[method] ?? '已结算')}`
}

const DELIVERED_NOTES: TextByCode = {
  OFFLINE: '本单线下现结，已当面结清，',
  MONTHLY: '本单计入企业月结账单，',
}

const COMPLETED_NOTES: TextByCode = {
  OFFLINE: '线下现结，已结清',
  MONTHLY: '已计入企业月结账单，月末统一核销',
}

/** The error of the amount that the driver has typed. '' if there is none. */
export function collectedAmountError(typed: string): string {
  const amount = toNumberOrNull(typed.trim())
  if (amount === null) return '请输入正确的实收金额'
  return amount < 0 ? '实收金额不能为负数' : ''
}

/**
 * How the amount that the driver has received differs from the freight. '' if it doesn't. `format` formats the amounts.
 */
export function collectedDifference(freight: Numeric, typed: string, format = formatYuan): string {
  const amount = toNumberOrNull(typed.trim())
  if (amount === null) return ''
  const missing = sumMoney([freight, -amount])
  if (missing === 0) return ''
  return missing > 0 ? `比应付少收 ${format(missing)}（抹零/折让）` : `比应付多收 ${format(-missing)}`
}
