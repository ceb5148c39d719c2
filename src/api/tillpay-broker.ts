import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Errand } from '@/core/request/errand'
import { get, post } from '@/core/request/request'
import { getPage } from './lists'
import { withNumbers } from './numbers'
import { type FlowQuery, type TillpayHomeSummary, type TillpayStatus, TILLPAY_NUMBERS } from './tillpay'

// Brokers in the farmer payment service: their accounts, companies and products. Amounts are in fen.

export interface BrokerAccount {
  availableBalance?: number | null
  frozenBalance?: number | null
}

export interface BrokerHomeSummary extends TillpayHomeSummary, BrokerAccount {
  merchantName?: string | null
  roleStatus?: string | null
  pendingSubmitCount?: number | null
  pendingConfirmCount?: number | null
  pendingSettleCount?: number | null
}

export function fetchBrokerHome(): Promise<BrokerHomeSummary | null> {
  return withNumbers(get('app/tillpay/broker/home'), TILLPAY_NUMBERS)
}

export function fetchBrokerAccount(): Promise<BrokerAccount | null> {
  return withNumbers(get('app/tillpay/broker/account'), TILLPAY_NUMBERS)
}

export interface BrokerFundFlow {
  flowNo: Id
  flowTime?: string | null
  /** One of `BROKER_FLOW_TYPES`. */
  flowType?: number | null
  flowTypeLabel?: string | null
  /** 1: incoming money. */
  direction?: number | null
  amount?: number | null
  /** The balance after the payment. */
  balance?: number | null
}

export function fetchBrokerFlowPage({
  page,
  ...query
}: Paging & FlowQuery & { flowType?: number }): Promise<Page<BrokerFundFlow>> {
  return withNumbers(getPage('app/tillpay/broker/flow/page', { pageNum: page, ...query }), TILLPAY_NUMBERS)
}

// ---- the company that the broker buys for

/** The broker agrees to buy for the company that has invited them. */
export function signBroker(errand: Errand): Promise<TillpayStatus | null> {
  return withNumbers(post('app/tillpay/broker/sign', {}, { loading: '正在签约', errand }), TILLPAY_NUMBERS)
}

/** The broker declines the company's invitation. */
export function refuseBrokerSign(errand: Errand): Promise<TillpayStatus | null> {
  return withNumbers(post('app/tillpay/broker/refuse-sign', {}, { loading: '正在提交拒签', errand }), TILLPAY_NUMBERS)
}

/** The broker stops working for the company. */
export function terminateBroker(errand: Errand): Promise<unknown> {
  return post('app/tillpay/broker/terminate', {}, { loading: '正在提交解约', errand })
}

// ---- what a broker may buy

export interface BrokerProduct {
  id: Id
  productCode: string
  productName?: string | null
  /** A code of `TILLPAY_UNIT_LABELS`, or the name of another unit. */
  unit?: string | null
  /** The tax category, such as "水果". */
  spmc?: string | null
  /** The short name of the tax category. */
  spbmjc?: string | null
  /** 9 % may come as 0.09, 9 or "9%". */
  taxRate?: number | string | null
}

export function fetchBrokerProducts({ page, ...query }: Paging & { keyword?: string }): Promise<Page<BrokerProduct>> {
  return getPage('app/tillpay/broker/product/page', { pageNum: page, ...query })
}
