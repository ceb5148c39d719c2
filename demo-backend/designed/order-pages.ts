import type { DiyItem } from '@/api/diy'

const ofType = (type: string): DiyItem => ({ type })

/**
 * The items of an order's page, from top to bottom. `type71` is for orders from a listing, `type73` for those from an
 * auction. For all others, the app uses its built-in layout.
 */
export const ORDER_PAGES: Record<string, DiyItem[]> = {
  type71: [
    'orderLogistics',
    'orderGoods',
    'orderAmount',
    'orderContract',
    'orderReview',
    'orderAgreementGuide',
    'orderInfo',
    'orderTrack',
  ].map(ofType),
  type73: [
    'orderLogistics',
    'orderBidProcess',
    'orderGoods',
    'orderAmount',
    'orderContract',
    'orderReview',
    'orderInfo',
    'orderTrack',
  ].map(ofType),
}
