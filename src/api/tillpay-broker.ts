import type { Id } from '@/core/id'
import type { Page, Paging } from '@/core/paged-list'
import { get, post } from '@/core/request'
import { getPage } from './lists'
import type { FlowQuery, TillpayHomeSummary, TillpayStatus } from './tillpay'

// What a broker of the farmer payment service is and has. Amounts are in fen.

export interface BrokerAccount {
  availableBalance?: number
  frozenBalance?: number
}

export interface BrokerHomeSummary extends TillpayHomeSummary, BrokerAccount {
  merchantName?: string
  roleStatus?: string
  pendingSubmitCount?: number
  pendingConfirmCount?: number
  pendingSettleCount?: number
}

export function fetchBrokerHome(): Promise<BrokerHomeSummary | null> {
  return get('app/tillpay/broker/home')
}

export function fetchBrokerAccount(): Promise<BrokerAccount | null> {
  return get('app/tillpay/broker/account')
}

export interface BrokerFundFlow {
  flowNo: Id
  flowTime?: string
  /** Of `BROKER_FLOW_TYPES`. */
  flowType?: number
  flowTypeLabel?: string
  /** 1: money in. */
  direction?: number
  amount?: number
  /** Afterwards. */
  balance?: number
}

export function fetchBrokerFlowPage({
  page,
  ...query
}: Paging & FlowQuery & { flowType?: number }): Promise<Page<BrokerFundFlow>> {
  return getPage('app/tillpay/broker/flow/page', { pageNum: page, ...query })
}

// ---- the company that the broker buys for

export function signBroker(): Promise<TillpayStatus | null> {
  return post('app/tillpay/broker/sign', {}, { loading: '正在签约' })
}

export function refuseBrokerSign(): Promise<TillpayStatus | null> {
  return post('app/tillpay/broker/refuse-sign', {}, { loading: '正在提交拒签' })
}

export function terminateBroker(): Promise<unknown> {
  return post('app/tillpay/broker/terminate', {}, { loading: '正在提交解约' })
}

// ---- what a broker may buy

export interface BrokerProduct {
  id: Id
  productCode: string
  productName?: string
  /** Of `TILLPAY_UNIT_LABELS`, or a word. */
  unit?: string
  /** The tax category. */
  spmc?: string
  /** Its short name. */
  spbmjc?: string
  /** 0.09, 9 or "9%". */
  taxRate?: number | string
}

export function fetchBrokerProducts({ page, ...query }: Paging & { keyword?: string }): Promise<Page<BrokerProduct>> {
  return getPage('app/tillpay/broker/product/page', { pageNum: page, ...query })
}
