import { onScopeDispose } from 'vue'
import { isChargePaid } from '@/api/payments'
import { createRequestTicket } from '@/core/request/request-ticket'
import { useWhileShown } from '@/core/page/use-page-interval'
import { onPageHide, onPageShow } from '@/platform/pages'

const EVERY_MS = 2000

/**
 * Asks whether a charge was paid, as long as the page is shown and `chargeNo` names one. An answer that the user would
 * not see is dropped: when he is back, it is asked for again. `most` is how often, until then.
 */
export function useChargeCheck(chargeNo: () => string | null | undefined, takePaid: () => void, most = Infinity): void {
  const checks = createRequestTicket()
  let isAsking = false
  let asked = 0

  async function check() {
    const asksFor = chargeNo()
    if (!asksFor || isAsking || asked >= most) return
    isAsking = true
    asked++
    const ticket = checks.begin()
    const isPaid = await isChargePaid(asksFor)
    if (!checks.isCurrent(ticket)) return
    isAsking = false
    if (isPaid && chargeNo() === asksFor) takePaid()
  }

  function stop() {
    checks.invalidate()
    isAsking = false
  }

  onPageShow(() => {
    stop()
    asked = 0
    void check()
  })
  useWhileShown(check, EVERY_MS)
  onPageHide(stop)
  onScopeDispose(stop)
}
