import { watchEffect } from 'vue'
import type { Id } from '@/core/format/id'
import { whileOnTop } from '@/core/page/top-page'
import { returnOrRedirect } from '@/utils/router'

/** For a page with a single step of an order: once that is taken, on any phone, it gives way to the order's own page. */
export function leaveOnceTaken(id: Id, isTaken: () => unknown): void {
  const isHere = whileOnTop()
  watchEffect(() => {
    if (isTaken() && isHere()) void returnOrRedirect(`/pages-tillpay/broker/order/detail?id=${id}`)
  })
}
