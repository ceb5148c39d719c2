import type { Figure } from '@/core/format'
import type { Id } from '@/core/id'
import type { Page, Paging } from '@/core/paged-list'
import { get, post, type RequestOptions } from '@/core/request'
import { withQuery } from '@/platform/query'
import { syncServerClock } from '@/core/server-clock'
import { getList, getPage } from './lists'

export type AuctionMode = 'auction' | 'tender'

/** An auction, or a tender, in which the lowest bid wins. */
export interface Auction {
  id: Id
  bidNo?: string
  /** 1: an auction, 2: a tender. */
  bidMode?: number
  /** "pending", "running", "confirm", "deal", "failed", "cancelled" or "ended". */
  statusKey?: string
  /** 1 pending, 2 running, 3 to be decided, above: closed. */
  bidStatus?: number
  statusText?: string
  /** As its starter reads it. */
  statusTextFull?: string
  /** 2: rejected. */
  auditStatus?: number
  auditRemark?: string
  startTime?: string
  endTime?: string
  /** To the end, at the time of the answer. */
  remainSeconds?: number
  /** That time in ms, by the back end's clock. */
  serverTime?: number | string
  variety?: string
  productName?: string
  cover?: string
  grade?: string
  origin?: string
  spec?: string
  /** The quantity in words. */
  quantityText?: string
  unit?: string
  /** None before the first bid. */
  currentPrice?: Figure
  /** Of a tender: its ceiling. */
  startPrice?: Figure
  /** The least by which a bid changes the price. */
  stepPrice?: Figure
  dealPrice?: Figure
  bidderCount?: number
  bidCount?: number
  /** How many bids there were, in the detail. */
  bidRound?: number
  depositRequired?: number
  depositAmount?: Figure
  /** The bid that was chosen, and its company. */
  winnerBidId?: Id
  winnerName?: string
  orderNo?: string
  orderStatusText?: string
  /** Started by the user. */
  mine?: boolean
  /** His latest bid. */
  myBidPrice?: Figure
  myBidCount?: number
  myIsLeading?: boolean
  myIsWinner?: boolean
}

/** The whole of it, as a company sees it that may bid. */
export interface AuctionDetail extends Auction {
  title?: string
  requirement?: string
  /** Of a tender. */
  deliveryAddr?: string
  deliveryTime?: string
  starterName?: string
  /** Any value: the company is certified. */
  starterCertType?: unknown
  /** That company has started it. */
  starter?: boolean
  /** The end as it stands, put off by late bids. */
  validUntil?: string
  orderId?: Id

  signupAllowed?: boolean
  signedUp?: boolean
  depositPayable?: boolean
  depositPaid?: boolean
  depositStatusText?: string
  biddable?: boolean
  /** Why it can't bid. */
  blockReason?: string
  quickPrices?: { label: string; price: Figure }[]
  minNextPriceHint?: string
  /** 1: who leads waits until he is outbid. */
  forbidLeaderRebid?: number

  /** A bid would put off the end now. */
  willDelayIfOffer?: boolean
  delayHint?: string
  /** So long before the end, a bid puts it off. */
  delayThresholdSec?: number
  /** From that bid to the new end. */
  delayDurationSec?: number
  /** The most by which it can be put off in all, 0 without a limit. */
  maxDelaySec?: number
}

/** With its terms, as its starter edits or copies them. */
export interface StartedAuction {
  bidId: Id
  bidMode?: number
  statusKey?: string
  bidStatus?: number
  statusText?: string
  statusTextFull?: string
  auditRemark?: string
  /** False once the terms are fixed. */
  canEdit?: boolean
  categoryId?: Id
  productName?: string
  varietyText?: string
  grade?: string
  specText?: string
  originText?: string
  deliveryAddr?: string
  deliveryTime?: string
  unitId?: Id
  /** Kilograms in a unit. */
  unitRatio?: Figure
  quantity?: Figure
  startPrice?: Figure
  stepPrice?: Figure
  /** A bid that reaches it ends the auction. */
  ceilPrice?: Figure
  forbidLeaderRebid?: number
  depositRequired?: number
  depositAmount?: Figure
  depositRule?: string
  /** Kept of the deposit when the winner backs out. */
  breachForfeit?: Figure
  startTime?: string
  endTime?: string
  /** 0: late bids don't put off the end. */
  extendRule?: number | string
  delayThresholdSec?: number
  delayDurationSec?: number
  maxDelaySec?: number
  visibleScope?: number
  remark?: string
}

/** A bid. */
export interface AuctionRecord {
  id: Id
  /** Its place among the bids, from 1. */
  seqNo?: number
  bidPrice?: Figure
  bidQty?: Figure
  bidAmount?: Figure
  remark?: string
  createTime?: string
  /** 1: it leads, has won, is void, was read by the starter, has put off the end. */
  isLeading?: number
  isWinner?: number
  isRejected?: number
  isRead?: number
  triggeredDelay?: number
  /** The end since then. */
  newEndTime?: string
  bidderCompany?: string
  bidderName?: string
  bidderCertified?: boolean
  bidderDealCount?: number
  bidderLevel?: string
  bidderLogo?: string
  bidderMainBusiness?: string
  bidderPhone?: string
  bidderLinkman?: string
  bidderStoreId?: Id
}

interface Timed {
  serverTime?: number | string
}

/** Auctions end by the back end's clock, which the answer tells. */
async function inTime<Answer extends Timed | null>(ask: () => Promise<Answer>): Promise<Answer> {
  const askedAt = Date.now()
  const answer = await ask()
  syncServerClock(answer?.serverTime, askedAt)
  return answer
}

async function getTimedPage(path: string, query: object): Promise<Page<Auction>> {
  const { rows, serverTime, ...page } = await inTime(() => getPage<Auction, Timed>(path, query))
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
  return inTime(() => get('app/trade/auction/detail', { id, tenantCode: tenantCode || undefined }, options))
}

/** Those in which the user's companies take part. */
export function fetchJoinedAuctions(query: Paging & { tab?: string }): Promise<Page<Auction>> {
  return getPage('app/trade/auction/mine/page', query)
}

export function getMyAuctionSummary(): Promise<{ pendingCount?: number; biddedCount?: number } | null> {
  return get('app/trade/auction/mine/summary')
}

export function listMyStartedAuctions(
  query: Paging & { tab?: string; mode?: AuctionMode | ''; keyword?: string },
): Promise<Page<Auction>> {
  return getTimedPage('app/trade/auction/starter/page', query)
}

export function countMyStartedAuctions(
  mode: AuctionMode,
): Promise<{ draft?: number; pending?: number; running?: number; receivedQuotes?: number } | null> {
  return get('app/trade/auction/starter/count', { mode })
}

/** With its terms, to edit or to copy. */
export function getStartedAuctionDetail(id: Id, options?: RequestOptions): Promise<StartedAuction | null> {
  return get('app/trade/auction/starter/detail', { id }, options)
}

export function listAuctionRecords(bidId: Id, options?: RequestOptions): Promise<AuctionRecord[]> {
  return getList('app/trade/auction/records', { bidId }, options)
}

// ---- taking part: `tenantCode` is the company that the user acts for, '' for none

export function offerAuctionBid(bidId: Id, bidPrice: number, tenantCode: string): Promise<unknown> {
  const body = { bidId, bidPrice, bidderTenantCode: tenantCode || undefined }
  return post('app/trade/auction/offer', body, { loading: '提交出价' })
}

export function signUpForAuction(bidId: Id, signsUp: boolean, tenantCode: string): Promise<unknown> {
  const query = { bidId, cancel: !signsUp, ...(tenantCode && { tenantCode }) }
  return post(withQuery('app/trade/auction/signup', query), {}, { loading: signsUp ? '报名中' : '取消中' })
}

export function payAuctionDeposit(bidId: Id, tenantCode: string): Promise<unknown> {
  const path = withQuery('app/trade/auction/deposit/pay', { bidId })
  return post(path, { tenantCode: tenantCode || undefined }, { loading: '支付中' })
}

// ---- deciding, as the starter

/** `depositAction` says what becomes of the deposits: 1 refunded, 2 the winner's is offset, null for none. */
export function selectAuctionRecord(choice: {
  bidId: Id
  recordId: Id
  depositAction: 1 | 2 | null
}): Promise<{ orderId?: Id; orderNo?: string } | null> {
  return post('app/trade/auction/select', { ...choice, remark: 'APP 发起方选定成交' }, { loading: '成单中' })
}

export function giveUpAuction(bidId: Id): Promise<unknown> {
  return post('app/trade/auction/giveUp', { bidId, remark: 'APP 发起方放弃成交' }, { loading: '处理中' })
}

/** Nobody waits for it, and nobody is told when it fails. Done twice, it changes nothing. */
export function markAuctionRecordRead(recordId: Id): Promise<unknown> {
  return post(withQuery('app/trade/auction/record/read', { recordId }), undefined, {
    showError: false,
    idempotency: false,
  })
}
