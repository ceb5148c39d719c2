import { type Numeric, trimNumberText } from '@/core/format/numbers'
import { fenToYuanText } from './tillpay'

// The states and actions of orders in the farmer payment service. Codes may come as text, so they are compared as
// numbers.

export const ORDER_STATUS = { DRAFT: 1, REJECTED: 2, SUBMITTED: 3, CONFIRMED: 4, CLOSED: 5, COMPLETED: 6 } as const
export const PAY_STATUS = { OPEN: 0, UNDER_WAY: 1, FAILED: 2, PAID: 3 } as const
export const INVOICE_STATUS = { UNDER_WAY: 0, ISSUED: 1, FAILED: 2, FINAL: 5 } as const

interface State {
  orderStatus?: Numeric
  orderStatusLabel?: string | null
  payStatus?: Numeric
  payStatusLabel?: string | null
  invoiceStatus?: Numeric
}

/** The page that shows an order. Texts and colours for the same status differ between the pages. */
export type OrderPage = 'farmer' | 'broker-home' | 'broker-list' | 'broker-detail'

// ---- status

const BROKER_LIST_TEXTS: Readonly<Record<number, string>> = { 1: '草稿', 2: '已驳回' }

export function tillpayOrderStatusText(order: State, page: OrderPage): string {
  const { orderStatusLabel, payStatusLabel } = order
  const [status, pay] = [Number(order.orderStatus), Number(order.payStatus)]
  if (page !== 'farmer' && status === ORDER_STATUS.SUBMITTED) return '待农户确认'
  if (page === 'broker-home') {
    if (pay === PAY_STATUS.UNDER_WAY) return '支付中'
    return (pay >= PAY_STATUS.FAILED && payStatusLabel) || orderStatusLabel || ''
  }
  if (page === 'broker-list' && BROKER_LIST_TEXTS[status]) return BROKER_LIST_TEXTS[status]
  if (status === ORDER_STATUS.CONFIRMED && pay === PAY_STATUS.PAID) return '已支付'
  if (pay === PAY_STATUS.FAILED) return '支付失败'
  if (pay === PAY_STATUS.UNDER_WAY) return '支付中'
  return status === ORDER_STATUS.CONFIRMED ? '待结算' : orderStatusLabel || ''
}

/** The CSS class of a status tag. */
type Tone = 'note' | 'wait' | 'bad' | 'go' | ''

export function tillpayOrderStatusTone(order: State, page: OrderPage): Tone {
  const [status, pay] = [Number(order.orderStatus), Number(order.payStatus)]
  if (page === 'broker-list' && status === ORDER_STATUS.DRAFT) return 'note'
  if (pay === PAY_STATUS.FAILED) return 'bad'
  if (page === 'broker-home' && pay === PAY_STATUS.PAID) return 'go'
  if (page === 'broker-home' && pay === PAY_STATUS.UNDER_WAY) return 'wait'
  if (status === ORDER_STATUS.REJECTED || status === ORDER_STATUS.CLOSED) return 'bad'
  if (status === ORDER_STATUS.SUBMITTED || pay === PAY_STATUS.UNDER_WAY) return 'wait'
  if (status === ORDER_STATUS.CONFIRMED) return pay === PAY_STATUS.OPEN || page === 'broker-home' ? 'wait' : 'go'
  return status === ORDER_STATUS.DRAFT && page !== 'farmer' ? 'wait' : 'go'
}

const INVOICE_TONES: Readonly<Record<number, Tone>> = { 0: 'wait', 1: 'go', 2: 'bad' }

export function invoiceTone({ invoiceStatus }: State): Tone {
  return invoiceStatus == null ? '' : (INVOICE_TONES[Number(invoiceStatus)] ?? '')
}

/** Removes "支付失败：" from the reason, because the page says so already: "支付失败：户名不符" reads 户名不符 */
export function payFailReasonText(reason: string | null | undefined): string {
  return (reason ?? '').trim().replace(/^支付失败[：:]\s*/, '')
}

// ---- the broker's actions

interface Draft extends State {
  farmerName?: string | null
  totalAmount?: Numeric
}

/** What the broker must have seen before sending or deleting a draft. For `createChangeCheck`. */
export function draftFacts(order: Draft) {
  return {
    状态: tillpayOrderStatusText(order, 'broker-list'),
    农户: order.farmerName ?? '',
    总价: fenToYuanText(order.totalAmount),
  }
}

export type BrokerOrderActionKey = 'edit' | 'submit' | 'recreate' | 'pay' | 'refresh' | 'receipt' | 'void'

interface BrokerOrderAction {
  key: BrokerOrderActionKey
  label: string
  primary?: boolean
}

/** Whether the broker can still edit the order: it is a draft, or the farmer has rejected it. */
export function isEditable({ orderStatus }: State): boolean {
  return [ORDER_STATUS.DRAFT, ORDER_STATUS.REJECTED].some((open) => open === Number(orderStatus))
}

/** Whether the broker can pay the order. They can try again after the bank has refused. */
export function isPayable({ orderStatus, payStatus }: State): boolean {
  const isOpen = [PAY_STATUS.OPEN, PAY_STATUS.FAILED].some((open) => open === Number(payStatus))
  return Number(orderStatus) === ORDER_STATUS.CONFIRMED && isOpen
}

export function brokerOrderActions(order: State): BrokerOrderAction[] {
  const [status, pay] = [Number(order.orderStatus), Number(order.payStatus)]
  const isDraft = status === ORDER_STATUS.DRAFT
  const isRejected = status === ORDER_STATUS.REJECTED
  const isPaid = pay === PAY_STATUS.PAID
  const hasFailed = pay === PAY_STATUS.FAILED
  const isInvoiced = [INVOICE_STATUS.ISSUED, INVOICE_STATUS.FINAL].some((end) => end === Number(order.invoiceStatus))
  const isAtBank = pay === PAY_STATUS.UNDER_WAY || hasFailed || (isPaid && !isInvoiced)
  const isToVoid = pay === PAY_STATUS.OPEN && !isDraft && !isRejected && status !== ORDER_STATUS.CLOSED

  const actions: [boolean, BrokerOrderAction][] = [
    [isDraft, { key: 'edit', label: '编辑订单' }],
    [isDraft, { key: 'submit', label: '提交订单', primary: true }],
    [isRejected, { key: 'recreate', label: '编辑订单', primary: true }],
    [isPayable(order), { key: 'pay', label: hasFailed ? '重新支付' : '确认支付', primary: true }],
    [isAtBank, { key: 'refresh', label: '刷新支付/开票状态' }],
    [isPaid, { key: 'receipt', label: '查看电子回单' }],
    [isToVoid, { key: 'void', label: '作废订单' }],
  ]
  return actions.filter(([isOffered]) => isOffered).map(([, action]) => action)
}

// ---- goods

export const TILLPAY_UNIT_LABELS: Readonly<Record<string, string>> = { kg: '公斤', g: '克', jin: '斤' }

export function tillpayUnitLabel(unit: string | null | undefined): string {
  return TILLPAY_UNIT_LABELS[unit ?? ''] ?? unit ?? ''
}

/** 12.34567 kg reads 12.346 公斤 */
export function tillpayQuantityText(quantity: Numeric, unit: string | null | undefined): string {
  return `${trimNumberText(quantity, 3)} ${tillpayUnitLabel(unit)}`.trim()
}

/** The first product in the `goodsSummary` of a list row: "菠菜 326.5kg，芹菜 20kg" gives 菠菜 and 326.5 公斤. */
export function firstGoods(summary: string | null | undefined): { name: string; quantityText: string } {
  const [first = ''] = (summary ?? '').split(/[，,]/)
  const [name = '', ...others] = first.trim().split(/\s+/)
  const [, quantity, unit = ''] = /(\d+(?:\.\d+)?)\s*(kg|g|jin|公斤|克|斤)/i.exec(first) ?? []
  const quantityText = quantity ? tillpayQuantityText(quantity, unit.toLowerCase()) : others.join(' ') || name || '—'
  return { name, quantityText }
}
