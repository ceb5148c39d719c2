import type { BrokerOrderFilter } from '@/api/tillpay-broker-orders'

/**
 * The views of the order list. `draft`: drafts and rejected orders. `confirm`: orders that the farmer has to confirm.
 * `all` and `settle`: both show confirmed orders only. In `settle`, the broker can also pick some to pay or cancel them.
 */
export type ListView = 'all' | 'draft' | 'confirm' | 'settle'

export function viewOf(status: string | undefined): ListView {
  if (status === '1') return 'draft'
  if (status === '3') return 'confirm'
  return status === '4' ? 'settle' : 'all'
}

const DRAFT_TABS = [
  { value: '', label: '全部' },
  { value: '1', label: '草稿' },
  { value: '2', label: '已驳回' },
]

const [OPEN, FAILED, PAID] = ['0', '2', '3']
const PAYMENT_TABS = [
  { value: OPEN, label: '待结算' },
  { value: '1', label: '支付中' },
  { value: FAILED, label: '支付失败' },
  { value: PAID, label: '已支付' },
]

/** Filters for paid orders. */
export const INVOICE_TABS = [
  { value: '', label: '全部' },
  { value: '9', label: '未开票' },
  { value: '1', label: '已开票' },
  { value: '2', label: '开票失败' },
]

export const LIST_VIEWS: Readonly<Record<ListView, { title: string; tabs: { value: string; label: string }[] }>> = {
  all: { title: '订单', tabs: PAYMENT_TABS },
  draft: { title: '待提交订单', tabs: DRAFT_TABS },
  confirm: { title: '待确认订单', tabs: [] },
  settle: { title: '订单', tabs: PAYMENT_TABS },
}

export function firstTab(view: ListView, payStatus: string | undefined): string {
  const { tabs } = LIST_VIEWS[view]
  const wanted = tabs === PAYMENT_TABS && tabs.find(({ value }) => value === payStatus)
  return (wanted || tabs[0])?.value ?? ''
}

export function hasInvoiceTabs(view: ListView, tab: string): boolean {
  return LIST_VIEWS[view].tabs === PAYMENT_TABS && tab === PAID
}

/** Whether the list has checkboxes. They let the broker cancel several orders at once, or pay one. */
export function canPick(view: ListView, tab: string): boolean {
  return view === 'settle' && (tab === OPEN || tab === FAILED)
}

export function filterOf(view: ListView, tab = '', invoiceStatus?: string): BrokerOrderFilter {
  if (view === 'confirm') return { orderStatus: '3' }
  if (view === 'draft') return tab ? { orderStatus: tab } : { orderStatuses: '1,2' }
  return tab === PAID ? { payStatus: PAID, invoiceStatus } : { orderStatus: '4', payStatus: tab }
}
