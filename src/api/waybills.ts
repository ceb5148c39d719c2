import type { Id } from '@/core/id'
import type { WaybillStatus } from '@/domain/logistics-const'
import type { Page, Paging } from '@/core/paged-list'
import { get, post } from '@/core/request'
import type { WaybillFacts } from '@/domain/waybill'
import type { LogisticsRole } from './logistics'
import { getPage } from './lists'

/** A transport, from the shipper's demand to the paper receipt. */
export interface Waybill extends WaybillFacts {
  id: Id
}

export interface WaybillQuery extends Paging {
  role: LogisticsRole
  tabKey?: string
  statuses?: readonly WaybillStatus[]
  keyword?: string
  /** YYYY-MM, for the waybills settled by the month. */
  month?: string
  transportType?: string
}

export interface WaybillCountQuery {
  role: LogisticsRole
  // an administrator's filters
  days?: number
  keyword?: string
  vehicleRequirement?: string
  temperatureReq?: string
}

/** What `acceptWaybill` rejects with while the driver still has a waybill to finish. */
export const UNFINISHED_WAYBILL_CODE = 4601

/** `pendingCount` is told to shippers. */
export function fetchWaybillPage(query: WaybillQuery): Promise<Page<Waybill> & { pendingCount?: number }> {
  return getPage('app/logistics/order/page', query)
}

/** How many waybills stand under each tab. */
export function fetchWaybillCounts(query: WaybillCountQuery): Promise<Record<string, number> | null> {
  return get('app/logistics/order/count', query)
}

/** What waits for a driver. */
export function fetchFreightHallPage(
  query: Paging & { driverType?: string; keyword?: string; sort?: string },
): Promise<Page<Waybill>> {
  return getPage('app/logistics/hall/page', query)
}

/** The driver takes the freight. A failure is the page's to tell. */
export function acceptWaybill(id: Id): Promise<{ orderId?: Id; data?: { orderId?: Id } } | null> {
  return post('app/logistics/order/accept', { id }, { showError: false })
}

/** The shipper has received the goods, which ends the waybill. */
export function confirmWaybill(id: Id): Promise<unknown> {
  return post('app/logistics/order/confirm', { id })
}

/** `completed`: this ended the waybill. */
export function setWaybillPayment(payment: {
  id: Id
  paymentMethod: 'OFFLINE' | 'MONTHLY'
  /** What was paid on the spot. */
  actualAmount?: number
}): Promise<{ completed?: boolean } | null> {
  return post('app/logistics/order/payment', payment)
}

export function cancelWaybill(id: Id, reason: string): Promise<unknown> {
  return post('app/logistics/order/cancel', { id, reason })
}

export function changeWaybillFreight(id: Id, freight: number): Promise<unknown> {
  return post('app/logistics/order/freight', { id, freight })
}

export function submitWaybillReceipt(receipt: {
  id: Id
  /** A key of `RECEIPT_STATUS_TEXT`. */
  receiptStatus: string
  receiptRemark?: string
  /** Uploaded pictures. */
  receiptPhotos?: Id[]
}): Promise<unknown> {
  return post('app/logistics/order/receipt', receipt)
}
