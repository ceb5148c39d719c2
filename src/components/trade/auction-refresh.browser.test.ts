/*
 * Tests the refreshing of auctions against a fake clock, by counting the calls of a mock refresh
 * at chosen moments. `openPage` mounts a small component with a page frame, and the tests emit
 * that frame's show and hide events themselves. `open` builds on it: its refresh copies
 * `answer.rows` into the list, so a late back end is one whose rows stay as they are.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { h, shallowRef } from 'vue'
import type { Auction } from '@/api/auctions'
import type { PagedList } from '@/core/data/use-paged-list'
import { createFrame, pageFrameKey, emitPageEvent } from '@/platform/pages/frame'
import { useAuctionListRefresh, useAuctionRefresh } from './auction-refresh'

// `Date` is faked along with the timers, so advancing the time also moves the clock that
// `inSeconds` reads.
beforeEach(
  () => void vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] }),
)
afterEach(() => void vi.useRealTimers())

/**
 * The Swedish locale gives "2026-05-03 08:00:00" in local time. The milliseconds are cut off, so
 * the moment can lie up to a second earlier than asked for.
 */
const inSeconds = (seconds: number) => new Date(Date.now() + seconds * 1000).toLocaleString('sv')

/** Renders a page that calls `setup`. */
function openPage(setup: () => void) {
  const frame = createFrame('/pages/hall/purchase')
  const List = () => {
    setup()
    return () => h('i')
  }
  render({ setup: List }, { global: { provide: { [pageFrameKey]: frame } } })
  return frame
}

/** The back end answers with these auctions until `answer.rows` is changed. */
function open(...rows: Partial<Auction>[]) {
  const auctions = shallowRef<Auction[]>([])
  const answer = { rows: rows as Auction[] }
  const refresh = vi.fn(async () => {
    // `shallowRef` reacts to a new array, not to changes inside the old one, hence the copy.
    auctions.value = [...answer.rows]
  })
  const frame = openPage(() => useAuctionRefresh(() => auctions.value, refresh))
  auctions.value = [...answer.rows]
  emitPageEvent(frame, 'show')
  return { frame, answer, refresh }
}

it('refreshes 2 s after the first auction ends, and up to twelve times more if the back end is late', async () => {
  const { answer, refresh } = open(
    { statusKey: 'running', endTime: inSeconds(3) },
    { statusKey: 'pending', startTime: inSeconds(900) },
  )
  // The end is 2 to 3 s away after the cut to whole seconds, and 2 s are added: the refresh falls
  // between 4 and 5 s.
  await vi.advanceTimersByTimeAsync(3900)
  expect(refresh).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1200)
  expect(refresh).toHaveBeenCalledTimes(1)
  await vi.advanceTimersByTimeAsync(200_000)
  // One refresh for the end itself, then twelve retries 10 s apart. They take 120 s, so the 200 s
  // would have room for more.
  expect(refresh).toHaveBeenCalledTimes(13)
  expect(answer.rows).toHaveLength(2)
})

it('refreshes every five minutes while the next auction begins much later', async () => {
  const { refresh } = open({ statusKey: 'pending', startTime: inSeconds(900) })
  await vi.advanceTimersByTimeAsync(600_000)
  // The wait of 902 s is capped at 300 s, which gives refreshes at 300 s and 600 s.
  expect(refresh).toHaveBeenCalledTimes(2)
})

it('continues after a failure, and stops while the page is covered', async () => {
  const { frame, refresh } = open({ statusKey: 'running', endTime: inSeconds(3) })
  refresh.mockResolvedValueOnce() // the first refresh fails: it brings no new rows
  // The first refresh comes after 4 to 5 s and the retry 10 s later. A third would follow at 24 to
  // 25 s if the page stayed on screen.
  await vi.advanceTimersByTimeAsync(16_000)
  expect(refresh).toHaveBeenCalledTimes(2)
  emitPageEvent(frame, 'hide', true)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(refresh).toHaveBeenCalledTimes(2)
})

it.each([
  { rows: 10, times: 2 },
  { rows: 11, times: 0 }, // the user reads further down, on the second page
])('refreshes a list of $rows auctions $times times in two minutes, to show new bids', async ({ rows, times }) => {
  const refresh = vi.fn(async () => {})
  const list = { rows: Array.from({ length: rows }, (_, id) => ({ id })), refresh }
  const frame = openPage(() => useAuctionListRefresh(list as unknown as PagedList<Auction>))
  emitPageEvent(frame, 'show')
  // The extra second lets the ticks at 60 s and 120 s both pass.
  await vi.advanceTimersByTimeAsync(121_000)
  expect(refresh).toHaveBeenCalledTimes(times)
  emitPageEvent(frame, 'hide', true)
  await vi.advanceTimersByTimeAsync(121_000)
  expect(refresh).toHaveBeenCalledTimes(times)
})
