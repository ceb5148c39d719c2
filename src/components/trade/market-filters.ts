import type { Id } from '@/core/format/id'

/** What the lists of the market can be asked for; each follows those that it knows. */
export interface MarketFilters {
  keyword: string
  categoryId?: Id
  sort?: string
  grade?: string
}
