import type { Auction, AuctionRecord } from '@/api/auctions'
import { formatYuan } from '@/core/format'
import { bidQuantity } from '../../received-bid-texts'
import { isLeading } from '../../use-auction-decision'

const isSet = (flag?: number) => Number(flag) === 1

/** The tone is a class of tips. */
export function bidState(bid: AuctionRecord, auction?: Auction): { text: string; tone: 'go' | 'wait' | '' } {
  if (isSet(bid.isRejected)) return { text: '已作废', tone: 'wait' }
  if (isSet(bid.isWinner)) return { text: '已中标', tone: 'go' }
  return isLeading(bid, auction) ? { text: '当前领先', tone: 'go' } : { text: '未中标', tone: '' }
}

export function bidderLines({ bidderMainBusiness, bidderDealCount }: AuctionRecord): string[] {
  const deals = Number(bidderDealCount) || 0
  return [...(bidderMainBusiness ? [`主营：${bidderMainBusiness}`] : []), deals ? `成交 ${deals} 笔` : '暂无成交记录']
}

export const AMOUNT_LABEL = '出价金额'

export function bidRows(bid: AuctionRecord, unit?: string): [label: string, value: string][] {
  return [
    [AMOUNT_LABEL, formatYuan(bid.bidAmount) || '—'],
    ['出价次序', bid.seqNo ? `第 ${bid.seqNo} 次` : '—'],
    ['出价数量', bidQuantity(bid, unit)],
    ['出价时间', bid.createTime || '—'],
    ['出价说明', bid.remark || '—'],
  ]
}
