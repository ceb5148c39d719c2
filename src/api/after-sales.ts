import type { Figure } from '@/core/format'
import type { Id } from '@/core/id'
import { get, post } from '@/core/request'

export interface NewAfterSale {
  orderId: Id
  /** "1": money back, "2": other goods, "3": a dispute. */
  type: string
  /** The money that is asked back, else null. */
  amount: number | null
  reason: string
  requestId: string
}

/** What has become of it. */
export interface AfterSale {
  afterSaleNo?: string
  orderNo?: string
  typeText?: string
  /** "40" and "70": settled, "50": turned down. */
  status?: Id
  statusText?: string
  amount?: Figure
  refundNo?: string
  /** The order of the other goods. */
  newOrderNo?: string
  rejectReason?: string
  arbitrationResult?: string
  applyTime?: string
  reason?: string
  /** Addresses joined by commas. */
  evidence?: string
  logs?: AfterSaleLog[] | null
}

export interface AfterSaleLog {
  logId?: Id
  actionName?: string
  operatorNickName?: string
  operatorName?: string
  createTime?: string
  remark?: string
}

export function submitAfterSale(request: NewAfterSale): Promise<unknown> {
  return post('app/trade/order/after-sale', request)
}

export function fetchAfterSale(id: Id): Promise<AfterSale | null> {
  return get('app/trade/after-sale/detail', { id })
}
