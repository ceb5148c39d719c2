import type { Figure } from '@/core/format'
import type { Id } from '@/core/id'
import type { Page, Paging } from '@/core/paged-list'
import { getPage } from './lists'

/** What a buyer has said about the user's own shop. */
export interface ShopReview {
  reviewId: Id
  /** 1 to 5. */
  rating?: Figure
  ratingText?: string
  /** He stays anonymous. */
  buyerCompanyHidden?: boolean
  buyerCompany?: string
  content?: string
  /** The merchant's answer. */
  replyContent?: string
  createTime?: string
}

export function fetchMyShopReviews(query: Paging & { rating?: number }): Promise<Page<ShopReview>> {
  return getPage('app/shop/reviews/mine', query)
}
