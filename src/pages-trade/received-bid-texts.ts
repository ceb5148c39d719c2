import type { Auction, AuctionMode, AuctionRecord } from '@/api/auctions'
import { quantityText } from '@/components/trade/order-texts'
import { isLeading } from './use-auction-decision'

/** Texts for the user who has started an auction or a tender. */
export const STARTER_LABELS = {
  tender: { mode: '需方招标', bids: '供方出价', best: '低者优', arrow: '↑', startPrice: '最高限价' },
  auction: { mode: '供方拍卖', bids: '买家出价', best: '高者优', arrow: '↓', startPrice: '起拍价' },
} as const satisfies Record<AuctionMode, object>

/** The mode in the address of a page. Default: tender. */
export function modeOf(mode?: string): AuctionMode {
  return mode === 'auction' ? 'auction' : 'tender'
}

export function auctionGoods({ productName, variety }: Auction): string {
  return productName || variety || '—'
}

/** 砂糖橘 · 一级 */
export function auctionTitle(auction: Auction): string {
  return [auctionGoods(auction), auction.grade?.trim()].filter(Boolean).join(' · ')
}

/** 22.5斤 */
export function bidQuantity(bid: AuctionRecord, unit?: string | null): string {
  return quantityText({ quantity: bid.bidQty, unit }) || '—'
}

/** `tone` is the CSS class of the tag or tip that shows the text. */
export function bidStanding(bid: AuctionRecord, auction?: Auction): { text: string; tone: 'go' | '' } {
  if (bid.isWinner === 1) return { text: '已中标', tone: 'go' }
  return isLeading(bid, auction) ? { text: '当前领先', tone: 'go' } : { text: '未中标', tone: '' }
}

export function delayText({ triggeredDelay, newEndTime }: AuctionRecord): string {
  return triggeredDelay === 1 && newEndTime ? `本次出价在最后阶段出手，截止时间已顺延至 ${newEndTime}` : ''
}
