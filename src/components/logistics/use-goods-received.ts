import { confirmWaybill, fetchWaybill, type Waybill } from '@/api/waybills'
import { useAction } from '@/core/action/use-action'
import { useRowCheck } from '@/core/action/use-row-check'
import { confirmHint, freightFacts, receivedQuestion } from './freight-texts'

const LABELS = {
  list: {
    ask: (waybill: Waybill) => ({
      title: '确认送达',
      content: receivedQuestion(waybill),
      confirmText: '确认送达',
    }),
    success: '已确认送达，运单完结',
  },
  detail: {
    ask: (waybill: Waybill) => ({ title: '确认送达并完结订单？', content: confirmHint(waybill) }),
    success: '已确认送达，运单已完结',
  },
}

/**
 * Returns a function that lets the shipper confirm the delivery, which completes the waybill. Use it like this:
 * `const confirm = useGoodsReceived(list.refresh, 'list')`, then `confirm(waybill)`.
 */
export function useGoodsReceived(refresh: () => unknown, page: keyof typeof LABELS) {
  const act = useAction(refresh)
  const { ask, success } = LABELS[page]
  /** Checks the freight, which the question names: a colleague may have changed it meanwhile. */
  const checkFreight = useRowCheck<Waybill>(({ id }) => fetchWaybill(id, 'merchant'), freightFacts, refresh)

  return (waybill: Waybill) =>
    act({
      record: waybill,
      ask: ask(waybill),
      changeCheck: checkFreight(waybill),
      send: (errand) => confirmWaybill(waybill.id, errand),
      success,
    })
}
