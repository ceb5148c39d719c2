import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { get, post, type Refusal, type WriteOptions } from '@/core/request/request'
import type { ReceiptStatus, SettleMethod, WaybillStatus } from '@/domain/logistics-const'
import type { WaybillFields } from '@/domain/waybill'
import { getPage } from './lists'
import type { LogisticsRole } from './logistics'
import { withNumbers } from './numbers'
import { refuse } from './refuse'

/** A transport, from the shipper's demand to the paper receipt. */
export interface Waybill extends WaybillFields {
  id: Id
  /** The number of the waybill itself, not that of the order whose goods it carries. */
  orderNo?: string | null
  completedAt?: string | null
  loadMode?: string | null
  distanceKm?: Numeric
  cargoCategory?: string | null
  vehicleRequirement?: string | null
  temperatureReq?: string | null
  remark?: string | null
  cancelReason?: string | null
  originContact?: string | null
  originPhone?: string | null
  destContact?: string | null
  destPhone?: string | null
  merchantName?: string | null
  merchantStall?: string | null
  driverPhone?: string | null
  receiptRemark?: string | null
  /** When the receipt was registered. */
  receiptAt?: string | null
  /** The URLs of the pictures. `submitWaybillReceipt` needs them exactly as they came. */
  receiptPhotos?: readonly string[] | null

  // only in the detail
  /** The user's role in this waybill, as the back end has found out. */
  viewRole?: string | null
  pickupPhotos?: readonly string[] | null
  proofPhotos?: readonly string[] | null
  /** The events so far, oldest first. */
  timeline?: readonly WaybillEvent[] | null
}

export interface WaybillEvent {
  text: string
  desc?: string | null
  time?: string | null
}

// ---- lists and details

export interface WaybillQuery extends Paging {
  role: LogisticsRole
  tabKey?: string
  statuses?: readonly WaybillStatus[]
  keyword?: string
  /** YYYY-MM. For waybills that are settled monthly. */
  month?: string
  transportType?: string
}

/** Filters for administrators. `days` is a value from `STAT_DATE_PRESETS`. */
export interface WaybillFilters {
  days?: number
  keyword?: string
  vehicleRequirement?: string
  temperatureReq?: string
}

/** `pendingCount`: the number of the shipper's waybills that no driver has taken yet. */
export function fetchWaybillPage(query: WaybillQuery): Promise<Page<Waybill> & { pendingCount?: number | null }> {
  return withNumbers(getPage('app/logistics/order/page', query), { pendingCount: true })
}

/** The number of waybills under each tab. Shows no error, because the list beside the tabs does. */
export function fetchWaybillCounts(
  query: WaybillFilters & { role: LogisticsRole },
): Promise<Readonly<Record<string, Numeric>> | null> {
  return get('app/logistics/order/count', query, { showError: false })
}

/** The loads that a driver can take. */
export function fetchFreightHallPage(
  query: Paging & { driverType?: string; keyword?: string; sort?: string },
): Promise<Page<Waybill>> {
  return getPage('app/logistics/hall/page', query)
}

/** With the role "auto", the back end finds out the user's role in the waybill. */
export function fetchWaybill(id: Id, role: LogisticsRole | 'auto'): Promise<Waybill | null> {
  return get('app/logistics/order/detail', { id, role })
}

// ---- the steps, from the demand to the receipt

export interface TransportDemand {
  transportType: string
  originCity: string
  destCity: string
  loadMode: string
  needReceipt: boolean
  originZone: string
  originDetail: string
  originContact: string
  originPhone: string
  destZone: string
  destDetail: string
  destContact: string
  destPhone: string
  cargoName: string
  cargoCategory: string
  weightTon: number
  packageCount: number
  packageUnit: string
  vehicleRequirement: string
  temperatureReq: string
  pickupTime: string
  /** 0: to be agreed. */
  freight: number
  remark: string
  /** 1: transports the goods of the order `sourceId`. */
  sourceType?: 1
  sourceId?: string
  requestId: string
}

export function publishTransportDemand(demand: TransportDemand, errand: Errand): Promise<unknown> {
  return sendStep('publish', demand, { errand })
}

/** The code with which `acceptWaybill` rejects if the driver has another waybill to finish first. */
const UNFINISHED_WAYBILL_CODE = 4601

export function isUnfinishedWaybillError(error: unknown): boolean {
  return Number((error as Partial<Refusal> | null)?.code) === UNFINISHED_WAYBILL_CODE
}

/** The driver takes a load. Resolves to the id for `fetchVehicleOptions`. Shows no error: the caller has to. */
export async function acceptWaybill(id: Id): Promise<Id | undefined> {
  const answer = await sendStep<{ orderId?: Id | null; data?: { orderId?: Id | null } | null }>(
    'accept',
    { id },
    { showError: false, errand: null },
  )
  return answer?.orderId ?? answer?.data?.orderId ?? undefined
}

/** `completed`: the waybill was completed by this step. */
export function pickUpWaybill(
  pickup: {
    id: Id
    paymentMethod: string
    /** The amount that was paid on the spot. */
    actualAmount?: number
    pickupPhotos: readonly string[]
  },
  errand: Errand,
): Promise<{ completed?: boolean | null } | null> {
  return sendStep('pickup', pickup, { errand })
}

export function deliverWaybill(id: Id, proofPhotos: readonly string[], errand: Errand): Promise<unknown> {
  return sendStep('deliver', { id, proofPhotos }, { errand })
}

/** The shipper confirms the delivery, which completes the waybill. */
export function confirmWaybill(id: Id, errand: Errand): Promise<unknown> {
  return sendStep('confirm', { id }, { errand })
}

export function setWaybillPayment(
  payment: {
    id: Id
    paymentMethod: SettleMethod
    /** The amount that was paid on the spot. */
    actualAmount?: number
  },
  errand: Errand,
): Promise<{ completed?: boolean | null } | null> {
  return sendStep('payment', payment, { errand })
}

export function cancelWaybill(id: Id, reason: string, errand: Errand): Promise<unknown> {
  return sendStep('cancel', { id, reason }, { errand })
}

export function changeWaybillFreight(id: Id, freight: number, errand: Errand): Promise<unknown> {
  return sendStep('freight', { id, freight }, { errand })
}

/** Fields that are left out stay as they are. */
export function submitWaybillReceipt(
  receipt: {
    id: Id
    receiptStatus: ReceiptStatus
    receiptRemark?: string
    /** Ids of new pictures, and the URLs of earlier ones that are kept. */
    receiptPhotos?: readonly Id[]
  },
  errand: Errand,
): Promise<unknown> {
  return sendStep('receipt', receipt, { errand })
}

/** Sends a step of a waybill. A successful answer can still be a refusal: then `ok` is false, and `msg` says why. */
async function sendStep<T>(name: string, body: object, options: WriteOptions): Promise<T | null> {
  const answer = await post<T & { ok?: boolean | null; msg?: string | null }>(
    `app/logistics/order/${name}`,
    body,
    options,
  )
  return answer?.ok === false ? refuse(answer.msg || '操作失败', options) : answer
}
