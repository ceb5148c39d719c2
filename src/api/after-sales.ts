import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { get, post } from '@/core/request/request'

export interface NewAfterSale {
  orderId: Id
  /** "1": refund, "2": exchange, "3": dispute. */
  type: string
  /** The amount to refund, in yuan. null unless `type` is "1". */
  amount: number | null
  reason: string
  requestId: string
}

/** An after-sales request and its progress. */
export interface AfterSale {
  afterSaleNo?: string | null
  orderNo?: string | null
  typeText?: string | null
  /** "40" and "70": settled, "50": rejected. All other values: in progress. */
  status?: Id | null
  statusText?: string | null
  amount?: Numeric
  refundNo?: string | null
  /** For an exchange: the number of the new order. */
  newOrderNo?: string | null
  rejectReason?: string | null
  arbitrationResult?: string | null
  applyTime?: string | null
  reason?: string | null
  /** The URLs of pictures and other files, joined by commas. */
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
