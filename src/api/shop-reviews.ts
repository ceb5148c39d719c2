import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import { getPage } from './lists'

/** A buyer's review of the user's own shop. */
export interface ShopReview {
  reviewId: Id
  /** 1 to 5. */
  rating?: Numeric
  ratingText?: string | null
  /** The buyer wants to stay anonymous. */
  buyerCompanyHidden?: boolean | null
  buyerCompany?: string | null
  content?: string | null
  replyContent?: string | null
  createTime?: string | null
}

export function fetchMyShopReviews(query: Paging & { rating?: number }): Promise<Page<ShopReview>> {
  return getPage('app/shop/reviews/mine', query)
}
