import { confirmQuoteOrder, type Order } from '@/api/orders'
import type { Errand } from '@/core/request/errand'
import type { LoadedRecord } from '@/core/data/use-record'
import { secondLookAt } from '@/core/action/change-check'
import { dealFacts } from './order-texts'

/**
 * Options of `useAction` for a buyer who accepts the price of an order. `look` stops it if the other side has changed
 * the terms meanwhile.
 */
export function agreeingTo(order: LoadedRecord<Order, unknown>) {
  const { id } = order.value!
  return {
    of: order.value,
    ask: { title: '确认成交', content: '确认后订单正式成交，系统将自动生成并签署合同。' },
    look: secondLookAt(order, dealFacts),
    send: (errand: Errand) => confirmQuoteOrder(id, errand),
    success: '已确认成交',
  }
}
