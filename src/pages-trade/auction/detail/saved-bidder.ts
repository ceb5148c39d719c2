import type { Id } from '@/core/format/id'
import { getStored, setStored } from '@/platform/storage'

/** How many auctions to store. The oldest are dropped. */
const MAX_AUCTIONS = 20

const savedBidders = () => getStored('auctionBidders') || []

/**
 * The code of the company for which the user takes part in an auction; '' if there is none yet. It is preselected on
 * the next visit: another company would need its own deposit, and would bid against the first.
 */
export function savedBidder(auctionId: Id | undefined): string {
  return savedBidders().find(({ id }) => String(id) === String(auctionId))?.tenantCode ?? ''
}

/** Call this before the request for this company is sent: the app may be closed before the answer comes. */
export function saveBidder(id: Id, tenantCode: string): void {
  const others = savedBidders().filter((other) => String(other.id) !== String(id))
  setStored('auctionBidders', [{ id, tenantCode }, ...others].slice(0, MAX_AUCTIONS))
}
