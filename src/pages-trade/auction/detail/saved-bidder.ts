import type { Id } from '@/core/format/id'
import { isAnswerLost } from '@/core/request/request'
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

function saveBidder(id: Id, tenantCode: string): void {
  const others = savedBidders().filter((other) => String(other.id) !== String(id))
  setStored('auctionBidders', [{ id, tenantCode }, ...others].slice(0, MAX_AUCTIONS))
}

/**
 * Sends a request with which the company takes part in the auction, and saves the company. That comes first: the app may
 * be closed before the answer comes. After a refusal, the former company counts again.
 */
export async function sendAsBidder<T>(id: Id, tenantCode: string, send: () => Promise<T>): Promise<T> {
  const former = savedBidder(id)
  saveBidder(id, tenantCode)
  try {
    return await send()
  } catch (error) {
    if (!isAnswerLost(error) && savedBidder(id) === tenantCode) saveBidder(id, former)
    throw error
  }
}
