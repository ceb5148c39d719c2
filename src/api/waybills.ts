import type { Errand } from '@/core/request/errand'
import type { Figure } from '@/core/format/numbers'
import type { Id } from '@/core/format/id'
import type { Page, Paging } from '@/core/data/use-paged-list'
import { get, post, type Refusal, type WriteOptions } from '@/core/request/request'
import type { ReceiptStatus, SettleMethod, WaybillStatus } from '@/domain/logistics-const'
import type { WaybillFacts } from '@/domain/waybill'
import { getPage } from './lists'
import type { LogisticsRole } from './logistics'
import { withNumbers } from './numbers'
import { refuse } from './refuse'

/** A transport, from the shipper's demand to the paper receipt. Rows of lists lack what only its own page shows. */
export interface Waybill extends WaybillFacts {
  id: Id
  orderNo?: string | null
  completedAt?: string | null
  loadMode?: string | null
  distanceKm?: Figure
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
  /** Addresses of pictures, which are sent back as they came. */
  receiptPhotos?: readonly string[] | null

  // on its own page only
  /** In which role the back end shows it. */
  viewRole?: string | null
  pickupPhotos?: readonly string[] | null
  proofPhotos?: readonly string[] | null
  /** What has happened, the latest last. */
  timeline?: readonly WaybillEvent[] | null
}

export interface WaybillEvent {
  text: string
  desc?: string | null
  time?: string | null
}

// ---- lists

export interface WaybillQuery extends Paging {
  role: LogisticsRole
  tabKey?: string
  statuses?: readonly WaybillStatus[]
  keyword?: string
  /** YYYY-MM, for the waybills settled by the month. */
  month?: string
  transportType?: string
}

/** An administrator's. */
export interface WaybillFilters {
  days?: number
  keyword?: string
  vehicleRequirement?: string
  temperatureReq?: string
}

/** `pendingCount` is told to shippers. */
export function fetchWaybillPage(query: WaybillQuery): Promise<Page<Waybill> & { pendingCount?: number | null }> {
  return withNumbers(getPage('app/logistics/order/page', query), { pendingCount: true })
}

/** How many waybills stand under each tab. The rows beside them tell of a failure. */
export function fetchWaybillCounts(
  query: WaybillFilters & { role: LogisticsRole },
): Promise<Readonly<Record<string, Figure>> | null> {
  return get('app/logistics/order/count', query, { showError: false })
}

/** What waits for a driver. */
export function fetchFreightHallPage(
  query: Paging & { driverType?: string; keyword?: string; sort?: string },
): Promise<Page<Waybill>> {
  return getPage('app/logistics/hall/page', query)
}

/** "auto" leaves it to the back end in which role the user sees it. */
export function fetchWaybill(id: Id, role: LogisticsRole | 'auto'): Promise<Waybill | null> {
  return get('app/logistics/order/detail', { id, role })
}

// ---- from the demand to the receipt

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
  /** 0 is to be agreed. */
  freight: number
  remark: string
  /** 1: it carries the goods of the order `sourceId`. */
  sourceType?: 1
  sourceId?: string
  requestId: string
}

export function publishTransportDemand(demand: TransportDemand, errand: Errand): Promise<unknown> {
  return step('publish', demand, { errand })
}

/** What `acceptWaybill` rejects with while the driver still has a waybill to finish. */
const UNFINISHED_WAYBILL_CODE = 4601

export function isUnfinishedWaybillError(error: unknown): boolean {
  return Number((error as Partial<Refusal> | null)?.code) === UNFINISHED_WAYBILL_CODE
}

/** The driver takes the freight. Answers the number by which he chooses a vehicle. A failure is the caller's to tell. */
export async function acceptWaybill(id: Id): Promise<Id | undefined> {
  const answer = await step<{ orderId?: Id | null; data?: { orderId?: Id | null } | null }>(
    'accept',
    { id },
    { showError: false, errand: null },
  )
  return answer?.orderId ?? answer?.data?.orderId ?? undefined
}

/** `completed`: this ended the waybill. */
export function pickUpWaybill(
  pickup: {
    id: Id
    paymentMethod: string
    /** What was paid on the spot. */
    actualAmount?: number
    pickupPhotos: readonly string[]
  },
  errand: Errand,
): Promise<{ completed?: boolean | null } | null> {
  return step('pickup', pickup, { errand })
}

export function deliverWaybill(id: Id, proofPhotos: readonly string[], errand: Errand): Promise<unknown> {
  return step('deliver', { id, proofPhotos }, { errand })
}

/** The shipper has received the goods, which ends the waybill. */
export function confirmWaybill(id: Id, errand: Errand): Promise<unknown> {
  return step('confirm', { id }, { errand })
}

export function setWaybillPayment(
  payment: {
    id: Id
    paymentMethod: SettleMethod
    /** What was paid on the spot. */
    actualAmount?: number
  },
  errand: Errand,
): Promise<{ completed?: boolean | null } | null> {
  return step('payment', payment, { errand })
}

export function cancelWaybill(id: Id, reason: string, errand: Errand): Promise<unknown> {
  return step('cancel', { id, reason }, { errand })
}

export function changeWaybillFreight(id: Id, freight: number, errand: Errand): Promise<unknown> {
  return step('freight', { id, freight }, { errand })
}

/** What is not named stays as it is. */
export function submitWaybillReceipt(
  receipt: {
    id: Id
    receiptStatus: ReceiptStatus
    receiptRemark?: string
    receiptPhotos?: readonly Id[]
  },
  errand: Errand,
): Promise<unknown> {
  return step('receipt', receipt, { errand })
}

/** The back end may say no within an answer: `ok` is false then, and `msg` says why. */
async function step<T>(name: string, body: object, options: WriteOptions): Promise<T | null> {
  const answer = await post<T & { ok?: boolean | null; msg?: string | null }>(
    `app/logistics/order/${name}`,
    body,
    options,
  )
  return answer?.ok === false ? refuse(answer.msg || '操作失败', options) : answer
}
