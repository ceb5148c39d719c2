import type { cancelOrder, Order } from '@/api/orders'
import { givingUpAsSeen } from '@/core/action/cancel-if-unchanged'
import type { LoadedRecord } from '@/core/data/use-record'
import { PAY_STATUS_TEXT } from '@/domain/trade-const'
import { dealFacts, isGivenUp, stateText } from './order-texts'

/**
 * Returns the `send` of a `reason-sheet` that cancels or rejects an order. It stops if the other side has agreed, paid
 * or named another price meanwhile.
 */
export function givingUp(order: LoadedRecord<Order, unknown>, refuse: typeof cancelOrder, renew: () => void) {
  const factsOf = (newest: Order) => ({
    付款状态: PAY_STATUS_TEXT[newest.payStatus ?? ''] ?? '',
    ...dealFacts(newest),
  })
  return givingUpAsSeen(order, { stateOf: stateText, factsOf, isGivenUp, refuse, renew })
}
