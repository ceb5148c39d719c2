import { confirmQuoteOrder, type Order } from '@/api/orders'
import { createChangeCheck } from '@/core/action/change-check'
import type { LoadedRecord } from '@/core/data/use-record'
import type { Errand } from '@/core/request/errand'
import { dealFacts } from './order-texts'

/**
 * Options of `useAction` for a buyer who accepts the price of an order. `changeCheck` stops it if the other side has
 * changed the terms meanwhile.
 */
export function confirmPriceAction(order: LoadedRecord<Order, unknown>) {
  const { id } = order.value!
  return {
    record: order.value,
    ask: { title: '确认成交', content: '确认后订单正式成交，系统将自动生成并签署合同。' },
    changeCheck: createChangeCheck(order, dealFacts),
    send: (errand: Errand) => confirmQuoteOrder(id, errand),
    success: '已确认成交',
  }
}
