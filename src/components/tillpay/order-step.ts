import { watchEffect } from 'vue'
import type { Id } from '@/core/id'
import { whileOnTop } from '@/core/stay'
import { returnOrRedirect } from '@/utils/router'

/** For a page on which a broker takes one step of an order: once it is taken, on whatever phone, the order's own page tells. */
export function leaveOnceTaken(id: Id, isTaken: () => unknown): void {
  const isHere = whileOnTop()
  watchEffect(() => {
    if (isTaken() && isHere()) void returnOrRedirect(`/pages-tillpay/broker/order/detail?id=${id}`)
  })
}
