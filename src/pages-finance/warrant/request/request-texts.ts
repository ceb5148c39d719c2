/*
 * Puts requests to endorse, transfer, split or merge a warrant into words: the options for the
 * type, the status tag, and the rows of label and value.
 */
import type { WarrantFlowRequest } from '@/api/finance'
import type { Numeric } from '@/core/format/numbers'
import { labelOf } from '@/core/format/options'
import type { StatusTag, StatusTable } from '@/domain/finance-const'
import { formatWhDateTime } from '@/domain/warehouse'

export const REQUEST_TYPES = [
  { value: 'ENDORSE', label: '背书' },
  { value: 'TRANSFER', label: '转让' },
  { value: 'SPLIT', label: '拆分' },
  { value: 'MERGE', label: '合并' },
]

/**
 * Used for any code that the table below lacks, so an unknown status reads as waiting.
 */
const WAITING: StatusTag = { text: '待处理', tone: 'wait' }

const REQUEST_STATUS: StatusTable = {
  20: { text: '处理中', tone: 'wait' },
  30: { text: '已完成', tone: 'go' },
  90: { text: '已驳回', tone: 'bad' },
}

export function requestStatus(code: Numeric): StatusTag {
  return REQUEST_STATUS[String(code)] ?? WAITING
}

export function requestRows(request: WarrantFlowRequest) {
  const { requestType, quantity, price } = request
  // A type without a label shows its code. Quantity and price fall back separately, so a request
  // without a price can read "500 / —".
  return [
    ['仓单', request.warrantNo],
    ['类型', labelOf(REQUEST_TYPES, requestType) || requestType],
    ['对方', request.targetName || '—'],
    ['数量/价格', `${quantity || '—'} / ${price || '—'}`],
    ['时间', formatWhDateTime(request.createTime)],
    ['处理意见', request.handleRemark],
  ] as const
}
