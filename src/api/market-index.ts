import type { Figure } from '@/core/format/numbers'
import type { Id } from '@/core/format/id'
import type { Page, Paging } from '@/core/data/use-paged-list'
import { getList, getPage } from './lists'

/** The prices of all vegetables or fruit, as one number. */
export interface MarketIndex {
  /** 1: fruit, 2: vegetables. */
  marketType: Id
  marketName?: string | null
  indexDate?: string | null
  indexValue?: Figure
  /** Against the day before, in per cent. */
  riseFall?: Figure
}

export type MarketIndexPoint = Pick<MarketIndex, 'indexDate' | 'indexValue' | 'riseFall'>

/** A variety on one day. Its prices are for a jin. */
export interface MarketQuote {
  varietyName: string
  producer?: string | null
  categoryName?: string | null
  lowPrice?: Figure
  mediumPrice?: Figure
  highPrice?: Figure
  indexValue?: Figure
  riseFall?: Figure
}

/** Of the latest day, or of a chosen one. */
export function fetchMarketIndexLatest(indexDate?: string): Promise<MarketIndex[]> {
  return getList('app/market/index/latest', { indexDate: indexDate || undefined })
}

/** The oldest day first. */
export function fetchMarketIndexHistory(query: {
  marketType: number
  /** How many days. */
  limit: number
  endDate?: string
}): Promise<MarketIndexPoint[]> {
  return getList('app/market/index/history', query)
}

export async function fetchMarketQuotes({
  page,
  ...query
}: Paging & { marketType?: number; keyword?: string; quoteDate?: string }): Promise<Page<MarketQuote>> {
  const { rows } = await getPage<MarketQuote>('app/market/quote/list', { ...query, pageNum: page })
  return { rows } // its total is not one of all pages
}
