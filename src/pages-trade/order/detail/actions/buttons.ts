/*
 * Derives the buttons of an order from the flags that the back end has set on it. `buttonsOf`
 * filters the fixed table by these flags, adapts labels and tones to the role and the amount owed,
 * and then appends the after-sale buttons. It decides nothing about permission itself.
 */
import type { Order, OrderActions } from '@/api/orders'
import { caseText } from '@/components/trade/order-texts'
import { formatYuan } from '@/core/format/numbers'
import { lacksPrice } from '@/domain/order-price'

export type SheetAction = 'reject' | 'cancel' | 'purchase' | 'price' | 'confirm' | 'pay' | 'deliver' | 'receive'
export type OrderAction = SheetAction | 'confirmQuote' | 'confirmPeriod' | 'review' | 'afterSale' | 'afterSaleCase'

interface ActionButton {
  action: OrderAction
  label: string
  tone?: 'primary' | 'ghost'
}

/** The buttons from left to right. `when` is the field of an order that says whether the back end allows the action. */
const BUTTONS: readonly (ActionButton & { when: keyof OrderActions })[] = [
  { when: 'canReject', action: 'reject', label: '拒绝' },
  { when: 'canCancel', action: 'cancel', label: '取消' },
  { when: 'canUpdatePrice', action: 'purchase', label: '改信息' },
  { when: 'canAdjustPrice', action: 'price', label: '改价' },
  { when: 'canConfirmQuote', action: 'confirmQuote', label: '确认成交', tone: 'primary' },
  { when: 'canBuyerConfirm', action: 'confirmPeriod', label: '确认本期履约', tone: 'primary' },
  { when: 'canConfirm', action: 'confirm', label: '确认成交', tone: 'primary' },
  { when: 'canPay', action: 'pay', label: '去支付', tone: 'primary' },
  { when: 'canCollect', action: 'pay', label: '收款', tone: 'primary' },
  { when: 'canDeliver', action: 'deliver', label: '发货', tone: 'primary' },
  { when: 'canReceive', action: 'receive', label: '确认签收', tone: 'primary' },
  { when: 'canReview', action: 'review', label: '评价', tone: 'ghost' },
]

export function buttonsOf(order: Order): ActionButton[] {
  const { myRole, canAfterSale, afterSale, unpaidAmount } = order
  const sells = myRole === 'sell'
  // Starts with a space, because it is appended to a label: '去支付' becomes '去支付 ￥4350.00'. Empty if
  // nothing is owed.
  const amount = Number(unpaidAmount) > 0 ? ` ${formatYuan(unpaidAmount)}` : ''
  // Builds new objects, so the shared table stays unchanged. A seller whose order has no price yet
  // gets '改价' as a primary button, since the price is the next step.
  const buttons: ActionButton[] = BUTTONS.filter(({ when }) => order[when]).map(({ action, label, tone }) => ({
    action,
    label: action === 'pay' ? label + amount : label,
    tone: action === 'price' && sells && lacksPrice(order) ? 'primary' : tone,
  }))
  // Added after the table's buttons because the label depends on the role.
  if (canAfterSale) buttons.push({ action: 'afterSale', label: sells ? '争议处理' : '申请售后', tone: 'ghost' })
  // Depends on an existing case and not on `canAfterSale`, so both buttons can appear together.
  if (afterSale?.afterSaleId) buttons.push({ action: 'afterSaleCase', label: caseText(order), tone: 'ghost' })
  return buttons
}
