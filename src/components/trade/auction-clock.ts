import { computed, type ComputedRef, ref, watch } from 'vue'
import type { Auction } from '@/api/auctions'
import { serverNow } from '@/core/format/server-clock'
import { useServerTime } from '@/core/page/use-server-time'
import { type AuctionTimes, auctionTimes } from '@/domain/auction'

/** An end that is nearer stands out. */
export const PRESSING_SEC = 600

/** Each answer counts anew, also one that tells of the same seconds: an extension does. */
export function useAuctionTimes(auction: () => Auction): ComputedRef<AuctionTimes> {
  const now = useServerTime()
  const answeredAt = ref(0)
  watch(auction, ({ serverTime }) => (answeredAt.value = toWholeSecond(Number(serverTime) || serverNow())), {
    immediate: true,
  })
  return computed(() => auctionTimes(auction(), answeredAt.value, now.value))
}

/** Auctions end at whole seconds, and `remainSeconds` leaves out what the answer's own second still had. */
function toWholeSecond(time: number): number {
  return Math.ceil(time / 1000) * 1000
}
