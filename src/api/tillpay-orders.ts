import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Errand } from '@/core/request/errand'
import { get, post } from '@/core/request/request'
import { getPage } from './lists'
import { withNumbers } from './numbers'
import { TILLPAY_NUMBERS } from './tillpay'

// The purchases that brokers make from farmers, and what farmers can do with them. The functions for brokers are in
// `tillpay-broker-orders.ts`, texts and rules in `domain/tillpay-order.ts`. Amounts are in fen.

/** A broker's purchase from a farmer. `goodsSummary` and `firstUnitPrice` are only in lists. */
export interface TillpayOrder {
  id: Id
  partnerOrderNo?: string | null
  /** 1: draft, 2: rejected, 3: to be confirmed, 4: confirmed, 5: closed, 6: completed. */
  orderStatus?: number | null
  orderStatusLabel?: string | null
  /** 0: unpaid, 1: in progress, 2: failed, 3: paid. */
  payStatus?: number | null
  payStatusLabel?: string | null
  /** 0: in progress, 1: issued, 2: failed, 5: final. */
  invoiceStatus?: number | null
  invoiceStatusLabel?: string | null
  invoiceNo?: string | null
  /** How the quantity was recorded. 1: by a smart scale. All other values: by hand. */
  recordMethod?: number | null
  recordMethodLabel?: string | null
  merchantName?: string | null
  purchaseTime?: string | null
  transactionLocation?: string | null
  remark?: string | null
  totalAmount?: number | null
  firstUnitPrice?: number | null
  /** Such as "菠菜 326.5kg，芹菜 20kg". */
  goodsSummary?: string | null
  items?: TillpayOrderItem[] | null
  attachments?: TillpayOrderAttachment[] | null
  rejectReason?: string | null
  payFailReason?: string | null

  // only for the broker
  farmerUserId?: Id | null
  farmerName?: string | null
  farmerPhoneMasked?: string | null

  // only for the farmer
  brokerName?: string | null
  brokerPhone?: string | null
  invoiceId?: Id | null
}

export interface TillpayOrderItem {
  id?: Id | null
  productCode?: string | null
  productName?: string | null
  /** A code of `TILLPAY_UNIT_LABELS`, or the name of another unit. */
  unit?: string | null
  quantity?: number | null
  unitPrice?: number | null
  amount?: number | null
}

export interface TillpayOrderAttachment {
  id: Id
  fileName?: string | null
  /** Only for the broker. */
  fileUrl?: string | null
  fileSize?: number | null
  /** Only for the farmer: a full URL, or a path of the back end that only works with the user's token. */
  downloadUrl?: string | null
}

export function fetchFarmerOrderPage({
  page,
  ...query
}: Paging & { keyword?: string; orderStatus?: string }): Promise<Page<TillpayOrder>> {
  return withNumbers(getPage('app/tillpay/order/page', { pageNum: page, ...query }), TILLPAY_NUMBERS)
}

export function fetchFarmerOrder(id: Id): Promise<TillpayOrder | null> {
  return withNumbers(get(`app/tillpay/order/${id}`), TILLPAY_NUMBERS)
}

export function confirmFarmerOrder(id: Id, errand: Errand): Promise<unknown> {
  return post(`app/tillpay/order/${id}/confirm`, {}, { loading: '正在确认订单', errand })
}

export function rejectFarmerOrder(id: Id, rejectReason: string, errand: Errand): Promise<unknown> {
  return post(`app/tillpay/order/${id}/reject`, { rejectReason }, { loading: '正在驳回订单', errand })
}

/** The path of the PDF, for `openAuthorizedPdf`. */
export function farmerInvoicePdf(invoiceId: Id): string {
  return `/app/tillpay/invoice/${invoiceId}/download`
}
