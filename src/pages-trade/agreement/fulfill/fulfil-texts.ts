/*
 * Turns a delivery order into display texts: a line that names its period and agreement, and pairs
 * of label and value for its details.
 */
import type { FulfilRow } from '@/api/agreements'
import { priceText, quantityText } from '@/components/trade/agreement-texts'
import { trimSeconds } from '@/core/format/text'

/** 第 3 期 · CX2026123101 */
export function periodText({ periodName, periodNo, agreementNo }: FulfilRow): string {
  // A period's own name wins over its number; with neither, '—' is shown.
  return `${periodName || (periodNo ? `第 ${periodNo} 期` : '—')} · ${agreementNo ?? ''}`
}

/**
 * The fulfilment rate is shown as loaded, not calculated from the two quantities beside it; a
 * missing one shows as 0%.
 */
export function fulfilRows(order: FulfilRow): [string, string][] {
  const { quantity, unitName, unitPrice, orderAmount, planActualQty, planQty, createTime } = order
  const { fulfilledQty, totalQty, fulfillRate, mySideLabel } = order
  return [
    ['本单数量', `${quantityText(quantity)} ${unitName ?? ''}`],
    ['单价 / 金额', `${priceText(unitPrice)} · ${priceText(orderAmount)}`],
    ['本期进度', `${quantityText(planActualQty)} / ${quantityText(planQty)}`],
    ['合约履约', `${quantityText(fulfilledQty)} / ${quantityText(totalQty)}（${fulfillRate || 0}%）`],
    ['我的立场', mySideLabel || '—'],
    ['开单时间', trimSeconds(createTime)],
  ]
}
