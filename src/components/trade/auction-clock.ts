import { computed, type ComputedRef, ref, watch } from 'vue'
import type { Auction } from '@/api/auctions'
import { serverNow } from '@/core/server-clock'
import { useServerTime } from '@/core/ticking-clock'
import { type AuctionTimes, auctionTimes } from '@/domain/auction'

/** Each answer counts anew, also one that tells of the same seconds: an extension does. */
export function useAuctionTimes(auction: () => Auction): ComputedRef<AuctionTimes> {
  const now = useServerTime()
  const answeredAt = ref(0)
  watch(auction, () => (answeredAt.value = serverNow()), { immediate: true })
  return computed(() => auctionTimes(auction(), answeredAt.value, now.value))
}
