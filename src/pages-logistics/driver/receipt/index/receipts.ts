/*
 * Turns waybills into the figures and tabs of the receipt page.
 */
import { RECEIPT_STATUS, RECEIPT_STATUS_TEXT, type ReceiptStatus } from '@/domain/logistics-const'
import { receiptStatusOf, type WaybillFacts } from '@/domain/waybill'

export const RECEIPT_STATUSES = Object.values(RECEIPT_STATUS)

/**
 * The last figure is the length of the whole list, so callers must pass only waybills that need a
 * receipt.
 */
export function receiptFigures(waybills: readonly WaybillFacts[]) {
  const countOf = (status: ReceiptStatus) => waybills.filter((one) => receiptStatusOf(one) === status).length
  return [
    { text: '待上传（单）', count: countOf('NONE') },
    { text: '已寄回（单）', count: countOf('MAILED') },
    { text: '需回单（单）', count: waybills.length },
  ]
}

/**
 * '' is the tab without a filter. The cast widens the statuses to strings, so that they share a
 * type with it.
 */
export function receiptTabs(count: number | string) {
  const ofStatus = RECEIPT_STATUSES.map((value) => ({ value: value as string, label: RECEIPT_STATUS_TEXT[value] }))
  return [{ value: '', label: `全部 ${count}` }, ...ofStatus]
}
