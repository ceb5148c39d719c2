import { onScopeDispose } from 'vue'
import { isChargePaid } from '@/api/payments'
import { usePageInterval } from '@/core/page/use-page-interval'
import { createRequestTicket } from '@/core/request/request-ticket'
import { onPageHide, onPageShow } from '@/platform/pages'

const EVERY_MS = 2000

/**
 * Checks every 2 seconds whether a charge is paid, while the page is shown and `chargeNo` returns a number. An answer
 * that arrives while the page is hidden is ignored: the check is repeated when the user comes back. `maxChecks` limits
 * the number of checks, which starts again each time the page is shown.
 */
export function useChargeCheck(
  chargeNo: () => string | null | undefined,
  onPaid: () => void,
  maxChecks = Infinity,
): void {
  const checks = createRequestTicket()
  let isChecking = false
  let checkCount = 0

  async function check() {
    const checkedNo = chargeNo()
    if (!checkedNo || isChecking || checkCount >= maxChecks) return
    isChecking = true
    checkCount++
    const ticket = checks.begin()
    const isPaid = await isChargePaid(checkedNo)
    if (!checks.isCurrent(ticket)) return
    isChecking = false
    if (isPaid && chargeNo() === checkedNo) onPaid()
  }

  function stop() {
    checks.invalidate()
    isChecking = false
  }

  onPageShow(() => {
    stop()
    checkCount = 0
    void check()
  })
  usePageInterval(check, EVERY_MS)
  onPageHide(stop)
  onScopeDispose(stop)
}
