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

/** The state of a demand. It decides what can be done with the demand and its quotes. */
export interface Standing {
  /** The demand accepts no more quotes. false while it still waits for approval. */
  isArchived: boolean
  /** The demand has ended in a deal. Its order may not exist yet. */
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

/**
 * How a quote has ended, such as 已过期, or ''. If a demand was closed and opened again, its earlier quotes are marked
 * 已结束.
 */
function endOf({ quoteStatus }: DemandQuote, { isArchived }: Standing): string {
  if (quoteStatus === WITHDRAWN) return '已撤回'
  if (quoteStatus === EXPIRED) return '已过期'
  if (isArchived) return quoteStatus === NOT_SELECTED ? '未中选' : ''
  return quoteStatus === CLOSED ? '已结束' : ''
}

/**
 * Counts the quotes that were rejected or closed. A chosen quote counts, too, if only one can be chosen. If the number
 * grows, the demand has ended.
 */
export function endedCount(quotes: readonly DemandQuote[], { isUnlimited }: Standing): number {
  const ends = [NOT_SELECTED, CLOSED, ...(isUnlimited ? [] : [SELECTED])]
  return quotes.filter(({ quoteStatus }) => ends.some((end) => end === quoteStatus)).length
}

// ---- which price is better

/**
 * The price of each quote per kilogram, because suppliers use different units. If a weight is unknown, but all quotes
 * use the same unit, the price per unit. Infinity if there is no price, or if it can't be compared.
 */
function comparedPrices(quotes: readonly DemandQuote[]): Map<DemandQuote, number> {
  const priced = quotes.filter(({ unitPrice }) => Number(unitPrice) > 0)
  const isOneUnit = new Set(priced.map(({ unit }) => unit)).size === 1
  const isByUnit = isOneUnit && priced.some((quote) => !kilogramsOf(quote))
  // An unknown weight is 0, which makes the price Infinity.
  const price = (quote: DemandQuote) => Number(quote.unitPrice) / (isByUnit ? 1 : kilogramsOf(quote))
  return new Map(quotes.map((quote) => [quote, priced.includes(quote) ? Number(price(quote).toFixed(4)) : Infinity]))
}

/** The kilograms in one unit of a quote; 0 if unknown. If the weight of a box is unknown, the back end sends 1. */
function kilogramsOf({ unit, unitRatio }: DemandQuote): number {
  const ratio = Number(unitRatio) || 0
  return kilogramsPer(unit) ?? (ratio === 1 ? 0 : ratio)
}

// ---- what the page shows

export const QUOTE_SORTS = [
  { value: 'latest', label: '最新', arrow: '↓' },
  { value: 'price', label: '价格', arrow: '↑' },
] as const

export type QuoteSort = (typeof QUOTE_SORTS)[number]['value']

export function quoteOffers(quotes: readonly DemandQuote[], standing: Standing, sort: QuoteSort): Offer[] {
  const prices = comparedPrices(quotes)
  const lowest = Math.min(...quotes.filter((quote) => !endOf(quote, standing)).map((quote) => prices.get(quote)!))
  const { isDealt, isArchived, isUnlimited } = standing
  const hasOwnQuantity = isDealt || isUnlimited // otherwise, all quotes are for the quantity of the demand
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
