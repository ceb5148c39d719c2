import type { Numeric } from '@/core/format/numbers'
import { get } from '@/core/request/request'

/** Today's prices of a variety, per `unit`. */
export interface PriceBoardRow {
  variety?: string | null
  grade?: string | null
  unit?: string | null
  /** Kilograms in the unit. */
  unitRatio?: Numeric
  price?: Numeric
  low?: Numeric
  medium?: Numeric
  high?: Numeric
  /** The change since yesterday, in per cent. */
  changeRate?: Numeric
  /** The same as `changeRate`. Used if that is missing. */
  change?: Numeric
}

/** A row from `fetchMarketPriceTop`. It may have other names for the same fields. */
export interface PriceTopRow extends PriceBoardRow {
  productName?: string | null
  unitName?: string | null
  lowPrice?: Numeric
  mediumPrice?: Numeric
  highPrice?: Numeric
}

/** A category to filter the price board by, such as 蔬菜. */
export interface PriceBoardCategory {
  label?: string | null
  marketType: number | string
}

export interface PriceTopAnswer {
  rows?: PriceTopRow[] | null
  categories?: PriceBoardCategory[] | null
  quoteDate?: string | number | null
}

export function fetchMarketPriceTop(
  marketType?: PriceBoardCategory['marketType'],
  limit?: number,
): Promise<PriceTopAnswer | null> {
  const kind = marketType === '' ? undefined : marketType
  return get('app/market/price/top', { marketType: kind, limit }, { showError: false })
}
