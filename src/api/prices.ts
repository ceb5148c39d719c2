import type { Figure } from '@/core/format/numbers'
import { get } from '@/core/request/request'

/** Today's prices of a variety as a designed page holds them, for a `unit` each. */
export interface PriceBoardRow {
  variety?: string | null
  grade?: string | null
  unit?: string | null
  /** Kilograms in the unit. */
  unitRatio?: Figure
  price?: Figure
  low?: Figure
  medium?: Figure
  high?: Figure
  /** Against yesterday, in per cent. */
  changeRate?: Figure
  change?: Figure
}

/** The same as it is answered: some fields come under other names. */
export interface PriceTopRow extends PriceBoardRow {
  productName?: string | null
  unitName?: string | null
  lowPrice?: Figure
  mediumPrice?: Figure
  highPrice?: Figure
}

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
