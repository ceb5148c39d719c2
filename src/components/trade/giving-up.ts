import type { cancelOrder, Order } from '@/api/orders'
import { givingUpAsSeen } from '@/core/giving-up'
import type { LoadedRecord } from '@/core/record'
import { dealFacts, isGivenUp, stateText } from './order-texts'

/** The other side may agree, pay or name a better price meanwhile. */
export function givingUp(order: LoadedRecord<Order, unknown>, refuse: typeof cancelOrder, renew: () => void) {
  return givingUpAsSeen(order, { stateOf: stateText, factsOf: dealFacts, isGivenUp, refuse, renew })
}
