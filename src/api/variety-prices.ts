import type { Errand } from '@/core/request/errand'
import type { Figure } from '@/core/format/numbers'
import type { Id } from '@/core/format/id'
import type { Page } from '@/core/data/use-paged-list'
import { post } from '@/core/request/request'
import { getList, getPage } from './lists'
import { withNumbers } from './numbers'

/** The market's price of a variety. */
export interface PriceRow {
  categoryId: Id
  name: string
  parentName?: string | null
  price?: Figure
  lowPrice?: Figure
  highPrice?: Figure
  /** Kilograms in the unit that the price is for. */
  unitRatio?: Figure
  /** In per cent. */
  changeRate?: Figure
  onSaleQty?: Figure
  favorited?: boolean | null
  imageUrl?: string | null
  producer?: string | null
}

/** Beside the rows of a price board. */
export interface PriceBoardNotes {
  /** How many varieties there are, on sale or not. */
  categoryCount?: number | null
  /** The day of the prices. */
  priceUpdatedAt?: string | null
}

/** What is on sale today, with the varieties first that the user watches. */
export function fetchPriceBoard(query: {
  categoryId?: Id
  keyword?: string
}): Promise<Page<PriceRow> & PriceBoardNotes> {
  return withNumbers(getPage('app/trade/price/board', query), { categoryCount: true })
}

/** Answers the new state, or nothing. */
export function setPriceFavorite(categoryId: Id, favorite = true, errand: Errand): Promise<boolean | null> {
  return post('app/trade/price/favorite', { categoryId, favorite }, { errand })
}

/** One day of a variety. */
export interface PriceHistoryRow {
  quoteDate?: string | null
  lowPrice?: Figure
  mediumPrice?: Figure
  highPrice?: Figure
  indexValue?: Figure
}

/** The newest day first. */
export function fetchPriceHistory(varietyName: string, days = 7): Promise<PriceHistoryRow[]> {
  return getList('app/trade/price/history', { varietyName, days })
}
