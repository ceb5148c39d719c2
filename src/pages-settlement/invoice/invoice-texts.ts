/*
 * Turns the codes and fields of an invoice application into the texts shown to the user. One
 * status table feeds both the tags and the tabs of the list, so their wording can't drift apart.
 */
import type { InvoiceApplication } from '@/api/settlement'
import type { Numeric } from '@/core/format/numbers'
import { formatMoney, type StatusTag, type StatusTable } from '@/domain/finance-const'
import { formatWhDateTime } from '@/domain/warehouse'

const WAITING: StatusTag = { text: '待开票', tone: 'wait' }

const InvoiceStatus: StatusTable = {
  10: WAITING,
  20: { text: '开票中', tone: 'note' },
  30: { text: '已开票', tone: 'go' },
  40: { text: '失败', tone: 'bad' },
}

export function invoiceStatus(code: Numeric): StatusTag {
  // A null status looks up the key 'null', finds nothing and counts as waiting.
  return InvoiceStatus[String(code)] ?? WAITING
}

/**
 * Integer-like keys are enumerated in ascending order, so the tabs follow the status codes.
 */
export const INVOICE_LIST_TABS = [
  { value: 'all', label: '全部' },
  ...Object.entries(InvoiceStatus).map(([value, { text }]) => ({ value, label: text })),
]

export const INVOICE_TYPES = [
  { value: 'NORMAL', label: '增值税普通发票' },
  { value: 'SPECIAL', label: '增值税专用发票' },
] as const

export function invoiceRows(invoice: InvoiceApplication) {
  const { chargeNo, buyerName, invoiceType, totalAmount, createTime, issuedTime, providerInvoiceNo } = invoice
  return [
    ['收费单', chargeNo || '—'],
    ['抬头', buyerName || '—'],
    ['类型', INVOICE_TYPES[invoiceType === 'SPECIAL' ? 1 : 0].label],
    ['价税合计', formatMoney(totalAmount)],
    ['申请时间', formatWhDateTime(createTime)],
    ['开票时间', issuedTime && formatWhDateTime(issuedTime)],
    ['发票号码', providerInvoiceNo],
  ] as const
}
