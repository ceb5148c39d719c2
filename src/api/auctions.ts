import type { Id } from '@/core/id'
import type { PageAnswer, Paging } from '@/core/paged-list'
import { get, type RequestOptions } from '@/core/request'

/** An auction, or a tender, in which the lowest bid wins. */
export interface Auction {
  id: Id
}

export type AuctionMode = 'auction' | 'tender'

/** A bid. */
export interface AuctionRecord {
  id: Id
}

/** For `syncServerClock`, in ms. */
interface Timed {
  serverTime?: number | string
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
): Promise<PageAnswer<Auction> & Timed> {
  return get('app/trade/auction/starter/page', query)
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

export function listAuctionRecords(bidId: Id, options?: RequestOptions): Promise<AuctionRecord[] | null> {
  return get('app/trade/auction/records', { bidId }, options)
}
