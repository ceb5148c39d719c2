import type { Order } from '@/api/orders'
import { payTimingText } from '@/components/trade/order-texts'
import { formatYuan } from '@/core/format/numbers'

const ON_ARRIVAL = 3

const isUnpaid = ({ unpaidAmount }: Order) => Number(unpaidAmount) > 0

/** Says that the buyer has to pay before the seller can ship; '' if not, for instance if the buyer pays on arrival. */
export function missingPaymentText(order: Order): string {
  const { payStatus, isCredit, payTiming, unpaidAmount } = order
  if (!isUnpaid(order) || payStatus === 2 || isCredit === 1 || payTiming === ON_ARRIVAL) return ''
  return (
    `本单付款方式为「${payTimingText(payTiming)}」，需收齐货款后才能发货；当前还差 ${formatYuan(unpaidAmount)}。\n` +
    '可让买方先在「我的订单」里付款，或改约付款方式。'
  )
}

/** What happens once the buyer confirms the delivery. */
export function receiptText(order: Order): string {
  const { isCredit, creditDays, creditDueDate, payTiming } = order
  if (!isUnpaid(order)) return '签收后订单完成。'
  if (isCredit === 1) {
    if (Number(creditDays) > 0) return `签收后订单完成。本单为赊账，账期自签收日起算 ${creditDays} 天。`
    if (creditDueDate) return `签收后订单完成。本单为赊账，约定到期日 ${creditDueDate}。`
    return '签收后订单完成。本单为赊账，到期日以双方约定为准。'
  }
  return payTiming === ON_ARRIVAL ? '签收后订单完成；请及时结清货款。' : '签收后订单完成。'
}
