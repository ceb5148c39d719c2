import { onScopeDispose, watch } from 'vue'
import type { Auction } from '@/api/auctions'
import type { PagedList } from '@/core/data/use-paged-list'
import { serverNow } from '@/core/format/server-clock'
import { usePageInterval } from '@/core/page/use-page-interval'
import { untilNextBoundary } from '@/domain/auction'
import { onPageHide, onPageShow } from '@/platform/pages'

/** How long after the start or end of an auction to refresh. The back end needs a moment to change the status. */
const AFTER_MS = 2000
const LONGEST_WAIT_MS = 300_000
const RETRY_MS = 10_000
const MAX_TRIES = 12

/** Refreshes the auctions whenever one of them begins or ends, while the page is on screen. */
export function useAuctionRefresh(auctions: () => readonly Auction[], refresh: () => Promise<unknown>): void {
  let timer: ReturnType<typeof setTimeout> | undefined
  let isShown = false
  let isRunning = false
  /** How many refreshes in a row have shown an auction that should have begun or ended, but has not. */
  let tries = 0

  function plan() {
    clearTimeout(timer)
    const wait = isShown ? untilNextBoundary(auctions(), serverNow()) : null
    if (wait === null) return
    if (wait > 0) tries = 0
    else if (++tries > MAX_TRIES) return
    timer = setTimeout(run, wait > 0 ? Math.min(wait + AFTER_MS, LONGEST_WAIT_MS) : RETRY_MS)
  }

  async function run() {
    isRunning = true
    await refresh()
    isRunning = false
    plan()
  }

  watch(auctions, () => !isRunning && plan(), { flush: 'sync' })
  onPageShow(() => {
    isShown = true
    plan()
  })
  function stop() {
    isShown = false
    clearTimeout(timer)
  }
  onPageHide(stop)
  onScopeDispose(stop)
}

const NEW_BIDS_MS = 60_000
const FIRST_PAGE_SIZE = 10

/**
 * `useAuctionRefresh` for a list. It also refreshes each minute to show new bids, unless the user has scrolled on to
 * further pages.
 */
export function useAuctionListRefresh(list: PagedList<Auction>): void {
  const refresh = () => list.refresh(true)
  useAuctionRefresh(() => list.rows, refresh)
  usePageInterval(() => list.rows.length <= FIRST_PAGE_SIZE && refresh(), NEW_BIDS_MS)
}
