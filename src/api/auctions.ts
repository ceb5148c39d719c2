import type { Figure } from '@/core/format'
import type { Id } from '@/core/id'
import type { Page, Paging } from '@/core/paged-list'
import { get, type RequestOptions } from '@/core/request'
import { getList, getPage } from './lists'

/** An auction, or a tender, in which the lowest bid wins. */
export interface Auction {
  id: Id
  /** 1: an auction, 2: a tender. */
  bidMode?: number
  /** "pending", "running", "confirm", "deal", "failed", "cancelled" or "ended". */
  statusKey?: string
  statusText?: string
  startTime?: string
  endTime?: string
  /** To the end, at the time of the answer. */
  remainSeconds?: number
  variety?: string
  cover?: string
  grade?: string
  origin?: string
  spec?: string
  /** The quantity in words. */
  quantityText?: string
  unit?: string
  currentPrice?: Figure
  /** Of a tender: its ceiling. */
  startPrice?: Figure
  /** The least by which a bid changes the price. */
  stepPrice?: Figure
  dealPrice?: Figure
  bidderCount?: number
  /** How many bids there were. */
  bidRound?: number
  depositRequired?: number
  depositAmount?: Figure
  /** Started by the user. */
  mine?: boolean
  /** His latest bid. */
  myBidPrice?: Figure
  myBidCount?: number
  myIsLeading?: boolean
  myIsWinner?: boolean
  orderNo?: string
  orderStatusText?: string
}

export type AuctionMode = 'auction' | 'tender'

/** A bid. */
export interface AuctionRecord {
  id: Id
  /** Its place among the bids, from 1. */
  seqNo?: number
  bidPrice?: Figure
  bidderCompany?: string
  bidderName?: string
  /** 1: it leads, has won, is void, has put off the end. */
  isLeading?: number
  isWinner?: number
  isRejected?: number
  triggeredDelay?: number
  createTime?: string
}

/** For `syncServerClock`, in ms. */
interface Timed {
  serverTime?: number | string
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
): Promise<Page<Auction> & Timed> {
  return getPage('app/trade/auction/page', query)
}

/** As the company sees it that the user acts for. */
export function getAuctionDetail(id: Id, tenantCode?: string): Promise<Auction & Timed> {
  return get('app/trade/auction/detail', { id, tenantCode: tenantCode || undefined })
}

export function getMyAuctionSummary(): Promise<{ pendingCount?: number; biddedCount?: number } | null> {
  return get('app/trade/auction/mine/summary')
}

export function listMyStartedAuctions(
  query: Paging & { tab?: string; mode?: AuctionMode | ''; keyword?: string },
): Promise<Page<Auction> & Timed> {
  return getPage('app/trade/auction/starter/page', query)
}

export function countMyStartedAuctions(
  mode: AuctionMode,
): Promise<{ draft?: number; pending?: number; running?: number; receivedQuotes?: number } | null> {
  return get('app/trade/auction/starter/count', { mode })
}

/** With its terms, to edit or to copy. */
export function getStartedAuctionDetail(id: Id): Promise<Auction> {
  return get('app/trade/auction/starter/detail', { id })
}

export function listAuctionRecords(bidId: Id, options?: RequestOptions): Promise<AuctionRecord[]> {
  return getList('app/trade/auction/records', { bidId }, options)
}
