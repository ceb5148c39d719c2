/*
 * Renders paged lists in a frame made by hand and checks when they load, refresh and render rows.
 * `fetchPage` supplies the answers, in the order in which the requests are expected. The frame
 * events stand for what the user does: coming back, scrolling, or reaching the end of the page.
 * Many tests depend on sizes: in `open`, a header of 900px is followed by rows of 200px each.
 */
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { defineComponent, h, KeepAlive, nextTick, ref } from 'vue'
import { type PagedList, usePagedList } from '@/core/data/use-paged-list'
import { get } from '@/core/request/request'
import { trackWrite } from '@/core/request/write-tracker'
import { bumpDataEpoch } from '@/core/session/data-epoch'
import { nextPaint } from '@/platform/next-paint'
import { createFrame, pageFrameKey, emitPageEvent } from '@/platform/pages/frame'
import { connectDemo, refusing } from '../../../tests/demo'
import { button, expectText, tap, waitAfterRefresh } from '../../../tests/screen'
import PagedRows from './paged-rows.vue'

const fetchPage = vi.fn()

function open() {
  const frame = createFrame('/pages/index/index')
  // The list scrolls inside this element, so it must be the frame's scroller as well as the
  // container of the render.
  const scroller = (frame.scroller = document.body.appendChild(document.createElement('div')))
  scroller.style.cssText = 'position: fixed; inset: 0; overflow: auto'
  // Assigned in the setup of `Orders`, which `render` runs before `open` returns it.
  let list!: PagedList<{ id: number }>
  const Orders = defineComponent(() => {
    list = usePagedList<{ id: number }>(fetchPage, { pageSize: 2 })
    const draw = ({ row }: { row: { id: number } }) =>
      h('button', { style: 'display: block; height: 200px' }, `第 ${row.id} 行`)
    return () =>
      h('div', [
        h('header', { style: 'height: 900px' }),
        h(PagedRows<{ id: number }>, { list, emptyText: '暂无订单' }, { default: draw }),
      ])
  })
  render(Orders, { container: scroller, global: { provide: { [pageFrameKey]: frame } } })
  emitPageEvent(frame, 'show')
  return {
    list,
    scroller,
    reachBottom: () => emitPageEvent(frame, 'reachBottom'),
    comeBack: () => emitPageEvent(frame, 'show'),
    scrollTo: (top: number) => {
      // Moves the real scroller and reports the same position to the frame, so that both agree.
      scroller.scrollTop = top
      emitPageEvent(frame, 'scroll', { scrollTop: top })
    },
  }
}

const retry = button(/重试/)

it('says whether the list has failed to load or is empty', async () => {
  let fail = () => {}
  // The request stays open until `fail` is called, which leaves time to see the loading state.
  fetchPage.mockReturnValueOnce(new Promise((_, reject) => (fail = reject)))
  fetchPage.mockResolvedValueOnce({ rows: [], total: 0 })
  open()
  await expect.element(page.getByLabelText('加载中')).toBeVisible()
  fail()
  await tap(retry)
  await expectText('暂无订单')
})

it('shows the reason of a refusal only once', async () => {
  connectDemo('01').once('app/trade/order/list', refusing('你没有权限查看'))
  fetchPage.mockImplementationOnce(() => get('app/trade/order/list'))
  open()
  await expect.element(retry).toBeVisible()
  // Leaves time for a second message, such as a toast, to be painted before they are counted.
  await nextPaint()
  expect(page.getByText('你没有权限查看').elements()).toHaveLength(1)
})

it('loads more at the end of the page, and keeps its rows if that fails', async () => {
  const [first, second] = [[{ id: 1 }, { id: 2 }], [{ id: 3 }]].map((rows) => ({ rows, total: 3 }))
  // The first page, a failure of the second, and the second page for the retry.
  fetchPage.mockResolvedValueOnce(first).mockRejectedValueOnce(new Error()).mockResolvedValueOnce(second)
  const { reachBottom } = open()
  await expectText('上拉加载更多')

  reachBottom()
  await tap(retry)
  await expectText('没有更多了')
  // Rows 1 and 2 have survived the failure, and row 3 has joined them.
  expect(page.getByText(/第 . 行/).elements()).toHaveLength(3)
})

it('ignores taps on a changed row until it is refreshed, and then gives it back the focus', async () => {
  const answer = { rows: [{ id: 1 }, { id: 2 }], total: 2 }
  // The first load, a refresh that fails on return, and the retry.
  fetchPage.mockResolvedValueOnce(answer).mockRejectedValueOnce(new Error()).mockResolvedValueOnce(answer)
  const { comeBack } = open()
  const [first, second] = [page.getByText('第 1 行'), page.getByText('第 2 行')]
  await tap(second)
  // A write since the tap means that the tapped row may be out of date. Only this row is blocked,
  // and it stays so after the failed refresh, until the retry succeeds.
  trackWrite(Promise.resolve())
  comeBack()
  await expect.element(second).toHaveAttribute('inert')
  await expect.element(first).not.toHaveAttribute('inert')
  await tap(retry)
  await expect.element(second).not.toHaveAttribute('inert')
  await expect.element(second).toHaveFocus()
})

it('removes the rows of the former company at once', async () => {
  fetchPage
    .mockResolvedValueOnce({ rows: [{ id: 1 }], total: 1 })
    .mockResolvedValueOnce({ rows: [{ id: 2 }], total: 1 })
  open()
  await expectText('第 1 行')
  bumpDataEpoch()
  await nextTick()
  // The old row has to go after one tick, without waiting for the new rows.
  expect(page.getByText('第 1 行').elements()).toEqual([])
  await expectText('第 2 行')
})

it('does not load behind another tab, but refreshes once it is shown again if the user has come back meanwhile', async () => {
  // Earlier tests have called the same mock, so its count must start again. `hasMore` gives
  // 'reachBottom' something to load if the list listened to it while hidden.
  fetchPage.mockReset().mockResolvedValue({ rows: [{ id: 1 }, { id: 2 }], hasMore: true })
  const frame = createFrame('/pages/index/index')
  const isShown = ref(true)
  const Orders = defineComponent(() => {
    const list = usePagedList<{ id: number }>(fetchPage, { pageSize: 2 })
    return () => h(PagedRows<{ id: number }>, { list }, { default: ({ row }: { row: object }) => h('p', String(row)) })
  })
  // KeepAlive keeps the hidden list and its state, as a tab does. It could therefore still react
  // to events of the page.
  render(() => h(KeepAlive, () => isShown.value && h(Orders)), { global: { provide: { [pageFrameKey]: frame } } })
  frame.state = 'shown'
  emitPageEvent(frame, 'show')
  async function choose(isOwn: boolean) {
    isShown.value = isOwn
    await nextTick()
  }

  await choose(false)
  await choose(true)
  // Switching tabs alone is no reason to refresh: this is still the first load.
  expect(fetchPage).toHaveBeenCalledTimes(1)
  await choose(false)
  emitPageEvent(frame, 'reachBottom')
  void emitPageEvent(frame, 'pullDown')
  // The hidden list ignores this return for now, but must remember it and make up for it when its
  // tab is shown.
  emitPageEvent(frame, 'show')
  expect(fetchPage).toHaveBeenCalledTimes(1)
  await choose(true)
  expect(fetchPage).toHaveBeenCalledTimes(2)
})

it('renders the rows of a long list as the user comes near them', async () => {
  // A plain array is a whole list without further pages, so what comes later is only rendering,
  // not loading.
  fetchPage.mockResolvedValueOnce(Array.from({ length: 300 }, (_, index) => ({ id: index + 1 })))
  const { scroller, scrollTo } = open()
  const last = page.getByText('第 300 行')
  await expectText('第 1 行')
  for (let frames = 0; frames < 60; frames++) await nextPaint() // enough time to render all rows
  expect(last.elements()).toEqual([])

  // The page grows as more rows are rendered, so one jump to the end is not enough: each attempt
  // scrolls to the new end.
  await vi.waitFor(() => {
    scrollTo(scroller.scrollHeight)
    expect(last.elements()).toHaveLength(1)
  }, 10_000)
  await expectText('没有更多了')
})

it('scrolls to the top for other rows, and stays in place when the same ones are refreshed', async () => {
  const rows = Array.from({ length: 20 }, (_, id) => ({ id }))
  fetchPage.mockResolvedValue(rows)
  const { list, scroller, scrollTo } = open()
  await expect.element(page.getByText('没有更多了')).toBeInTheDocument()
  scrollTo(1500)
  await list.refresh()
  await nextPaint()
  // Refreshing the same rows must not move the user.
  expect(scroller.scrollTop).toBe(1500)

  let answer = (_: object) => {}
  // Holds the answer back, so that the list is painted while it is still reloading.
  fetchPage.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  void list.reload()
  await nextPaint()
  answer(rows)
  await expect.element(page.getByText('没有更多了')).toBeInTheDocument()
  await expect.element(page.getByText('第 0 行')).toBeInViewport()
})

it('renders the rest of a list that has loaded while it was hidden, even if there is nothing to scroll', async () => {
  fetchPage.mockResolvedValueOnce(Array.from({ length: 9 }, (_, index) => ({ id: index + 1 })))
  const { scroller } = open()
  // The rows shrink to 40px and the header to 180px, so all nine rows fit into 540px and there may
  // be no scroll event to trigger the rest.
  scroller.style.zoom = '0.2'
  scroller.style.display = 'none'
  await expect.poll(() => page.getByText('第 6 行').elements()).toHaveLength(1)
  // Gives the list some frames in which it is hidden, so that it has stopped rendering before it
  // is shown again.
  for (let frames = 0; frames < 5; frames++) await nextPaint()
  scroller.style.display = ''
  await expectText('没有更多了')
})

it('refreshes the rows on screen on return, and others when the user stops at them', async () => {
  const pages: number[] = []
  // Page 1 has rows 1 and 2, page 20 has rows 39 and 40. Each page is 400px high, and `pages` logs
  // every request.
  fetchPage.mockImplementation(async ({ page }) => {
    pages.push(page)
    return { rows: [{ id: 2 * page - 1 }, { id: 2 * page }], hasMore: page < 20 }
  })
  const { list, comeBack, scrollTo } = open()
  await expectText('第 1 行')
  while (list.state !== 'end') await list.loadMore()
  // All rows must be rendered before scrolling, or the positions below would not exist yet.
  await expect.poll(() => page.getByText('第 40 行').elements()).toHaveLength(1)

  const screen = innerHeight / 400 // how many pages of two rows the screen shows
  // Below the header and ten pages, so page 11 with rows 21 and 22 is at the top of the screen.
  scrollTo(900 + 10 * 400)
  // Forgets the requests of the first load, so that only the refreshes are counted.
  pages.length = 0
  comeBack()
  await expect.poll(() => pages).toContain(11)
  scrollTo(900)
  await expect.poll(() => pages).toContain(1)
  // Each of the two stops may touch one page more than fits the screen. With a height of 800px,
  // that is 2 * 2 + 2 = 6 requests at most, not all 20.
  expect(pages.length).toBeLessThanOrEqual(2 * Math.ceil(screen) + 2)
})

it('ignores a tap right after another row has moved there', async () => {
  const rows = [1, 2, 3, 4].map((id) => ({ id }))
  // The first refresh drops row 1, so row 3 moves up by 200px; the second brings the same rows
  // again.
  fetchPage.mockResolvedValueOnce(rows).mockResolvedValueOnce(rows.slice(1)).mockResolvedValueOnce(rows.slice(1))
  const { list, scrollTo } = open()
  await expect.element(page.getByText('第 4 行')).toBeInTheDocument()
  scrollTo(900)
  const tapped = vi.fn()
  const third = page.getByText('第 3 行').element()
  third.addEventListener('click', tapped)
  // `detail: 1` makes it look like a tap or mouse click; a click by keyboard has 0.
  const tap = () => third.dispatchEvent(new MouseEvent('click', { detail: 1, bubbles: true }))

  await list.refresh()
  tap()
  // The listener is on the row itself, so the tap has to be stopped before it gets there.
  expect(tapped).not.toHaveBeenCalled()
  // Lets the pause after the move run out, so that the next tap tests only the second refresh.
  await waitAfterRefresh()
  await list.refresh() // the same rows: none moves
  tap()
  expect(tapped).toHaveBeenCalledOnce()
})
