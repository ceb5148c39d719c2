import { computed, type ComputedRef, ref, watch } from 'vue'
import type { AuctionDetail } from '@/api/auctions'
import type { LoadedRecord } from '@/core/data/use-record'
import { clockText } from '@/core/format/calendar'
import { twoDigits } from '@/core/format/days'
import { parseTimeMs, serverNow } from '@/core/format/server-clock'
import { usePageInterval } from '@/core/page/use-page-interval'
import { isOpen } from '@/domain/auction'

/** An auction from a list or from its own page. */
type TimedAuction = Pick<AuctionDetail, 'statusKey' | 'endTime' | 'validUntil' | 'delayThresholdSec'>

const EVERY_MS = 60_000
const HURRIED_MS = 5000

/**
 * Refreshes an auction or its bids while the page is shown: every minute, and every 5 seconds shortly before the end.
 * Once two answers in a row are missing, the returned text says how old the price is; otherwise it is ''.
 */
export function useFreshBids(
  record: LoadedRecord<unknown, unknown>,
  auction: () => TimedAuction | null | undefined,
): ComputedRef<string> {
  const missed = ref(0)
  const answeredAt = ref(0)
  watch(
    () => record.state,
    (state) => {
      if (state === 'failed') missed.value++
      if (state !== 'loaded') return
      missed.value = 0
      answeredAt.value = serverNow()
    },
    { flush: 'sync' },
  )

  usePageInterval(record.load, EVERY_MS)
  usePageInterval(() => {
    if (!isAboutToEnd(auction())) return
    if (record.state === 'loading') missed.value++
    else void record.load()
  }, HURRIED_MS)

  return computed(() => {
    const time = new Date(answeredAt.value)
    const isStale = answeredAt.value && missed.value > 1 && isOpen(auction() ?? {})
    return isStale ? `网络不稳，价格停在 ${clockText(time)}:${twoDigits(time.getSeconds())}` : ''
  })
}

/** Most bids arrive in the last two minutes. */
const LAST_SEC = 120

/** Whether the auction ends within two minutes, or so soon that a new bid would extend it. */
export function isAboutToEnd(auction: TimedAuction | null | undefined, now = serverNow()): boolean {
  if (!auction || !isOpen(auction)) return false
  const left = parseTimeMs(auction.validUntil || auction.endTime) - now
  return left > 0 && left <= Math.max(LAST_SEC, Number(auction.delayThresholdSec) || 0) * 1000
}
