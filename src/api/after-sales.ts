import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { get, post } from '@/core/request/request'

export interface NewAfterSale {
  orderId: Id
  /** "1": refund, "2": other goods, "3": dispute. */
  type: string
  /** The amount to refund, for a refund; otherwise null. */
  amount: number | null
  reason: string
  requestId: string
}

/** An after-sales request, with what has become of it. */
export interface AfterSale {
  afterSaleNo?: string | null
  orderNo?: string | null
  typeText?: string | null
  /** "40" and "70": settled, "50": rejected. */
  status?: Id | null
  statusText?: string | null
  amount?: Numeric
  refundNo?: string | null
  /** The order for the other goods. */
  newOrderNo?: string | null
  rejectReason?: string | null
  arbitrationResult?: string | null
  applyTime?: string | null
  reason?: string | null
  /** The addresses of the pictures, joined by commas. */
  evidence?: string | null
  logs?: AfterSaleLog[] | null
}

export interface AfterSaleLog {
  logId?: Id | null
  actionName?: string | null
  operatorNickName?: string | null
  operatorName?: string | null
  createTime?: string | null
  remark?: string | null
}

export function submitAfterSale(request: NewAfterSale, errand: Errand): Promise<unknown> {
  return post('app/trade/order/after-sale', request, { errand })
}

export function fetchAfterSale(id: Id): Promise<AfterSale | null> {
  return get('app/trade/after-sale/detail', { id })
}
