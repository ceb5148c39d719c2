import type { Auction } from '@/api/auctions'
import { parseTimeMs, serverNow } from '@/core/server-clock'
import { useWhileShown } from '@/core/while-shown'
import { isOpen } from '@/domain/auction'

const EVERY_MS = 60_000
const HURRIED_MS = 5000

/** Others bid at any time, and one after the other before the end: who watches or decides sees it while he looks. */
export function useFreshBids(load: () => unknown, isHurried: () => boolean): void {
  useWhileShown(load, EVERY_MS)
  useWhileShown(() => isHurried() && load(), HURRIED_MS)
}

/** When most bids come. */
const LAST_MS = 120_000

export function isAboutToEnd(auction: Auction): boolean {
  return isOpen(auction) && parseTimeMs(auction.endTime) - serverNow() < LAST_MS
}
