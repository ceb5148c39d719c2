import { formatYuanGrouped } from '@/core/format/numbers'
import { SETTLE_METHOD_TEXT } from '@/domain/logistics-const'
import type { WaybillFields } from '@/domain/waybill'

/** What happens to the freight when the shipper confirms the delivery. For the waybill's detail page. */
export function confirmHint({ paymentMethod, freight }: WaybillFields): string {
  const amount = formatYuanGrouped(freight || 0)
  switch (paymentMethod || '') {
    case '':
      return '本单尚未选择支付方式，确认送达后仍可在运单里选择结算方式'
    case 'OFFLINE':
      return `线下现结运费 ${amount} 已当面结清，确认后订单完结`
    case 'MONTHLY':
      return `本单运费 ${amount} 计入企业月结账单，确认后订单完结`
    default:
      return `线上预付运费 ${amount} 将划拨给司机，无需再次支付`
  }
}

/**
 * The question before the shipper confirms a delivery in the list of waybills. It reminds them to check the proof of
 * delivery, which the list does not show.
 */
export function receivedQuestion({ paymentMethod, freight }: WaybillFields): string {
  const amount = formatYuanGrouped(freight || 0)
  switch (paymentMethod) {
    case 'OFFLINE':
      return `核验卸货凭证无误后确认送达。本单已线下现结 ${amount}（取货时已当面结清），确认后运单完结。`
    case 'MONTHLY':
      return `核验卸货凭证无误后确认送达。本单运费 ${amount} 已计入企业月结账单，确认后运单完结。`
    default:
      return '核验卸货凭证无误后确认送达，运单即完结。'
  }
}

/**
 * The freight and how it is paid. These texts are compared to warn the user if either has changed: see
 * `createChangeCheck`.
 */
export function freightFacts({ freight, paymentMethod }: WaybillFields) {
  return { 运费: formatYuanGrouped(freight || 0), 付款方式: SETTLE_METHOD_TEXT[paymentMethod ?? ''] ?? '' }
}

/** The message after a pickup, or after a payment method was chosen. Both can complete the waybill. */
export function stepText(answer: { completed?: boolean | null } | null, otherwise = '已确认取货，运输中'): string {
  return answer?.completed ? '运单已完结（线下现结已结清 / 已计入月结账单）' : otherwise
}
