import { toastOk } from '@/core/ui/feedback'
import { hasOverlays } from '@/platform/back-key'
import { usePageQuery } from '@/platform/pages'
import { getStored, removeStored } from '@/platform/storage'
import { redirectPage } from '@/utils/router'
import { useChargeCheck } from './use-charge-check'

const MAX_CHECKS = 12

/**
 * For the page of an order: when the user comes back from another app, shows once that the payment has succeeded. If it
 * was for another order, opens the page of that order. This waits while a sheet or dialog is open here: the message
 * would seem to be about the order on screen.
 */
export function usePaidReturn(onPaid: () => void): void {
  const { id } = usePageQuery()
  const charge = () => getStored('appPendingPayCharge') || undefined

  useChargeCheck(
    () => charge()?.chargeNo,
    () => {
      const orderId = charge()?.orderId
      const isThisOrder = String(orderId) === id
      if (!isThisOrder && hasOverlays()) return // checked again after 2 seconds
      removeStored('appPendingPayCharge')
      toastOk('支付成功')
      if (isThisOrder) onPaid()
      else if (orderId) void redirectPage('/pages-trade/order/detail', { id: orderId, view: 'buy' })
    },
    MAX_CHECKS,
  )
}
