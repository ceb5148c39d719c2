/*
 * Turns a warehouse check into a status tag and rows of label and value. Codes are compared as
 * strings, so 20 and '20' give the same tag.
 */
import type { WarehouseCheck } from '@/api/finance-support'
import type { Numeric } from '@/core/format/numbers'
import { formatMoney, type StatusTag } from '@/domain/finance-const'

export function isApproved({ status }: Pick<WarehouseCheck, 'status'>): boolean {
  return String(status) === '20'
}

export function checkStatus(code: Numeric): StatusTag {
  if (isApproved({ status: code })) return { text: '已通过', tone: 'go' }
  // Any code other than 20 and 30 reads as still waiting, an unknown one included.
  return String(code) === '30' ? { text: '已驳回', tone: 'bad' } : { text: '待核验', tone: 'wait' }
}

export function checkRows(check: WarehouseCheck) {
  const { cargoName, quantity, unitName, warehouseName, requestedAmount, suggestedAmount } = check
  return [
    ['货物', `${cargoName || '—'} · ${quantity || 0} ${unitName ?? ''}`],
    ['仓库', warehouseName || '—'],
    ['申请金额', formatMoney(requestedAmount || suggestedAmount)],
  ] as const
}
