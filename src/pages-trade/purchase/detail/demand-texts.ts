import type { DemandDetail } from '@/api/purchases'
import { unitPriceText } from '@/components/trade/order-texts'
import { isEmptyValue } from '@/core/format/numbers'
import { parseTimeMs } from '@/core/format/server-clock'
import { QUOTE_STATUS_CODE } from '@/domain/trade-const'

/** How many of the publisher's demands have ended in a deal, in percent. */
export function dealRate({ publisherPublishCount, publisherDealtCount }: DemandDetail): string {
  const [published, dealt] = [Number(publisherPublishCount) || 0, Number(publisherDealtCount) || 0]
  return published ? `${Math.round((dealt / published) * 100)}%` : '—'
}

/** How long the demand still accepts quotes, such as 2天3小时. */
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
  const countText = activeQuote(demand)
    ? count > 1
      ? `共 ${count} 家报价（含你）`
      : '目前只有你 1 家报价'
    : count
      ? `已有 ${count} 家报价`
      : '还没有人报价'
  return `${countText} · 价格不公开避免互相压价`
}

export function ownQuoteText(demand: DemandDetail): string {
  const quote = activeQuote(demand)
  if (!quote) return ''
  const price = isEmptyValue(quote.unitPrice) ? '—' : unitPriceText(quote.unitPrice, quote.unit || demand.unit)
  return `我的报价 ${price} · ${hasWon(demand) ? '已中标' : quote.statusText || '待选'}`
}
