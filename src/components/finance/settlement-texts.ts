import type { SettlementRecord } from '@/api/settlement'
import type { TextByCode } from '@/core/format/options'
import { formatWhDateTime } from '@/domain/warehouse'

const SETTLEMENT_PAY_MODE_LABELS: TextByCode = {
  ONLINE: '线上支付',
  OFFLINE: '线下现结',
  MONTHLY: '企业月结',
  CASH: '现金',
  BANK: '银行转账',
}

export function settlementRows({ bizNo, counterparty, payMode, paidTime }: SettlementRecord) {
  return [
    ['业务单号', bizNo || '—'],
    ['对方', counterparty || '—'],
    ['支付方式', SETTLEMENT_PAY_MODE_LABELS[payMode ?? ''] ?? (payMode || '—')],
    ['结算时间', formatWhDateTime(paidTime)],
  ] as const
}

/** The key of a receipt. A charge can have several receipts, so its number is not enough. */
export function receiptKey(row: Pick<SettlementRecord, 'chargeNo' | 'evidenceNo' | 'evidenceUrl'>): string {
  return JSON.stringify([row.chargeNo, row.evidenceNo, row.evidenceUrl])
}
