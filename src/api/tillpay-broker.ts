import type { Id } from '@/core/id'
import type { Page } from '@/core/paged-list'
import { get, post } from '@/core/request'
import type { TillpayHomeSummary, TillpayOrder } from './tillpay'
import { getPage } from './lists'

// The brokers' side of the farmer payment service. Amounts are in fen.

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

/** What a broker may buy. */
export interface BrokerProduct {
  id: Id
}

export function fetchBrokerHome(): Promise<BrokerHomeSummary | null> {
  return get('app/tillpay/broker/home')
}

export function fetchBrokerAccount(): Promise<BrokerAccount | null> {
  return get('app/tillpay/broker/account')
}

export function fetchBrokerProducts(query: {
  pageNum: number
  pageSize: number
  keyword?: string
}): Promise<Page<BrokerProduct>> {
  return getPage('app/tillpay/broker/product/page', query)
}

export function fetchBrokerOrder(id: Id): Promise<TillpayOrder> {
  return get(`app/tillpay/broker/order/${id}`)
}

/** The farmer is asked to confirm it. */
export function submitBrokerOrder(id: Id): Promise<unknown> {
  return post(`app/tillpay/broker/order/${id}/submit`, {}, { loading: '正在提交订单' })
}

export function cancelBrokerOrder(id: Id, reason: string): Promise<unknown> {
  return post(`app/tillpay/broker/order/${id}/cancel`, { reason }, { loading: '正在作废订单' })
}
