import type { Id } from '@/core/id'
import type { Page, Paging } from '@/core/paged-list'
import { get, post } from '@/core/request'
import { getPage } from './lists'

// What brokers buy from farmers, and the farmer's side of it. Amounts are in fen; `domain/tillpay-order.ts` reads them.

/** Some fields come to one side only, and `goodsSummary` and `firstUnitPrice` in lists only. */
export interface TillpayOrder {
  id: Id
  partnerOrderNo?: string
  /** 1 draft, 2 rejected, 3 to be confirmed, 4 confirmed, 5 closed, 6 completed. */
  orderStatus?: number
  orderStatusLabel?: string
  /** 0 not yet, 1 under way, 2 failed, 3 paid. */
  payStatus?: number
  payStatusLabel?: string
  /** 0 under way, 1 issued, 2 failed, 5 final without one. */
  invoiceStatus?: number
  invoiceStatusLabel?: string
  invoiceNo?: string
  /** To the farmer. */
  invoiceId?: Id
  /** 1: by a smart scale. */
  recordMethod?: number
  recordMethodLabel?: string
  /** To the broker, as the next two. */
  farmerUserId?: Id
  farmerName?: string
  farmerPhoneMasked?: string
  /** To the farmer, as the next one. */
  brokerName?: string
  brokerPhone?: string
  merchantName?: string
  purchaseTime?: string
  transactionLocation?: string
  remark?: string
  totalAmount?: number
  firstUnitPrice?: number
  /** "菠菜 326.5kg，芹菜 20kg" */
  goodsSummary?: string
  items?: TillpayOrderItem[]
  attachments?: TillpayOrderAttachment[]
  rejectReason?: string
  payFailReason?: string
}

export interface TillpayOrderItem {
  id?: Id
  productCode?: string
  productName?: string
  /** Of `TILLPAY_UNIT_LABELS`, or a word. */
  unit?: string
  quantity?: number
  unitPrice?: number
  amount?: number
}

export interface TillpayOrderAttachment {
  id: Id
  fileName?: string
  /** To the broker. */
  fileUrl?: string
  fileSize?: number
  /** To the farmer: a full address, or a path of the back end, for the signed-in user only. */
  downloadUrl?: string
}

export function fetchFarmerOrderPage({
  page,
  ...query
}: Paging & { keyword?: string; orderStatus?: string }): Promise<Page<TillpayOrder>> {
  return getPage('app/tillpay/order/page', { pageNum: page, ...query })
}

export function fetchFarmerOrder(id: Id): Promise<TillpayOrder | null> {
  return get(`app/tillpay/order/${id}`)
}

export function confirmFarmerOrder(id: Id): Promise<unknown> {
  return post(`app/tillpay/order/${id}/confirm`, {}, { loading: '正在确认订单' })
}

export function rejectFarmerOrder(id: Id, rejectReason: string): Promise<unknown> {
  return post(`app/tillpay/order/${id}/reject`, { rejectReason }, { loading: '正在驳回订单' })
}

/** For `openAuthorizedPdf`. */
export function farmerInvoicePdf(invoiceId: Id): string {
  return `/app/tillpay/invoice/${invoiceId}/download`
}
