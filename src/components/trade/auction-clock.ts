import { computed, type ComputedRef, ref, watch } from 'vue'
import type { Auction } from '@/api/auctions'
import { serverNow } from '@/core/format/server-clock'
import { useServerTime } from '@/core/page/use-server-time'
import { type AuctionTimes, auctionTimes } from '@/domain/auction'

/** The countdown is highlighted when less than this is left. */
export const PRESSING_SEC = 600

/**
 * How long until an auction begins and ends, by the server's clock. The countdown restarts whenever the auction is
 * loaded again: it may have been extended.
 */
export function useAuctionTimes(auction: () => Auction): ComputedRef<AuctionTimes> {
  const now = useServerTime()
  const answeredAt = ref(0)
  watch(auction, ({ serverTime }) => (answeredAt.value = toWholeSecond(Number(serverTime) || serverNow())), {
    immediate: true,
  })
  return computed(() => auctionTimes(auction(), answeredAt.value, now.value))
}

/**
 * Rounds the time of an answer up to a whole second. Auctions end at whole seconds, and the back end rounds
 * `remainSeconds` down: added to the rounded time, it gives the exact end.
 */
function toWholeSecond(time: number): number {
  return Math.ceil(time / 1000) * 1000
}
