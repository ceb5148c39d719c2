import type { Page } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import type { Errand } from '@/core/request/errand'
import { post } from '@/core/request/request'
import { getList, getPage } from './lists'
import { withNumbers } from './numbers'

/** The market's price of a variety. */
export interface PriceRow {
  categoryId: Id
  name: string
  parentName?: string | null
  price?: Numeric
  lowPrice?: Numeric
  highPrice?: Numeric
  /** The prices are for this many kilograms, such as 10 for a box of 10 kg. */
  unitRatio?: Numeric
  /** The change since yesterday, in per cent. */
  changeRate?: Numeric
  /** In kilograms. */
  onSaleQty?: Numeric
  favorited?: boolean | null
  imageUrl?: string | null
  producer?: string | null
}

/** What a price board contains besides its rows. */
export interface PriceBoardNotes {
  /** The number of varieties, including those that are not on sale. */
  categoryCount?: number | null
  /** The day of the prices. */
  priceUpdatedAt?: string | null
}

/** The varieties on sale today, with their prices. The user's favourites come first. */
export function fetchPriceBoard(query: {
  categoryId?: Id
  keyword?: string
}): Promise<Page<PriceRow> & PriceBoardNotes> {
  return withNumbers(getPage('app/trade/price/board', query), { categoryCount: true })
}

/** Resolves to whether the variety is a favourite now. null if the back end doesn't say. */
export function setPriceFavorite(categoryId: Id, favorite = true, errand: Errand): Promise<boolean | null> {
  return post('app/trade/price/favorite', { categoryId, favorite }, { errand })
}

/** The prices of a variety on one day. */
export interface PriceHistoryRow {
  quoteDate?: string | null
  lowPrice?: Numeric
  mediumPrice?: Numeric
  highPrice?: Numeric
  indexValue?: Numeric
}

/** The latest prices of a variety, newest first. */
export function fetchPriceHistory(varietyName: string, days = 7): Promise<PriceHistoryRow[]> {
  return getList('app/trade/price/history', { varietyName, days })
}
