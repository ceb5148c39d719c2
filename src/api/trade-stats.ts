import { get } from '@/core/request'

export type StatRange = 'today' | 'yesterday' | '7d' | '30d'

/** How a merchant's trade is going. */
export interface MerchantTradeStat {
  /** `delta` is the change in per cent. */
  metrics?: { key: string; label: string; value: number | string; delta?: number | null }[]
  topProducts?: { rank: number; productName: string; quantity: number; unit: string; orderCount: number }[]
  updatedAt?: string
}

export function fetchMerchantTradeStat(range: StatRange): Promise<MerchantTradeStat | null> {
  return get('app/trade/stat/merchant', { range })
}
