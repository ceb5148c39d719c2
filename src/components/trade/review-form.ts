/*
 * Holds the blank state of an order review and turns the filled form into the request body.
 */
import type { NewOrderReview } from '@/api/orders'
import type { Attachment } from '@/api/uploads'
import type { Id } from '@/core/format/id'

export interface ReviewForm {
  rating: number
  content: string
  images: readonly Attachment[]
  anonymous: boolean
}

/**
 * Every importer gets this same object, so a form has to edit a copy.
 */
export const NEW_REVIEW: ReviewForm = { rating: 5, content: '', images: [], anonymous: false }

export function reviewBody(
  orderId: Id,
  { rating, content, images, anonymous }: ReviewForm,
  requestId: string,
): NewOrderReview {
  // Content of only spaces becomes undefined, not an empty string.
  return {
    orderId,
    rating,
    content: content.trim() || undefined,
    anonymous: anonymous ? 1 : 0,
    imageIds: images.map(({ ossId }) => ossId),
    requestId,
  }
}
