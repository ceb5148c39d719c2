import { onScopeDispose } from 'vue'
import { isChargePaid } from '@/api/payments'
import { createRequestTicket } from '@/core/request/request-ticket'
import { usePageInterval } from '@/core/page/use-page-interval'
import { onPageHide, onPageShow } from '@/platform/pages'

const EVERY_MS = 2000

/**
 * Checks every 2 seconds whether a charge is paid, while the page is shown and `chargeNo` returns a number. An answer
 * that arrives while the page is hidden is ignored: the check is repeated when the user comes back. `most` limits the
 * number of checks, which starts again each time the page is shown.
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
  usePageInterval(check, EVERY_MS)
  onPageHide(stop)
  onScopeDispose(stop)
}
