import type { Id } from '@/core/format/id'
import { getStored, setStored } from '@/platform/storage'

/** Of the latest auctions. */
const MOST = 20

const kept = () => getStored('auctionBidders') || []

/**
 * For which of his companies the user takes part in an auction, '' for none yet. Another one would have to pay a deposit
 * of its own, and would bid against the first.
 */
export function bidderIn(auctionId: Id | undefined): string {
  return kept().find(({ id }) => String(id) === String(auctionId))?.tenantCode ?? ''
}

export function keepBidder(id: Id, tenantCode: string): void {
  const others = kept().filter((other) => String(other.id) !== String(id))
  setStored('auctionBidders', [{ id, tenantCode }, ...others].slice(0, MOST))
}
