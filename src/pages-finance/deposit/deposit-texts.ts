/*
 * Turns a deposit record into one status tag for both sides and into rows of label and value.
 */
import type { DepositRecord } from '@/api/finance-support'
import { isEmptyValue } from '@/core/format/numbers'
import { formatMoney, type StatusTag } from '@/domain/finance-const'
import { formatWhDateTime } from '@/domain/warehouse'

const SETTLED = '20'

/** 已结算 only if neither side still waits for its money. */
export function depositStatus({ sellerStatus, buyerStatus }: DepositRecord): StatusTag {
  // A blank status is left out, so '' and '20' together still read 已结算.
  const sides = [sellerStatus, buyerStatus].filter((status) => !isEmptyValue(status))
  // `every` is true for an empty list, so without the check of the length a deposit with no status
  // at all would read 已结算. String() lets 20 and '20' match alike.
  const isSettled = sides.length > 0 && sides.every((status) => String(status) === SETTLED)
  return isSettled ? { text: '已结算', tone: 'go' } : { text: '处理中', tone: 'wait' }
}

export function depositRows({ sellerDeliveryAmount, buyerGoodsAmount, settleNo, createTime }: DepositRecord) {
  return [
    ['卖方金额', formatMoney(sellerDeliveryAmount)],
    ['买方金额', formatMoney(buyerGoodsAmount)],
    ['结算单', settleNo || '—'],
    ['创建时间', formatWhDateTime(createTime)],
  ] as const
}
