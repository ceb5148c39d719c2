import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Errand } from '@/core/request/errand'
import { get, post, put } from '@/core/request/request'
import { getList, getPage } from './lists'
import { withNumbers } from './numbers'
import { TILLPAY_NUMBERS } from './tillpay'
import type { TillpayOrder } from './tillpay-orders'

// A broker's purchases from farmers.

export interface BrokerOrderFilter {
  keyword?: string
  orderStatus?: string
  /** One or more codes, such as "1,2". */
  orderStatuses?: string
  payStatus?: string
  /** "9": not issued yet. */
  invoiceStatus?: string
}

export function fetchBrokerOrderPage({ page, ...query }: Paging & BrokerOrderFilter): Promise<Page<TillpayOrder>> {
  return withNumbers(getPage('app/tillpay/broker/order/page', { pageNum: page, ...query }), TILLPAY_NUMBERS)
}

export function fetchBrokerOrder(id: Id): Promise<TillpayOrder | null> {
  return withNumbers(get(`app/tillpay/broker/order/${id}`), TILLPAY_NUMBERS)
}

export interface BrokerOrderInput {
  farmerUserId: Id
  productCode: string
  quantity: number
  /** In yuan. The `unitPrice` of a stored order is in fen. */
  unitPrice: number
  /** Such as "2026-12-31 04:30:00". */
  purchaseTime: string
  transactionLocation: string
  attachmentUrls: string[]
  remark?: string
}

export function createBrokerOrder(order: BrokerOrderInput, errand: Errand): Promise<{ id: Id } | null> {
  return post('app/tillpay/broker/order', order, { loading: '正在保存订单', errand })
}

export function updateBrokerOrder(id: Id, order: BrokerOrderInput, errand: Errand): Promise<unknown> {
  return put(`app/tillpay/broker/order/${id}`, order, { loading: '正在保存订单', errand })
}

/** Sends the order to the farmer, who has to confirm it. */
export function submitBrokerOrder(id: Id, errand: Errand): Promise<unknown> {
  return post(`app/tillpay/broker/order/${id}/submit`, {}, { loading: '正在提交订单', errand })
}

/** Cancels an order. A draft or a rejected order is deleted. */
export function cancelBrokerOrder(id: Id, reason: string, errand: Errand): Promise<unknown> {
  return post(`app/tillpay/broker/order/${id}/cancel`, { reason }, { loading: '正在作废订单', errand })
}

// ---- payment and invoice

/** Starts the payment from the broker's account. It may still fail later: see `payStatus`. */
export function payBrokerOrder(id: Id, errand: Errand): Promise<unknown> {
  return post(`app/tillpay/broker/order/${id}/pay`, {}, { loading: '正在发起支付', errand })
}

/** Makes the back end update the status of the payment and the invoice. */
export function refreshBrokerOrderPayment(id: Id): Promise<unknown> {
  return post(`app/tillpay/broker/order/${id}/payment-refresh`, {}, { loading: '正在查询支付结果', readOnly: true })
}

export function fetchBrokerOrderReceipt(id: Id): Promise<{ receiptUrl?: string | null } | null> {
  return get(`app/tillpay/broker/order/${id}/receipt`)
}

/** The path of the PDF, for `openAuthorizedPdf`. */
export function brokerInvoicePdf(id: Id): string {
  return `/app/tillpay/broker/order/${id}/invoice/download`
}

// ---- finding farmers and places

export interface TradableFarmer {
  userId: Id
  realName?: string | null
  phoneMasked?: string | null
  /** 1: the farmer has a bank card. */
  bindCardStatus?: number | null
}

/** Finds farmers by their phone number, or by a part of it. */
export function searchTradableFarmers(phone: string): Promise<TradableFarmer[]> {
  return withNumbers(getList('app/tillpay/broker/farmer/search', { phone }), TILLPAY_NUMBERS)
}

/** `token` is the content of the QR code from `fetchFarmerQr`. */
export function resolveFarmerQr(token: string): Promise<TradableFarmer | null> {
  return withNumbers(get('app/tillpay/broker/farmer/qr-resolve', { token }), TILLPAY_NUMBERS)
}

/** The address of a position from `currentPosition`. */
export function reverseGeocodeLocation(position: {
  latitude: number
  longitude: number
}): Promise<{ address?: string | null } | null> {
  return get('app/tillpay/location/reverse', { ...position, coordinateType: 'gcj02' }, { showError: false })
}
