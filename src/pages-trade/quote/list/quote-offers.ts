import type { PurchaseDemand } from '@/api/purchases'
import type { DemandQuote } from '@/api/quotes'
import { isUnlimited } from '@/components/trade/demand-quantity'
import { quantityText } from '@/components/trade/order-texts'
import type { Offer } from '@/components/trade/received-offers.vue'
import { formatYuan, isEmptyValue } from '@/core/format/numbers'
import { CLOSABLE_STATUSES, PURCHASE_STATUS } from '@/domain/purchase-const'
import { QUOTE_STATUS_CODE } from '@/domain/trade-const'
import { kilogramsPer } from '@/domain/units'

const { SELECTED, NOT_SELECTED, WITHDRAWN, EXPIRED, CLOSED } = QUOTE_STATUS_CODE

/** What can be done with a demand and its quotes. */
export interface Standing {
  /** It takes no more quotes. One that is still to be approved will. */
  isArchived: boolean
  /** It has ended with an order. */
  isDealt: boolean
  /** Several quotes can be chosen. */
  isUnlimited: boolean
  selected?: DemandQuote
}

export function standingOf(demand: PurchaseDemand, quotes: readonly DemandQuote[]): Standing {
  const status = Number(demand.status)
  const isArchived = !CLOSABLE_STATUSES.includes(status)
  const selected = quotes.find(({ quoteStatus }) => quoteStatus === SELECTED)
  return {
    isArchived,
    isDealt: isArchived && (status === PURCHASE_STATUS.DEALT || Boolean(selected?.orderId)),
    isUnlimited: isEmptyValue(demand.quantityMode) ? demand.remainingQuantity == null : isUnlimited(demand),
    selected,
  }
}

export function supplierName({ partyCompany, partyName }: DemandQuote): string {
  return partyCompany || partyName || '供应商'
}

/** What has ended it; '' while it can win. An open demand may have been closed before, and all its quotes with it. */
function endOf({ quoteStatus }: DemandQuote, { isArchived }: Standing): string {
  if (quoteStatus === WITHDRAWN) return '已撤回'
  if (quoteStatus === EXPIRED) return '已过期'
  if (isArchived) return quoteStatus === NOT_SELECTED ? '未中选' : ''
  return quoteStatus === CLOSED ? '已结束' : ''
}

/** How many have lost, or have won a demand that takes only one: more of them mean that it is over. */
export function endedCount(quotes: readonly DemandQuote[], { isUnlimited }: Standing): number {
  const ends = [NOT_SELECTED, CLOSED, ...(isUnlimited ? [] : [SELECTED])]
  return quotes.filter(({ quoteStatus }) => ends.some((end) => end === quoteStatus)).length
}

// ---- which price is better

/**
 * A kilogram's price, since one supplier counts in jin and the next in boxes. Where the weight of a unit is not known, it
 * is the unit's own, as long as all are priced in that unit. Infinity where there is no price, or none to compare.
 */
function comparedPrices(quotes: readonly DemandQuote[]): Map<DemandQuote, number> {
  const priced = quotes.filter(({ unitPrice }) => Number(unitPrice) > 0)
  const isOneUnit = new Set(priced.map(({ unit }) => unit)).size === 1
  const isByUnit = isOneUnit && priced.some((quote) => !kilogramsOf(quote))
  const price = (quote: DemandQuote) => Number(quote.unitPrice) / (isByUnit ? 1 : kilogramsOf(quote)) // by 0: Infinity
  return new Map(quotes.map((quote) => [quote, priced.includes(quote) ? Number(price(quote).toFixed(4)) : Infinity]))
}

/** In its unit; 0 where that is not known, which a box of 1 kg stands for. */
function kilogramsOf({ unit, unitRatio }: DemandQuote): number {
  const ratio = Number(unitRatio) || 0
  return kilogramsPer(unit) ?? (ratio === 1 ? 0 : ratio)
}

// ---- as they are shown

export const QUOTE_SORTS = [
  { value: 'latest', label: '最新', arrow: '↓' },
  { value: 'price', label: '价格', arrow: '↑' },
] as const

export type QuoteSort = (typeof QUOTE_SORTS)[number]['value']

export function quoteOffers(quotes: readonly DemandQuote[], standing: Standing, sort: QuoteSort): Offer[] {
  const prices = comparedPrices(quotes)
  const lowest = Math.min(...quotes.filter((quote) => !endOf(quote, standing)).map((quote) => prices.get(quote)!))
  const { isDealt, isArchived, isUnlimited } = standing
  const hasOwnQuantity = isDealt || isUnlimited // else all offer what the demand asks for
  return [...quotes]
    .sort((a, b) => {
      if (sort === 'latest') return (b.createTime ?? '').localeCompare(a.createTime ?? '')
      const [left, right] = [prices.get(a)!, prices.get(b)!]
      return left === right ? 0 : left - right
    })
    .map((quote) => ({
      id: quote.id,
      company: supplierName(quote),
      price: formatYuan(quote.unitPrice) || '—',
      unit: quote.unit || '单位',
      amounts: [
        ...(hasOwnQuantity ? [quantityText(quote) || '—'] : []),
        `总价：${formatYuan(quote.totalAmount) || '—'}`,
      ],
      tags: [
        ...statusTag(quote, standing, lowest < Infinity && prices.get(quote) === lowest),
        ...(isArchived || quote.isRead === 1 ? [] : [{ text: '未读', tone: 'note' }]),
      ],
      isChosen: isDealt && quote === standing.selected,
      refusal: endOf(quote, standing) && `这条报价${endOf(quote, standing)}，不能选`,
    }))
}

function statusTag(quote: DemandQuote, standing: Standing, isLowest: boolean): Offer['tags'] {
  if (quote.quoteStatus === SELECTED) return [{ text: '已选定', tone: 'go' }]
  const end = endOf(quote, standing)
  if (end) return [{ text: end }]
  return isLowest ? [{ text: standing.isDealt ? '最低' : '最低价', short: '最低', tone: 'go' }] : []
}

export function countText(quotes: readonly DemandQuote[], { isArchived }: Standing): string {
  if (!quotes.length) return '共 0 家 报价'
  const unread = isArchived ? 0 : quotes.filter(({ isRead }) => isRead !== 1).length
  return `共 ${quotes.length}家 报价${unread ? ` · ${unread}条未读` : ''}`
}
