import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import { getList, getPage } from './lists'

/** An index for the prices of all vegetables or all fruit. */
export interface MarketIndex {
  /** 1: fruit, 2: vegetables. */
  marketType: Id
  marketName?: string | null
  indexDate?: string | null
  indexValue?: Numeric
  /** The change since the day before, in per cent. */
  riseFall?: Numeric
}

export type MarketIndexPoint = Pick<MarketIndex, 'indexDate' | 'indexValue' | 'riseFall'>

/** The prices of a variety on one day, per 斤. */
export interface MarketQuote {
  varietyName: string
  producer?: string | null
  categoryName?: string | null
  lowPrice?: Numeric
  mediumPrice?: Numeric
  highPrice?: Numeric
  indexValue?: Numeric
  riseFall?: Numeric
}

/** The indexes of one day. Without `indexDate`, those of the latest day that has any. */
export function fetchMarketIndexLatest(indexDate?: string): Promise<MarketIndex[]> {
  return getList('app/market/index/latest', { indexDate: indexDate || undefined })
}

/** Oldest first. */
export function fetchMarketIndexHistory(query: {
  marketType: number
  /** The number of days. */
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
  // Leaves out `total`, which may only count this page. The list then ends after the first page that isn't full.
  return { rows }
}
