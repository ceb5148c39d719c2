import type { Id } from '@/core/format/id'
import type { Errand } from '@/core/request/errand'
import { post, put } from '@/core/request/request'

/** What the user fills in to start an auction or a tender. */
export interface AuctionTerms {
  /** 1: an auction, 2: a tender. */
  bidMode: number
  /** The listing whose details were copied into the form. */
  productId?: Id
  /** A category of the lowest level. */
  categoryId: Id | null
  productName: string
  grade: string | null
  specText: string | null
  /** Only for auctions. */
  originText?: string | null
  /** Only for tenders. */
  deliveryAddrText?: string | null
  /** Only for tenders: when the goods are wanted, in words. */
  deliveryTimeText?: string | null
  unitId: Id | null
  /** Kilograms in a unit. */
  unitRatio: number
  quantity: number
  /** For a tender, this is the highest price that a bid may have. */
  startPrice: number
  /** Each bid has to change the price by this amount, or by a multiple of it. */
  stepPrice: number
  /** Only for auctions: a bid of this price ends the bidding. */
  ceilPrice?: number
  /** 0: no hidden reserve price. The app offers no other option. */
  reserveMode: 0
  /** 1: the leading bidder can only bid again after being outbid. */
  forbidLeaderRebid: number
  /** 1: companies have to pay a deposit before they can bid. */
  depositRequired: number
  /** In yuan. */
  depositAmount?: number
  depositRule?: string | null
  /** The part of the deposit that is kept if the winner backs out, in yuan. */
  breachForfeit?: number
  startTime: string
  endTime: string
  /** 1: late bids extend the auction. `AuctionDetail` explains the next three fields. */
  extendRule: number
  delayThresholdSec?: number
  delayDurationSec?: number
  maxDelaySec?: number
  visibleScope: number
  bidderVisible: 2
  remark: string | null
}

export interface AuctionBody extends AuctionTerms {
  /** The company that starts the auction. */
  tenantCode: string | null
}

/** Resolves to the id of the auction. */
export function createAuction(auction: AuctionBody, errand: Errand): Promise<Id | null> {
  return post('app/trade/auction/starter/create', auction, { loading: '提交中', errand })
}

export function updateAuction(bidId: Id, auction: AuctionBody, errand: Errand): Promise<unknown> {
  return put('app/trade/auction/starter/update', { ...auction, bidId }, { loading: '提交中', errand })
}
