import type { Errand } from '@/core/request/errand'
import type { Id } from '@/core/format/id'
import { post, put } from '@/core/request/request'

/** What somebody says of an auction, or of a tender, when he starts it. */
export interface AuctionTerms {
  /** 1: an auction, 2: a tender. */
  bidMode: number
  /** The listing that it was taken from. */
  productId?: Id
  /** Of the lowest level. */
  categoryId: Id | null
  productName: string
  grade: string | null
  specText: string | null
  /** Of an auction. */
  originText?: string | null
  /** Of a tender, as the time. */
  deliveryAddrText?: string | null
  deliveryTimeText?: string | null
  unitId: Id | null
  /** Kilograms in a unit. */
  unitRatio: number
  quantity: number
  /** Of a tender: its ceiling. */
  startPrice: number
  /** The least by which a bid changes the price. */
  stepPrice: number
  /** Of an auction: a bid that reaches it ends the bidding. */
  ceilPrice?: number
  /** Nobody has a hidden price yet. */
  reserveMode: 0
  /** 1: who leads waits until he is outbid. */
  forbidLeaderRebid: number
  depositRequired: number
  depositAmount?: number
  depositRule?: string | null
  /** Kept of the deposit when the winner backs out. */
  breachForfeit?: number
  startTime: string
  endTime: string
  /** 1: late bids put off the end. */
  extendRule: number
  delayThresholdSec?: number
  delayDurationSec?: number
  /** 0 without a limit. */
  maxDelaySec?: number
  visibleScope: number
  bidderVisible: 2
  remark: string | null
}

export interface AuctionBody extends AuctionTerms {
  /** The company that publishes. */
  tenantCode: string | null
}

/** Answers the id of the auction. */
export function createAuction(auction: AuctionBody, errand: Errand): Promise<Id | null> {
  return post('app/trade/auction/starter/create', auction, { loading: '提交中', errand })
}

export function updateAuction(bidId: Id, auction: AuctionBody, errand: Errand): Promise<unknown> {
  return put('app/trade/auction/starter/update', { ...auction, bidId }, { loading: '提交中', errand })
}
