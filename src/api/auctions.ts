import type { Errand } from '@/core/request/errand'
import type { Figure } from '@/core/format/numbers'
import type { Id } from '@/core/format/id'
import type { Page, Paging } from '@/core/data/use-paged-list'
import { get, post, type RequestOptions } from '@/core/request/request'
import { withQuery } from '@/platform/query'
import { syncServerClock } from '@/core/format/server-clock'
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
  /** As its starter reads it. */
  statusTextFull?: string | null
  /** 2: rejected. */
  auditStatus?: number | null
  auditRemark?: string | null
  startTime?: string | null
  endTime?: string | null
  /** To the end, at the time of the answer. */
  remainSeconds?: number | null
  /** That time in ms, by the back end's clock. */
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
  /** None before the first bid. */
  currentPrice?: Figure
  /** Of a tender: its ceiling. */
  startPrice?: Figure
  /** The least by which a bid changes the price. */
  stepPrice?: Figure
  dealPrice?: Figure
  bidderCount?: number | null
  bidCount?: number | null
  /** How many bids there were, in the detail. */
  bidRound?: number | null
  depositRequired?: number | null
  depositAmount?: Figure
  /** The bid that was chosen, and its company. */
  winnerBidId?: Id | null
  winnerName?: string | null
  orderNo?: string | null
  orderStatusText?: string | null
  /** Started by the user. */
  mine?: boolean | null
  /** His latest bid. */
  myBidPrice?: Figure
  myBidCount?: number | null
  myIsLeading?: boolean | null
  myIsWinner?: boolean | null
}

/** The whole of it, as a company sees it that may bid. */
export interface AuctionDetail extends Auction {
  title?: string | null
  requirement?: string | null
  /** Of a tender. */
  deliveryAddr?: string | null
  /** When the goods are wanted. */
  deliveryTime?: string | null
  starterName?: string | null
  /** Any value: the company is certified. */
  starterCertType?: unknown
  /** That company has started it. */
  starter?: boolean | null
  /** The end as it stands, put off by late bids. */
  validUntil?: string | null
  orderId?: Id | null

  signupAllowed?: boolean | null
  signedUp?: boolean | null
  depositPayable?: boolean | null
  depositPaid?: boolean | null
  depositStatusText?: string | null
  biddable?: boolean | null
  /** Why it can't bid. */
  blockReason?: string | null
  quickPrices?: { label: string; price: Figure }[] | null
  minNextPriceHint?: string | null
  /** 1: who leads waits until he is outbid. */
  forbidLeaderRebid?: number | null

  /** A bid would put off the end now. */
  willDelayIfOffer?: boolean | null
  delayHint?: string | null
  /** So long before the end, a bid puts it off. */
  delayThresholdSec?: number | null
  /** From that bid to the new end. */
  delayDurationSec?: number | null
  /** The most by which it can be put off in all, 0 without a limit. */
  maxDelaySec?: number | null
}

/** With its terms, as its starter edits or copies them. */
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
  /** False once the terms are fixed. */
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
  unitRatio?: Figure
  quantity?: Figure
  startPrice?: Figure
  stepPrice?: Figure
  /** A bid that reaches it ends the auction. */
  ceilPrice?: Figure
  forbidLeaderRebid?: number | null
  depositRequired?: number | null
  depositAmount?: Figure
  depositRule?: string | null
  /** Kept of the deposit when the winner backs out. */
  breachForfeit?: Figure
  startTime?: string | null
  endTime?: string | null
  /** 0: late bids don't put off the end. */
  extendRule?: number | string | null
  delayThresholdSec?: number | null
  delayDurationSec?: number | null
  maxDelaySec?: number | null
  visibleScope?: number | null
  remark?: string | null
}

/** A bid. */
export interface AuctionRecord {
  id: Id
  /** Its place among the bids, from 1. */
  seqNo?: number | null
  bidPrice?: Figure
  bidQty?: Figure
  bidAmount?: Figure
  remark?: string | null
  createTime?: string | null
  /** 1: it leads, has won, is void, was read by the starter, has put off the end. */
  isLeading?: number | null
  isWinner?: number | null
  isRejected?: number | null
  isRead?: number | null
  triggeredDelay?: number | null
  /** The end since then. */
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

/** Auctions end by the back end's clock, which the answer tells. */
async function inTime<Answer extends Timed | null>(ask: () => Promise<Answer>): Promise<Answer> {
  const askedAt = Date.now()
  const answer = await ask()
  syncServerClock(answer?.serverTime, askedAt)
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
  const { rows, serverTime, ...page } = await inTime(() => withNumbers(getPage<Auction, Timed>(path, query), NUMBERS))
  return { ...page, rows: rows.map((auction) => ({ ...auction, serverTime })) }
}

/** Running and coming. */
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

/** As the company sees it that the user acts for. */
export function getAuctionDetail(id: Id, tenantCode?: string, options?: RequestOptions): Promise<AuctionDetail | null> {
  return inTime(() =>
    withNumbers(get('app/trade/auction/detail', { id, tenantCode: tenantCode || undefined }, options), NUMBERS),
  )
}

/** Those in which the user's companies take part. */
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

/** With its terms, to edit or to copy. */
export function getStartedAuctionDetail(id: Id, options?: RequestOptions): Promise<StartedAuction | null> {
  return withNumbers(get('app/trade/auction/starter/detail', { id }, options), NUMBERS)
}

export function listAuctionRecords(bidId: Id, options?: RequestOptions): Promise<AuctionRecord[]> {
  return withNumbers(getList('app/trade/auction/records', { bidId }, options), NUMBERS)
}

// ---- taking part: `tenantCode` is the company that the user acts for, '' for none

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

// ---- deciding, as the starter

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

/** Nobody waits for it, and nobody is told when it fails. Done twice, it changes nothing. */
export function markAuctionRecordRead(recordId: Id): Promise<unknown> {
  return post(withQuery('app/trade/auction/record/read', { recordId }), undefined, {
    showError: false,
    idempotency: false,
    errand: null,
  })
}
