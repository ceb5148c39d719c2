import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import { get } from '@/core/request/request'
import { withNumbers } from './numbers'

export type StatRange = 'today' | 'yesterday' | '7d' | '30d'

/** A merchant's own trade figures for a period. */
export interface MerchantTradeStat {
  metrics?: StatMetric[] | null
  /** Best sellers first. */
  topProducts?: TopProduct[] | null
  updatedAt?: string | null
}

export interface StatMetric {
  key?: string | null
  label: string
  value: Numeric
  /** The change from the previous period, in per cent. */
  delta?: Numeric
}

export interface TopProduct {
  rank: Id
  productName: string
  quantity: Numeric
  unit?: string | null
  orderCount?: number | null
}

export function fetchMerchantTradeStat(range: StatRange): Promise<MerchantTradeStat | null> {
  return withNumbers(get('app/trade/stat/merchant', { range }), { orderCount: true })
}
