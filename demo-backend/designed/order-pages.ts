import type { DiyItem } from '@/api/diy'

const ofType = (type: string): DiyItem => ({ type })

/** The sections of an order's page, by where the order came from. The app has an order of its own for the others. */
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
