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

/** An auction, or a tender, in which the lowest bid wins. */
export interface Auction {
  id: Id
  bidNo?: string | null
  /** 1: an auction, 2: a tender. */
  bidMode?: number | null
  /** "pending", "running", "confirm", "deal", "failed", "cancelled" or "ended". */
  statusKey?: string | null
  /** 1 pending, 2 running, 3 to be decided, above: closed. */
  bidStatus?: number | null
  statusText?: string | null
  /** The status, as worded for the user who started the auction. */
  statusTextFull?: string | null
  /** 2: rejected. */
  auditStatus?: number | null
  auditRemark?: string | null
  startTime?: string | null
  endTime?: string | null
  /** Seconds from the answer's `serverTime` to the end of the auction. */
  remainSeconds?: number | null
  /** When the back end sent this, in ms by its own clock. */
  serverTime?: number | string | null
  variety?: string | null
  productName?: string | null
  cover?: string | null
  grade?: string | null
  origin?: string | null
  spec?: string | null
  /** The quantity in words. */
  quantityText?: string | null
  unit?: string | null
  /** Missing before the first bid. */
  currentPrice?: Numeric
  /** For a tender, this is the highest price that a bid may have. */
  startPrice?: Numeric
  /** The minimum by which a bid has to change the price. */
  stepPrice?: Numeric
  dealPrice?: Numeric
  bidderCount?: number | null
  bidCount?: number | null
  /** The number of bids. Only in the detail. */
  bidRound?: number | null
  depositRequired?: number | null
  depositAmount?: Numeric
  /** The chosen bid, and the company that made it. */
  winnerBidId?: Id | null
  winnerName?: string | null
  orderNo?: string | null
  orderStatusText?: string | null
  /** The user has started the auction. */
  mine?: boolean | null
  /** The user's latest bid. */
  myBidPrice?: Numeric
  myBidCount?: number | null
  myIsLeading?: boolean | null
  myIsWinner?: boolean | null
}

/** The detail of an auction, for a company that may bid. */
export interface AuctionDetail extends Auction {
  title?: string | null
  requirement?: string | null
  /** Only for tenders. */
  deliveryAddr?: string | null
  /** When the goods are wanted. */
  deliveryTime?: string | null
  starterName?: string | null
  /** If this is set to anything, the company that started the auction is certified. */
  starterCertType?: unknown
  /** The user's company has started the auction. */
  starter?: boolean | null
  /** The present end, which late bids may have put off. */
  validUntil?: string | null
  orderId?: Id | null

  signupAllowed?: boolean | null
  signedUp?: boolean | null
  depositPayable?: boolean | null
  depositPaid?: boolean | null
  depositStatusText?: string | null
  biddable?: boolean | null
  /** Why the company can't bid. */
  blockReason?: string | null
  quickPrices?: { label: string; price: Numeric }[] | null
  minNextPriceHint?: string | null
  /** 1: the leading bidder can only bid again after being outbid. */
  forbidLeaderRebid?: number | null

  /** A bid would now extend the auction. */
  willDelayIfOffer?: boolean | null
  delayHint?: string | null
  /** A bid extends the auction if less than this is left. */
  delayThresholdSec?: number | null
  /** How long the auction goes on after such a bid. */
  delayDurationSec?: number | null
  /** The maximum of all extensions together; 0: no limit. */
  maxDelaySec?: number | null
}

/** An auction with all its terms, for the user who started it: to edit or copy them. */
export interface StartedAuction {
  bidId: Id
  /** The company that has started it. */
  tenantCode?: string | null
  bidMode?: number | null
  statusKey?: string | null
  bidStatus?: number | null
  statusText?: string | null
  statusTextFull?: string | null
  auditRemark?: string | null
  /** false once the terms are fixed. */
  canEdit?: boolean | null
  categoryId?: Id | null
  productName?: string | null
  varietyText?: string | null
  grade?: string | null
  specText?: string | null
  originText?: string | null
  deliveryAddr?: string | null
  /** When the goods are wanted. */
  deliveryTime?: string | null
  unitId?: Id | null
  /** Kilograms in a unit. */
  unitRatio?: Numeric
  quantity?: Numeric
  startPrice?: Numeric
  stepPrice?: Numeric
  /** A bid of this price ends the auction. */
  ceilPrice?: Numeric
  forbidLeaderRebid?: number | null
  depositRequired?: number | null
  depositAmount?: Numeric
  depositRule?: string | null
  /** What is kept of the deposit if the winner backs out. */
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
  /**
   * These flags are 1 if the bid is leading, has won, is void, was read by the starter, or has extended the auction.
   */
  isLeading?: number | null
  isWinner?: number | null
  isRejected?: number | null
  isRead?: number | null
  triggeredDelay?: number | null
  /** The end of the auction after this bid. */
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

/** Auctions end by the back end's clock. This sets the app's countdowns to the `serverTime` of the answer. */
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

/** `tenantCode` is the user's current company. The answer says what this company can do. */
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

/** With all terms, to edit or copy them. */
export function getStartedAuctionDetail(id: Id, options?: RequestOptions): Promise<StartedAuction | null> {
  return withNumbers(get('app/trade/auction/starter/detail', { id }, options), NUMBERS)
}

export function listAuctionRecords(bidId: Id, options?: RequestOptions): Promise<AuctionRecord[]> {
  return withNumbers(getList('app/trade/auction/records', { bidId }, options), NUMBERS)
}

// ---- taking part: `tenantCode` is the user's current company, '' for none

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

// ---- choosing a bid, for the user who started the auction

/** `depositAction` says what becomes of the deposits: 1 refunded, 2 the winner's is offset, null for none. */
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

/** Runs in the background, so it shows no error. Sending it twice does no harm. */
export function markAuctionRecordRead(recordId: Id): Promise<unknown> {
  return post(withQuery('app/trade/auction/record/read', { recordId }), undefined, {
    showError: false,
    idempotency: false,
    errand: null,
  })
}
