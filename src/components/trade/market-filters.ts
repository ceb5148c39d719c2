import type { Id } from '@/core/format/id'

/** The filters of the market's lists. Each list uses those that it knows. */
export interface MarketFilters {
  keyword: string
  categoryId?: Id
  sort?: string
  grade?: string
}
