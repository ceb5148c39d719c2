/*
 * Supplies the receipt statuses as options, and builds the page's figures and tabs.
 */
import { RECEIPT_STATUS, RECEIPT_STATUS_TEXT, type ReceiptStatus } from '@/domain/logistics-const'
import { receiptStatusOf, type WaybillFields } from '@/domain/waybill'

export const RECEIPT_OPTIONS = Object.values(RECEIPT_STATUS).map((value) => ({
  value,
  label: RECEIPT_STATUS_TEXT[value],
}))

/**
 * Counts with `receiptStatusOf` instead of reading a field. Other statuses appear only in the
 * total, so the first two figures need not add up to it.
 */
export function receiptFigures(waybills: readonly WaybillFields[]) {
  const countOf = (status: ReceiptStatus) => waybills.filter((one) => receiptStatusOf(one) === status).length
  return [
    { text: '待上传（单）', count: countOf('NONE') },
    { text: '已寄回（单）', count: countOf('MAILED') },
    { text: '需回单（单）', count: waybills.length },
  ]
}

/**
 * `receiptTabs(3)` starts with 全部 3, whose value '' means any status.
 */
export function receiptTabs(count: number | string) {
  return [{ value: '', label: `全部 ${count}` }, ...RECEIPT_OPTIONS]
}
