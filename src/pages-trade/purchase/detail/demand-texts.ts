import type { DemandDetail } from '@/api/purchases'
import { unitPriceText } from '@/components/trade/order-texts'
import { dayOf } from '@/core/days'
import { isEmptyValue } from '@/core/format'
import { labelOf } from '@/core/options'
import { parseTimeMs } from '@/core/server-clock'
import { DELIVERY_TYPE_OPTIONS } from '@/domain/purchase-const'
import { PAY_TIMING_OPTIONS, QUOTE_STATUS_CODE } from '@/domain/trade-const'

export const PRICE_LABEL = '期望价格'

/** What is asked for, as the rows of a list. */
export function termRows(demand: DemandDetail): [label: string, value: string | null | undefined][] {
  const { expectPrice, deliveryType, payTiming } = demand
  return [
    ['采购数量', demand.quantityText],
    [
      PRICE_LABEL,
      isEmptyValue(expectPrice) ? '' : Number(expectPrice) ? unitPriceText(expectPrice, demand.unit) : '面议',
    ],
    ['期望货源', demand.expectOrigin],
    ['收货地址', demand.receiveAddress],
    ['品质规格', demand.spec],
    ['品种产地', demand.origin],
    ['发布时间', dayOf(demand.createTime)],
    ['截至时间', dayOf(demand.validUntil)],
    ['要货时间', demand.deliveryTimeText],
    ['交付方式', labelOf(DELIVERY_TYPE_OPTIONS, deliveryType).replaceAll(' ', '')],
    ['付款方式', payTiming === 1 ? '先付款后确认' : labelOf(PAY_TIMING_OPTIONS, payTiming)],
  ]
}

/** Of a hundred demands, those that ended in a deal. */
export function dealRate({ publisherPublishCount, publisherDealtCount }: DemandDetail): string {
  const [published, dealt] = [Number(publisherPublishCount) || 0, Number(publisherDealtCount) || 0]
  return published ? `${Math.round((dealt / published) * 100)}%` : '—'
}

// ---- quoting

/** How long quotes are taken: 2天3小时 */
export function quoteTimeLeft(deadline: DemandDetail['quoteDeadline'], now: number): string {
  const left = parseTimeMs(deadline) - now
  if (Number.isNaN(left)) return '长期有效'
  if (left <= 0) return '已截止'
  const minutes = Math.floor(left / 60_000)
  const [days, hours] = [Math.floor(minutes / 1440), Math.floor((minutes % 1440) / 60)]
  if (days) return `${days}天${hours}小时`
  return hours ? `${hours}小时${minutes % 60}分` : `${Math.max(minutes, 1)}分钟`
}

/** The user's own quote, while it is in force. */
export function activeQuote({ myQuote, myQuoteActive }: DemandDetail): DemandDetail['myQuote'] {
  return myQuoteActive ? myQuote : null
}

export function hasWon(demand: DemandDetail): boolean {
  return activeQuote(demand)?.quoteStatus === QUOTE_STATUS_CODE.SELECTED
}

export function quoteCountText(demand: DemandDetail): string {
  const count = Number(demand.quoteCount) || 0
  const known = activeQuote(demand)
    ? count > 1
      ? `共 ${count} 家报价（含你）`
      : '目前只有你 1 家报价'
    : count
      ? `已有 ${count} 家报价`
      : '还没有人报价'
  return `${known} · 价格不公开避免互相压价`
}

export function ownQuoteText(demand: DemandDetail): string {
  const quote = activeQuote(demand)
  if (!quote) return ''
  const price = isEmptyValue(quote.unitPrice) ? '—' : unitPriceText(quote.unitPrice, quote.unit || demand.unit)
  return `我的报价 ${price} · ${hasWon(demand) ? '已中标' : quote.statusText || '待选'}`
}

/** Why nothing can be offered; '' when it can. */
export function closedReason({ mine, canQuote, quoteClosedReason }: DemandDetail): string {
  if (mine) return '这是你自己发布的采购需求，不能给自己报价'
  return canQuote ? '' : quoteClosedReason || '暂不能报价'
}
