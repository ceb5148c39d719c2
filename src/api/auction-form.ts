import type { Id } from '@/core/format/id'
import type { Errand } from '@/core/request/errand'
import { post, put } from '@/core/request/request'

/** What the user fills in to start an auction or a tender. */
export interface AuctionTerms {
  /** 1: an auction, 2: a tender. */
  bidMode: number
  /** The listing from which the form was filled in. */
  productId?: Id
  /** A category of the lowest level. */
  categoryId: Id | null
  productName: string
  grade: string | null
  specText: string | null
  /** Only for auctions. */
  originText?: string | null
  /** Address and time of the delivery. Only for tenders. */
  deliveryAddrText?: string | null
  deliveryTimeText?: string | null
  unitId: Id | null
  /** Kilograms in a unit. */
  unitRatio: number
  quantity: number
  /** For a tender, this is the highest price that a bid may have. */
  startPrice: number
  /** The minimum by which a bid has to change the price. */
  stepPrice: number
  /** Only for auctions: a bid of this price ends the bidding. */
  ceilPrice?: number
  /** 0: no hidden reserve price. The app does not offer any yet. */
  reserveMode: 0
  /** 1: the leading bidder can only bid again after being outbid. */
  forbidLeaderRebid: number
  depositRequired: number
  depositAmount?: number
  depositRule?: string | null
  /** What is kept of the deposit if the winner backs out. */
  breachForfeit?: number
  startTime: string
  endTime: string
  /** 1: late bids extend the auction. */
  extendRule: number
  delayThresholdSec?: number
  delayDurationSec?: number
  /** 0: no limit. */
  maxDelaySec?: number
  visibleScope: number
  bidderVisible: 2
  remark: string | null
}

export interface AuctionBody extends AuctionTerms {
  /** The company that publishes. */
  tenantCode: string | null
}

/** Resolves to the id of the auction. */
export function createAuction(auction: AuctionBody, errand: Errand): Promise<Id | null> {
  return post('app/trade/auction/starter/create', auction, { loading: '提交中', errand })
}

export function updateAuction(bidId: Id, auction: AuctionBody, errand: Errand): Promise<unknown> {
  return put('app/trade/auction/starter/update', { ...auction, bidId }, { loading: '提交中', errand })
}
