import type { NewAfterSale } from '@/api/after-sales'
import type { Order } from '@/api/orders'
import { isRequired, type ValidationRules } from '@/core/form/validators'
import type { Id } from '@/core/format/id'
import { formatAmount } from '@/core/format/numbers'
import { roundMoney } from '@/domain/money'

export type AfterSaleForm = ReturnType<typeof formFrom>

const REFUND = '1'
const DISPUTE = '3'

const TYPES = [
  { value: REFUND, label: '退款', description: '有问题要退货退款' },
  { value: '2', label: '换货', description: '换一批同样的货' },
  { value: DISPUTE, label: '争议', description: '请平台介入协调' },
]

/** What the user can ask for. Sellers can only open a dispute. */
export function typesFor({ myRole }: Order) {
  return TYPES.filter(({ value }) => myRole !== 'sell' || value === DISPUTE)
}

/** The initial values. The refund starts with all that has been paid. */
export function formFrom(order: Order) {
  return { type: typesFor(order)[0]!.value, amount: formatAmount(order.paidAmount || 0), reason: '' }
}

/** The id of the order's case, if the user can't open a new one. */
export function openCaseId({ canAfterSale, afterSale }: Order): Id | null | undefined {
  return canAfterSale ? null : afterSale?.afterSaleId
}

export function isRefund({ type }: AfterSaleForm): boolean {
  return type === REFUND
}

export function isCovered(amount: string, { paidAmount }: Order): boolean {
  return roundMoney(amount) <= Number(paidAmount)
}

/** `order` is a function, because the order may be refreshed while the form is open, with another paid amount. */
export function rulesFor(order: () => Order): ValidationRules<AfterSaleForm> {
  return {
    reason: [{ test: isRequired, msg: '请填写原因说明' }],
    amount: [
      { when: isRefund, test: (amount) => roundMoney(amount) > 0, msg: '请填写退款金额' },
      { when: isRefund, test: (amount) => isCovered(amount, order()), msg: '退款金额不能超过已付金额' },
    ],
  }
}

export function afterSaleBody(form: AfterSaleForm): Pick<NewAfterSale, 'type' | 'amount' | 'reason'> {
  return { type: form.type, amount: isRefund(form) ? roundMoney(form.amount) : null, reason: form.reason.trim() }
}
