import type { Page, Paging } from '@/core/data/use-paged-list'
import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import { syncServerClock } from '@/core/format/server-clock'
import type { Errand } from '@/core/request/errand'
import { get, post, type RequestOptions } from '@/core/request/request'
import { withQuery } from '@/platform/query'
import { getList, getPage } from './lists'
import { withNumbers } from './numbers'

export type AuctionMode = 'auction' | 'tender'

/**
 * An auction or a tender. In an auction, buyers bid, and prices go up. In a tender, sellers bid, and prices go down. At
 * the end, the company that has started it can choose one of the bids.
 */
export interface Auction {
  id: Id
  bidNo?: string | null
  /** 1: an auction, 2: a tender. */
  bidMode?: number | null
  /** "pending", "running", "confirm", "deal", "failed", "cancelled" or "ended". */
  statusKey?: string | null
  /** 1: pending, 2: running, 3: waiting for a bid to be chosen, 4 and above: closed. */
  bidStatus?: number | null
  statusText?: string | null
  /** A longer text for the status, for the user who has started the auction. */
  statusTextFull?: string | null
  /** 2: rejected by the market. `auditRemark` is the reason. */
  auditStatus?: number | null
  auditRemark?: string | null
  startTime?: string | null
  endTime?: string | null
  /** Seconds from the answer's `serverTime` to the end of the auction. */
  remainSeconds?: number | null
  /** The back end's time when it sent the answer, in milliseconds. */
  serverTime?: number | string | null
  variety?: string | null
  productName?: string | null
  cover?: string | null
  grade?: string | null
  origin?: string | null
  spec?: string | null
  /** The quantity with its unit, such as 5000斤. */
  quantityText?: string | null
  unit?: string | null
  /** The best price so far. Missing before the first bid. */
  currentPrice?: Numeric
  /** For a tender, this is the highest price that a bid may have. */
  startPrice?: Numeric
  /** Each bid has to change the price by this amount, or by a multiple of it. */
  stepPrice?: Numeric
  dealPrice?: Numeric
  bidderCount?: number | null
  bidCount?: number | null
  /** The number of bids, in answers that have no `bidCount`. */
  bidRound?: number | null
  depositRequired?: number | null
  depositAmount?: Numeric
  winnerBidId?: Id | null
  winnerName?: string | null
  orderNo?: string | null
  orderStatusText?: string | null
  /** One of the user's companies has started the auction. */
  mine?: boolean | null
  /** The latest bid of the user's companies. The next three fields are about their bids, too. */
  myBidPrice?: Numeric
  myBidCount?: number | null
  myIsLeading?: boolean | null
  myIsWinner?: boolean | null
}

/** An auction, and what the company that the user acts for can do in it. */
export interface AuctionDetail extends Auction {
  title?: string | null
  requirement?: string | null
  /** Only for tenders. */
  deliveryAddr?: string | null
  /** When the goods are wanted, in words. Only for tenders. */
  deliveryTime?: string | null
  starterName?: string | null
  /** If this is set, the company that has started the auction is certified. */
  starterCertType?: unknown
  /** The company that the user acts for has started the auction. */
  starter?: boolean | null
  /** The current end of the auction. Late bids may have extended it. */
  validUntil?: string | null
  orderId?: Id | null

  signupAllowed?: boolean | null
  signedUp?: boolean | null
  /** The user's company has to pay the deposit before it can bid. */
  depositPayable?: boolean | null
  depositPaid?: boolean | null
  depositStatusText?: string | null
  biddable?: boolean | null
  /** Why the user's company can't bid now. */
  blockReason?: string | null
  /** Suggestions for the next bid. */
  quickPrices?: { label: string; price: Numeric }[] | null
  /** A text about the next price that is accepted, such as 下一口至少 ￥2.30/斤. */
  minNextPriceHint?: string | null
  /** 1: the leading bidder can only bid again after being outbid. */
  forbidLeaderRebid?: number | null

  /** A bid would now extend the auction. */
  willDelayIfOffer?: boolean | null
  delayHint?: string | null
  /** A bid extends the auction if it comes within this number of seconds before the end. */
  delayThresholdSec?: number | null
  /** After such a late bid, the auction goes on for this number of seconds. */
  delayDurationSec?: number | null
  /** The maximum of all extensions together, in seconds. 0: no limit. */
  maxDelaySec?: number | null
}

/** An auction with all its terms, so that the user who has started it can edit it, or copy it to a new one. */
export interface StartedAuction {
  bidId: Id
  /** The company that has started the auction. */
  tenantCode?: string | null
  bidMode?: number | null
  statusKey?: string | null
  bidStatus?: number | null
  statusText?: string | null
  statusTextFull?: string | null
  auditRemark?: string | null
  /** false: the terms can't be changed any more. */
  canEdit?: boolean | null
  categoryId?: Id | null
  productName?: string | null
  varietyText?: string | null
  grade?: string | null
  specText?: string | null
  originText?: string | null
  deliveryAddr?: string | null
  /** When the goods are wanted, in words. Only for tenders. */
  deliveryTime?: string | null
  unitId?: Id | null
  /** Kilograms in a unit. */
  unitRatio?: Numeric
  quantity?: Numeric
  startPrice?: Numeric
  stepPrice?: Numeric
  /** Only for auctions: a bid of this price ends the bidding. */
  ceilPrice?: Numeric
  forbidLeaderRebid?: number | null
  depositRequired?: number | null
  depositAmount?: Numeric
  depositRule?: string | null
  /** The part of the deposit that is kept if the winner backs out, in yuan. */
  breachForfeit?: Numeric
  startTime?: string | null
  endTime?: string | null
  /** 0: late bids don't extend the auction. */
  extendRule?: number | string | null
  delayThresholdSec?: number | null
  delayDurationSec?: number | null
  maxDelaySec?: number | null
  visibleScope?: number | null
  remark?: string | null
}

/** A bid in an auction. */
export interface AuctionRecord {
  id: Id
  /** The number of the bid, from 1. */
  seqNo?: number | null
  bidPrice?: Numeric
  bidQty?: Numeric
  bidAmount?: Numeric
  remark?: string | null
  createTime?: string | null
  /** 1: the best bid so far. */
  isLeading?: number | null
  /** 1: the bid was chosen. */
  isWinner?: number | null
  /** 1: the bid is void. */
  isRejected?: number | null
  /** 1: read by the company that has started the auction. */
  isRead?: number | null
  /** 1: the bid has extended the auction, until `newEndTime`. */
  triggeredDelay?: number | null
  newEndTime?: string | null
  bidderCompany?: string | null
  bidderName?: string | null
  bidderCertified?: boolean | null
  bidderDealCount?: number | null
  bidderLevel?: string | null
  bidderLogo?: string | null
  bidderMainBusiness?: string | null
  bidderPhone?: string | null
  bidderLinkman?: string | null
  bidderStoreId?: Id | null
}

interface Timed {
  serverTime?: number | string | null
}

/** Calls `load`, and sets the app's server clock by the answer. Auctions start and end by the back end's time. */
async function withServerTime<Answer extends Timed | null>(load: () => Promise<Answer>): Promise<Answer> {
  const sentAt = Date.now()
  const answer = await load()
  syncServerClock(answer?.serverTime, sentAt)
  return answer
}

const NUMBERS = {
  bidMode: true,
  bidStatus: true,
  auditStatus: true,
  remainSeconds: true,
  bidderCount: true,
  bidCount: true,
  bidRound: true,
  depositRequired: true,
  myBidCount: true,
  forbidLeaderRebid: true,
  delayThresholdSec: true,
  delayDurationSec: true,
  maxDelaySec: true,
  pendingCount: true,
  biddedCount: true,
  draft: true,
  pending: true,
  running: true,
  receivedQuotes: true,
  visibleScope: true,
  seqNo: true,
  isLeading: true,
  isWinner: true,
  isRejected: true,
  isRead: true,
  triggeredDelay: true,
  bidderDealCount: true,
}

async function getTimedPage(path: string, query: object): Promise<Page<Auction>> {
  const { rows, serverTime, ...page } = await withServerTime(() =>
    withNumbers(getPage<Auction, Timed>(path, query), NUMBERS),
  )
  return { ...page, rows: rows.map((auction) => ({ ...auction, serverTime })) }
}

/** Auctions that are running or about to start. */
export function fetchAuctionPage(
  query: Paging & {
    keyword?: string
    status?: 'running' | 'pending'
    bidMode?: AuctionMode
    categoryId?: Id
    sort?: string
  },
): Promise<Page<Auction>> {
  return getTimedPage('app/trade/auction/page', query)
}

/** `tenantCode` is the company that the user acts for. The answer tells what this company can do in the auction. */
export function getAuctionDetail(id: Id, tenantCode?: string, options?: RequestOptions): Promise<AuctionDetail | null> {
  return withServerTime(() =>
    withNumbers(get('app/trade/auction/detail', { id, tenantCode: tenantCode || undefined }, options), NUMBERS),
  )
}

/** The auctions in which the user's companies take part. */
export function fetchJoinedAuctions(query: Paging & { tab?: string }): Promise<Page<Auction>> {
  return withNumbers(getPage('app/trade/auction/mine/page', query), NUMBERS)
}

export function getMyAuctionSummary(): Promise<{ pendingCount?: number | null; biddedCount?: number | null } | null> {
  return withNumbers(get('app/trade/auction/mine/summary'), NUMBERS)
}

export function listMyStartedAuctions(
  query: Paging & { tab?: string; mode?: AuctionMode | ''; keyword?: string },
): Promise<Page<Auction>> {
  return getTimedPage('app/trade/auction/starter/page', query)
}

export function countMyStartedAuctions(mode: AuctionMode): Promise<{
  draft?: number | null
  pending?: number | null
  running?: number | null
  receivedQuotes?: number | null
} | null> {
  return withNumbers(get('app/trade/auction/starter/count', { mode }), NUMBERS)
}

export function getStartedAuctionDetail(id: Id, options?: RequestOptions): Promise<StartedAuction | null> {
  return withNumbers(get('app/trade/auction/starter/detail', { id }, options), NUMBERS)
}

export function listAuctionRecords(bidId: Id, options?: RequestOptions): Promise<AuctionRecord[]> {
  return withNumbers(getList('app/trade/auction/records', { bidId }, options), NUMBERS)
}

// ---- taking part: `tenantCode` is the bidding company. '': the back end chooses one of the user's companies.

export function offerAuctionBid(bidId: Id, bidPrice: number, tenantCode: string, errand: Errand): Promise<unknown> {
  const body = { bidId, bidPrice, bidderTenantCode: tenantCode || undefined }
  return post('app/trade/auction/offer', body, { loading: '提交出价', errand })
}

export function signUpForAuction(bidId: Id, signsUp: boolean, tenantCode: string, errand: Errand): Promise<unknown> {
  const query = { bidId, cancel: !signsUp, ...(tenantCode && { tenantCode }) }
  return post(withQuery('app/trade/auction/signup', query), {}, { loading: signsUp ? '报名中' : '取消中', errand })
}

export function payAuctionDeposit(bidId: Id, tenantCode: string, errand: Errand): Promise<unknown> {
  const path = withQuery('app/trade/auction/deposit/pay', { bidId })
  return post(path, { tenantCode: tenantCode || undefined }, { loading: '支付中', errand })
}

// ---- for the user who started the auction

/** `depositAction` 1 refunds the winner's deposit, 2 counts it towards the price. null: the auction has no deposits. */
export function selectAuctionRecord(
  choice: {
    bidId: Id
    recordId: Id
    depositAction: 1 | 2 | null
  },
  errand: Errand,
): Promise<{ orderId?: Id | null; orderNo?: string | null } | null> {
  return post('app/trade/auction/select', { ...choice, remark: 'APP 发起方选定成交' }, { loading: '成单中', errand })
}

export function giveUpAuction(bidId: Id, errand: Errand): Promise<unknown> {
  return post('app/trade/auction/giveUp', { bidId, remark: 'APP 发起方放弃成交' }, { loading: '处理中', errand })
}

/** Runs in the background, so it shows no error. */
export function markAuctionRecordRead(recordId: Id): Promise<unknown> {
  return post(withQuery('app/trade/auction/record/read', { recordId }), undefined, {
    showError: false,
    idempotency: false,
    errand: null,
  })
}
