/*
 * Renders a paged list in a hand-made page frame, without the app, and feeds it from a mocked
 * fetch. Each test queues its answers in the order in which they will be requested and only then
 * calls `open`, which loads the first page at once.
 */
import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { defineComponent, h } from 'vue'
import { usePagedList } from '@/core/paged-list'
import { createFrame, pageFrameKey, tellPage } from '@/platform/pages/frame'
import PagedRows from './paged-rows.vue'

const fetchPage = vi.fn()

function open() {
  const frame = createFrame('/pages/index/index')
  const Orders = defineComponent(() => {
    const list = usePagedList<{ id: number }>(fetchPage, { pageSize: 2 })
    void list.reload()
    return () =>
      h(
        PagedRows<{ id: number }>,
        { list, emptyText: '暂无订单' },
        { default: ({ row }: { row: { id: number } }) => h('p', `第 ${row.id} 行`) },
      )
  })
  // The rows get the same frame that `tellPage` addresses, so `reachBottom` acts like scrolling to
  // the end of the page.
  render(Orders, { global: { provide: { [pageFrameKey]: frame } } })
  return { reachBottom: () => tellPage(frame, 'reachBottom') }
}

const retry = page.getByRole('button', { name: '重试' })

it('tells a failed load from an empty list', async () => {
  let fail = () => {}
  // The promise stays pending until `fail` is called, which keeps the loading sign on the screen
  // long enough to be checked.
  fetchPage.mockReturnValueOnce(new Promise((_, reject) => (fail = reject)))
  fetchPage.mockResolvedValueOnce({ list: [], total: 0 })
  open()
  await expect.element(page.getByLabelText('加载中')).toBeVisible()
  fail()
  await retry.click()
  await expect.element(page.getByText('暂无订单')).toBeVisible()
})

it('loads on at the end of the page and keeps its rows when that fails', async () => {
  // With a total of 3 and pages of 2, the first answer leaves one row to load and the second
  // completes the list.
  const [first, second] = [[{ id: 1 }, { id: 2 }], [{ id: 3 }]].map((list) => ({ list, total: 3 }))
  fetchPage.mockResolvedValueOnce(first).mockRejectedValueOnce(new Error()).mockResolvedValueOnce(second)
  const { reachBottom } = open()
  await expect.element(page.getByText('上拉加载更多')).toBeVisible()

  reachBottom()
  await retry.click()
  await expect.element(page.getByText('没有更多了')).toBeVisible()
  // Rows 1 and 2 survived the failure, and the retry added row 3 without repeating any.
  expect(page.getByText(/第 . 行/).elements()).toHaveLength(3)
})
