import { watchEffect } from 'vue'
import type { Id } from '@/core/format/id'
import { markTopPage } from '@/core/page/top-page'
import { returnOrRedirect } from '@/utils/router'

/**
 * For a page with a single action on an order. Once the action is done, even on another phone, the page closes and the
 * order's detail page is shown.
 */
export function leaveAfterStep(id: Id, isDone: () => unknown): void {
  const isHere = markTopPage()
  watchEffect(() => {
    if (isDone() && isHere()) void returnOrRedirect(`/pages-tillpay/broker/order/detail?id=${id}`)
  })
}
