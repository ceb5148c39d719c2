/*
 * Sums up an auction in short lines for the person who started it, and defines the tabs of their
 * list. Each function takes the auction and returns finished text, with a fallback where a value
 * is missing. `waitingText` gets the current time from its caller, so its result changes only if
 * it is called again with a new `now`.
 */
import type { Auction } from '@/api/auctions'
import { unitPriceText } from '@/components/trade/order-texts'
import { formatYuan, isEmptyValue } from '@/core/format/numbers'
import { parseTimeMs } from '@/core/format/server-clock'
import { shortTimeText } from '@/core/format/text'
import { BID_STATUS, isOpen, isTender } from '@/domain/auction'

export const STARTED_TABS = [
  { value: 'all', label: '全部' },
  { value: 'ongoing', label: '进行中' },
  { value: 'done', label: '已成交' },
  { value: 'ended', label: '已结束' },
] as const

/**
 * Derived from the tabs, so a new tab extends this type by itself.
 */
export type StartedTab = (typeof STARTED_TABS)[number]['value']

/** 需方招标 · 最高限价￥8.00/斤 · 产地不限 */
export function termsText(auction: Auction): string {
  const { startPrice, unit, origin } = auction
  const [kind, label] = isTender(auction) ? ['需方招标', '最高限价'] : ['供方拍卖', '起拍价']
  const price = unitPriceText(startPrice, unit)
  return [kind, price ? label + price : '面议', origin?.trim() || '产地不限'].join(' · ')
}

/** The number of bidders, and the price of the deal or of the best bid so far. */
export function bidsLine(auction: Auction): { left: string; right: string; tone: 'go' | 'hot' | '' } {
  const { statusKey, bidderCount, dealPrice, currentPrice } = auction
  const isDealt = statusKey === 'deal'
  // Written as a negation so that a missing count, which becomes NaN, also ends up here.
  if (!(Number(bidderCount) > 0)) {
    return { left: isOpen(auction) ? '暂无出价' : '无人出价', right: '', tone: isDealt ? 'go' : '' }
  }
  // Returns '' for a missing price, so that a deal without a deal price falls through to the
  // current one below.
  const yuan = (label: string, price: typeof dealPrice) => (isEmptyValue(price) ? '' : label + formatYuan(price))
  return {
    left: `已收到 ${bidderCount} 人出价`,
    right: (isDealt && yuan('成交', dealPrice)) || yuan('当前', currentPrice),
    tone: isDealt ? 'go' : 'hot',
  }
}

/** How long the auction has been waiting for its starter to accept a bid; '' if there is nothing to decide. */
export function waitingText({ statusKey, endTime }: Auction, now: number): string {
  // Whole hours, rounded down. A missing or unreadable end gives NaN, which the next line turns
  // into ''.
  const hours = Math.floor((now - parseTimeMs(endTime)) / 3_600_000)
  if (statusKey !== 'confirm' || Number.isNaN(hours)) return ''
  if (hours < 1) return '已产生报价，待你确认成单或放弃'
  // Below 24 hours it counts hours, then full days: 23 stays 23 小时, and 50 becomes 2 天.
  return `已等待 ${hours < 24 ? `${hours} 小时` : `${Math.floor(hours / 24)} 天`}，待你确认成单或放弃`
}

/** 截止 12-31 04:30 */
export function endText({ bidStatus, endTime }: Auction): string {
  // 截止 is for an auction whose status comes before `DEALT`. Without a status, the word is 结束.
  const word = bidStatus && bidStatus < BID_STATUS.DEALT ? '截止' : '结束'
  return `${word} ${shortTimeText(endTime) || '—'}`
}
