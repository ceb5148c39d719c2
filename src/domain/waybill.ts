import { type Figure, formatYuan, toNumberOrNull, trimNumberText } from '@/core/format/numbers'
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
} from '@/domain/logistics-const'
import { sumMoney } from '@/domain/money'
import { formatPlateNumber } from '@/domain/plate'

/** The part of a waybill that its texts and rules read. */
export interface WaybillFacts {
  status?: string | null
  transportType?: string | null
  /** What the user may do, where the back end says true or false. */
  can?: Partial<Record<WaybillStep, unknown>> | null
  createdAt?: string | null
  freight?: Figure
  paymentMethod?: string | null
  /** The freight is settled. */
  freightId?: string | number | null
  /** What the driver was paid on the spot. */
  actualAmount?: Figure
  needReceipt?: boolean | Figure
  receiptStatus?: string | null
  pickupTime?: string | null
  cargoName?: string | null
  weightTon?: Figure
  packageCount?: Figure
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

type MaybeWaybill = WaybillFacts | null | undefined

// ---- what can be done

const isAt =
  (...statuses: WaybillStatus[]) =>
  ({ status }: WaybillFacts) =>
    statuses.some((one) => one === status)

export const isWaybillOpen = isAt('PENDING_ACCEPT', 'ACCEPTED', 'PICKED_UP', 'DELIVERED')
export const isWaybillOver = isAt('COMPLETED', 'CANCELLED')
const isTaken = isAt('ACCEPTED', 'PICKED_UP', 'DELIVERED', 'COMPLETED')

/** By its state alone: whether it is the user's to do is another matter. */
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
} satisfies Record<string, (waybill: WaybillFacts) => boolean>

export type WaybillStep = keyof typeof RULES

/** The back end's word counts, where it has said one. */
export function waybillCan(waybill: MaybeWaybill, step: WaybillStep): boolean {
  if (!waybill) return false
  const told = waybill.can?.[step]
  return typeof told === 'boolean' ? told : RULES[step](waybill)
}

/** Why it can't be taken any more; '' while it can. */
export function waybillObstacle(waybill: WaybillFacts, step: WaybillStep): string {
  if (waybillCan(waybill, step)) return ''
  if (waybill.status === 'CANCELLED') return '商户已取消这一单'
  if (step === 'choosePayment' && waybill.paymentMethod) return chosenMethodText(waybill)
  if (step === 'editFreight' && waybill.freightId) return '运费已结算，不能修改'
  return `运单现在是「${waybillStatusText(waybill)}」，这一步不能再做`
}

/** Told to whoever was about to choose one. */
export function chosenMethodText({ paymentMethod }: WaybillFacts): string {
  return paymentMethod ? `付款方式已定为${SETTLE_METHOD_TEXT[paymentMethod] ?? paymentMethod}` : ''
}

/** Out of the market, to another city. */
export function isLongHaul({ transportType }: Pick<WaybillFacts, 'transportType'>): boolean {
  return transportType === TRANSPORT_LONG_HAUL
}

export function waybillNeedsReceipt(waybill: WaybillFacts): boolean {
  return isLongHaul(waybill) && Boolean(Number(waybill.needReceipt))
}

/** A paper of which nothing is known has yet to be registered. */
export function receiptStatusOf({ receiptStatus }: WaybillFacts): ReceiptStatus {
  return Object.values(RECEIPT_STATUS).find((status) => status === receiptStatus) ?? 'NONE'
}

// ---- where it goes

/** Both ends of its way: cities on long hauls, or the address where no city is known; else zones of the market. */
export function waybillEnds(waybill: WaybillFacts): [from: string, to: string] {
  const { originCity, originZone, destCity, destZone, destDetail } = waybill
  return isLongHaul(waybill)
    ? [originCity || '', destCity || destZone || destDetail || '']
    : [originZone || '', destZone || '场内转运']
}

/** The same for reading: a long haul without a city begins at the market's own. */
export function waybillRoute(waybill: WaybillFacts): [from: string, to: string] {
  const [from, to] = waybillEnds(waybill)
  return [from || (isLongHaul(waybill) ? DEFAULT_ORIGIN_CITY : ''), to]
}

/** 保定 → 北京 */
export function waybillRouteText(waybill: MaybeWaybill): string {
  return waybill ? waybillRoute(waybill).join(' → ') : ''
}

/** An address without the place that already stands before it: "北京" goes with its 市. */
export function detailBehind(place: string | null | undefined, detail: string | null | undefined): string {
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

/** The same for a driver who has yet to decide. */
export function loadingTimeText(waybill: WaybillFacts): string {
  const text = pickupTimeText(waybill)
  return text.startsWith(DEFAULT_PICKUP_TEXT) ? text : `${text} 装货`
}

// ---- what it carries

/** 2.50 reads 2.5吨 */
export function formatWeight(weight: Figure, unit = '吨'): string {
  const number = trimNumberText(weight)
  return number && `${number}${unit}`
}

/** 12吨; '' for 0, and for what is no number. */
export function weightText({ weightTon }: WaybillFacts): string {
  const tons = toNumberOrNull(weightTon)
  return tons ? formatWeight(tons) : ''
}

/** 30箱; '' for 0. */
export function packagesText({ packageCount, packageUnit }: WaybillFacts, unit = '箱'): string {
  return Number(packageCount) ? `${packageCount}${packageUnit || unit}` : ''
}

/** 西瓜 12吨 30箱 */
export function cargoText(waybill: WaybillFacts, unit?: string): string {
  return cargoParts(waybill, unit).join(' ')
}

/** 西瓜 · 12吨 · 30箱 */
export function cargoSummary(waybill: MaybeWaybill): string {
  return waybill ? cargoParts(waybill).join(' · ') : ''
}

function cargoParts(waybill: WaybillFacts, unit?: string) {
  return [waybill.cargoName, weightText(waybill), packagesText(waybill, unit)].filter(Boolean)
}

// ---- who carries it, and how far he is

/** 贾延峰 9.6米冷藏车 冀F 5D603 */
export function driverText({ driverName, driverVehicle, driverPlate }: WaybillFacts): string {
  return [driverName, driverVehicle, formatPlateNumber(driverPlate)].filter(Boolean).join(' ')
}

/** Of a row: month, day, hour and minute. */
export function createdText({ createdAt }: WaybillFacts): string {
  return createdAt?.slice(5, 16) ?? ''
}

export function waybillStatusText({ status }: WaybillFacts): string {
  return WAYBILL_STATUS_TEXT[status ?? ''] ?? status ?? ''
}

/** Tells of a completed one how it is settled, too. */
export function waybillStatusLine(waybill: WaybillFacts): string {
  const method = SETTLE_METHOD_SHORT_TEXT[waybill.paymentMethod ?? '']
  const text = waybillStatusText(waybill)
  return waybill.status === 'COMPLETED' && method ? `${text} (${method})` : text
}

// ---- money

/** What a driver reads of his freight once the goods are there; '' before that. `format` writes amounts. */
export function driverFreightNote(waybill: WaybillFacts, format = formatYuan): string {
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

/** What is wrong with an amount that the driver says he was paid; '' when nothing is. */
export function collectedFault(typed: string): string {
  const amount = toNumberOrNull(typed.trim())
  if (amount === null) return '请输入正确的实收金额'
  return amount < 0 ? '实收金额不能为负数' : ''
}

/** How it differs from the freight, as `format` writes amounts. */
export function collectedDifference(freight: Figure, typed: string, format = formatYuan): string {
  const amount = toNumberOrNull(typed.trim())
  if (amount === null) return ''
  const missing = sumMoney([freight, -amount])
  if (missing === 0) return ''
  return missing > 0 ? `比应付少收 ${format(missing)}（抹零/折让）` : `比应付多收 ${format(-missing)}`
}
