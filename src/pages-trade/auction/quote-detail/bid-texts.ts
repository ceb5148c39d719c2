/*
 * Turns one bid of an auction into display texts: its state, a few lines about the bidder, and
 * label-value rows. A rejected bid is settled here, and other bids go through `bidStanding`.
 * Missing values become a dash or a fallback sentence.
 */
import type { Auction, AuctionRecord } from '@/api/auctions'
import { formatYuan } from '@/core/format/numbers'
import { bidQuantity, bidStanding } from '../../received-bid-texts'

/** The state of a bid. `tone` is the CSS class of the tip that shows it. */
export function bidState(bid: AuctionRecord, auction?: Auction): { text: string; tone: 'go' | 'wait' | '' } {
  return bid.isRejected === 1 ? { text: '已作废', tone: 'wait' } : bidStanding(bid, auction)
}

export function bidderLines({ bidderMainBusiness, bidderDealCount }: AuctionRecord): string[] {
  // A missing or unreadable count becomes 0, so the line reads 暂无成交记录 instead of NaN.
  const deals = Number(bidderDealCount) || 0
  return [...(bidderMainBusiness ? [`主营：${bidderMainBusiness}`] : []), deals ? `成交 ${deals} 笔` : '暂无成交记录']
}

export const AMOUNT_LABEL = '出价金额'

/**
 * A `seqNo` of 0 or none gives a dash, as does an amount that formats to nothing.
 */
export function bidRows(bid: AuctionRecord, unit?: string | null): [label: string, value: string][] {
  return [
    [AMOUNT_LABEL, formatYuan(bid.bidAmount) || '—'],
    ['出价次序', bid.seqNo ? `第 ${bid.seqNo} 次` : '—'],
    ['出价数量', bidQuantity(bid, unit)],
    ['出价时间', bid.createTime || '—'],
    ['出价说明', bid.remark || '—'],
  ]
}
