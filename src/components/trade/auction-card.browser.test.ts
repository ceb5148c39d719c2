/*
 * Checks the countdown on an auction card and the tag that tells bidders how they stand. The card
 * takes its page frame by injection, so each test provides one, and the first test shows and hides
 * that page by sending it events.
 */
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { h, nextTick, shallowRef } from 'vue'
import type { Auction } from '@/api/auctions'
import { createFrame, pageFrameKey, emitPageEvent } from '@/platform/pages/frame'
import AuctionCard from './auction-card.vue'

it('counts down while the page is shown, and starts again with each answer', async () => {
  // Only the clock and timeouts are faked, so the time moves just when the test advances it. It
  // starts at a whole second, since the time of an answer is rounded up to one.
  vi.useFakeTimers({ now: 1_800_000_000_000, toFake: ['Date', 'setTimeout', 'clearTimeout'] })
  const frame = createFrame('/pages/hall/purchase')
  const received: Auction = { id: 1, statusKey: 'running', remainSeconds: 2, variety: '苹果' }
  const auction = shallowRef(received)
  render(() => h(AuctionCard, { auction: auction.value }), { global: { provide: { [pageFrameKey]: frame } } })
  emitPageEvent(frame, 'show')
  // Vue renders on the next tick, so the text is read after it.
  const text = async () => {
    await nextTick()
    return page.getByRole('article').element().textContent
  }

  expect(await text()).toContain('距结束 00:00:02')
  vi.advanceTimersByTime(2000)
  expect(await text()).toContain('已截止')
  // A copy is needed: the watcher compares by identity and would ignore the same object.
  auction.value = { ...received } // the auction was extended: as many seconds are left as before
  expect(await text()).toContain('距结束 00:00:02')

  // A hidden page doesn't count down: one second passes, yet the text still says 2.
  emitPageEvent(frame, 'hide', true)
  vi.advanceTimersByTime(1000)
  expect(await text()).toContain('距结束 00:00:02')
  vi.useRealTimers()
})

// Without `myIsLeading`, an auction in `confirm` shows neither tag, as its outcome is still open,
// whereas `failed` says 未中标.
it.each([
  { statusKey: 'running', myIsLeading: true, outcome: '当前领先' },
  { statusKey: 'confirm', myIsLeading: true, outcome: '当前领先' },
  { statusKey: 'confirm', outcome: '' },
  { statusKey: 'failed', outcome: '未中标' },
])('shows bidders whether they lead: $statusKey, leading: $myIsLeading', ({ outcome, ...auction }) => {
  const provide = { [pageFrameKey]: createFrame('/pages-trade/auction/mine') }
  render(AuctionCard, { props: { auction: { id: 1, myBidPrice: 3.2, ...auction } }, global: { provide } })
  // `exec` returns null if neither tag is there; the defaults turn that into an empty string.
  const [tag = ''] = /当前领先|未中标/.exec(page.getByRole('article').element().textContent) ?? []
  expect(tag).toBe(outcome)
})
