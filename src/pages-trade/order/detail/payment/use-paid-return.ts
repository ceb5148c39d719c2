import { toastOk } from '@/core/ui/feedback'
import { hasLayers } from '@/platform/back-key'
import { usePageQuery } from '@/platform/pages'
import { getStored, removeStored } from '@/platform/storage'
import { redirectPage } from '@/utils/router'
import { useChargeCheck } from './use-charge-check'

const MOST_QUESTIONS = 12

/**
 * For the page of an order: payments end outside the app, and whoever comes back is told once that his has worked. It
 * may have been for another order, whose page then opens, unless a sheet or a question speaks of this one.
 */
export function usePaidReturn(takePaid: () => void): void {
  const { id } = usePageQuery()
  const charge = () => getStored('appPendingPayCharge') || undefined

  useChargeCheck(
    () => charge()?.chargeNo,
    () => {
      const orderId = charge()?.orderId
      removeStored('appPendingPayCharge')
      toastOk('支付成功')
      if (String(orderId) === id) takePaid()
      else if (orderId && !hasLayers()) void redirectPage('/pages-trade/order/detail', { id: orderId, view: 'buy' })
    },
    MOST_QUESTIONS,
  )
}
