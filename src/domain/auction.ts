import { twoDigits } from '@/core/format/days'
import { parseTimeMs } from '@/core/format/server-clock'
import { trimSeconds } from '@/core/format/text'

/** The codes of `bidStatus`. `TO_DECIDE`: the auction is over, but the user who started it has yet to choose a bid. */
export const BID_STATUS = { PENDING: 1, RUNNING: 2, TO_DECIDE: 3, DEALT: 4, FAILED: 5, CANCELLED: 6 } as const

interface TimedAuction {
  statusKey?: string | null
  statusText?: string | null
  startTime?: string | null
  endTime?: string | null
  /** The current end, in the detail record only. Late bids may have extended it. */
  validUntil?: string | null
  remainSeconds?: number | null
}

/** The time that is left until an auction begins and ends, in seconds. */
export interface AuctionTimes {
  toStart: number
  toEnd: number
  /** The countdown has ended, but the back end has not sent the outcome yet. */
  isOver: boolean
}

/**
 * Calculates how much time is left. `answeredAt` is when the back end sent the auction, `now` is the current time. Both
 * are in ms, by the back end's clock.
 */
export function auctionTimes(auction: TimedAuction, answeredAt: number, now: number): AuctionTimes {
  const left = Number(auction.remainSeconds) || 0
  const toEnd = Math.max(0, left - Math.max(0, Math.floor((now - answeredAt) / 1000)))
  const toStart = Math.max(0, Math.ceil((parseTimeMs(auction.startTime) - now) / 1000) || 0)
  return { toStart, toEnd, isOver: auction.statusKey === 'running' && left > 0 && !toEnd }
}

/** 90061 reads 1天 01:01:01 */
export function formatCountdown(seconds: number): string {
  const rest = Math.max(0, seconds)
  const days = Math.floor(rest / 86400)
  const parts = [Math.floor((rest % 86400) / 3600), Math.floor((rest % 3600) / 60), rest % 60]
  const clock = parts.map(twoDigits).join(':')
  return days ? `${days}天 ${clock}` : clock
}

/** For list rows, such as "距结束 01:02:03". */
export function auctionStatusLine(auction: TimedAuction, { toStart, toEnd, isOver }: AuctionTimes): string {
  const { statusKey, statusText, startTime } = auction
  if (isOver) return '已截止'
  if (statusKey === 'running') return `距结束 ${toEnd ? formatCountdown(toEnd) : '已结束'}`
  if (statusKey === 'pending') return `距开始 ${toStart ? formatCountdown(toStart) : '即将开拍'}`
  return statusText || trimSeconds(startTime).slice(11) || '待定'
}

/**
 * The time until the first of these auctions begins or ends, in ms. Negative if that time has passed, null if it is not
 * known.
 */
export function untilNextBoundary(auctions: readonly TimedAuction[], now: number): number | null {
  const boundaries = auctions.flatMap(({ statusKey, startTime, endTime, validUntil }) => {
    const time = parseTimeMs(
      statusKey === 'pending' ? startTime : statusKey === 'running' ? validUntil || endTime : null,
    )
    return Number.isNaN(time) ? [] : time - now
  })
  return boundaries.length ? Math.min(...boundaries) : null
}

/** Whether the auction takes bids, or will do so later. */
export function isOpen({ statusKey }: TimedAuction): boolean {
  return ['pending', 'running'].includes(statusKey ?? '')
}

/**
 * Whether the auction has its final result. When bidding is over, the user who started it may still have to choose a
 * bid.
 */
export function isClosed({ statusKey }: TimedAuction): boolean {
  return ['deal', 'failed', 'cancelled', 'ended'].includes(statusKey ?? '')
}

/**
 * Whether it is a tender: the user who started it wants to buy, and the lowest bid wins. In an auction, they want to
 * sell, and the highest bid wins.
 */
export function isTender({ bidMode }: { bidMode?: number | null }): boolean {
  return bidMode === 2
}

/** The name of the mode in links. */
export function auctionMode(auction: { bidMode?: number | null }) {
  return isTender(auction) ? 'tender' : 'auction'
}
