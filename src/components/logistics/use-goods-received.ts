import { confirmWaybill, fetchWaybill, type Waybill } from '@/api/waybills'
import { createChangeCheck } from '@/core/action/change-check'
import { useAction } from '@/core/action/use-action'
import { useRecord } from '@/core/data/use-record'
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
  let chosen: Waybill
  const newest = useRecord(() => fetchWaybill(chosen.id, 'merchant'))

  return (waybill: Waybill) => {
    chosen = waybill
    const checkFreight = createChangeCheck(newest, freightFacts, { shown: waybill })
    return act({
      record: waybill,
      ask: ask(waybill),
      // The question names the freight, which a colleague may have changed meanwhile.
      async changeCheck(errand) {
        const isSame = await checkFreight(errand)
        if (!isSame) void refresh()
        return isSame
      },
      send: (errand) => confirmWaybill(waybill.id, errand),
      success,
    })
  }
}
