import type { cancelOrder, Order } from '@/api/orders'
import { orRenew } from '@/core/action'
import type { Errand } from '@/core/errand'
import type { LoadedRecord } from '@/core/record'
import { assureSeen, secondLookAt } from '@/core/second-look'
import { dealFacts, isGivenUp, stateText } from './order-texts'

/**
 * What a `reason-sheet` sends for somebody who gives an order up. Made as it opens: while he writes why, the other side
 * may agree, pay or name a better price. That it was given up already, perhaps by his own lost attempt, the answer tells.
 */
export function givingUp(order: LoadedRecord<Order, unknown>, refuse: typeof cancelOrder, renew: () => void) {
  const { id } = order.last!
  const before = stateText(order.last!)
  const look = secondLookAt(order, (newest) => ({
    状态: isGivenUp(newest) ? before : stateText(newest),
    ...dealFacts(newest),
  }))

  return async (reason: string, errand: Errand) => {
    await assureSeen(look)
    return orRenew(refuse(id, reason, errand), renew)
  }
}
