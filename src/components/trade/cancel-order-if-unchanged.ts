import type { cancelOrder, Order } from '@/api/orders'
import { cancelIfUnchanged } from '@/core/action/cancel-if-unchanged'
import type { LoadedRecord } from '@/core/data/use-record'
import { PAY_STATUS_TEXT } from '@/domain/trade-const'
import { dealFacts, isGivenUp, stateText } from './order-texts'

/**
 * Returns the `send` of a `reason-sheet` that cancels or rejects an order. It stops if the other side has agreed, paid
 * or named another price meanwhile.
 */
export function cancelOrderIfUnchanged(
  order: LoadedRecord<Order, unknown>,
  refuse: typeof cancelOrder,
  refresh: () => void,
) {
  const factsOf = (newest: Order) => ({
    付款状态: PAY_STATUS_TEXT[newest.payStatus ?? ''] ?? '',
    ...dealFacts(newest),
  })
  return cancelIfUnchanged(order, { stateOf: stateText, factsOf, isGivenUp, refuse, refresh })
}
