/*
 * Runs the to-do page in the app against the demo backend and checks what tapping a task does,
 * that tasks sharing an id are both listed, and how the source module sets the title. A test
 * queues its answer with `demo.once` before it pushes the page, because the page asks for its
 * tasks as it opens. `demo` is replaced before each test.
 */
import { beforeEach, expect, it } from 'vitest'
import { currentPagePath } from '@/core/page/top-page'
import { push, relaunch } from '@/platform/pages'
import { startApp } from '../../tests/app'
import { answering, connectDemo } from '../../tests/demo'
import { expectText, tap } from '../../tests/screen'
import TodoPage from './todo.page.vue'

const TODO_PAGE = '/pages-message/todo/index'

const { signIn } = startApp({ 'pages-message/todo/index': TodoPage })

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  await relaunch('/pages/index/index')
  demo = connectDemo()
  signIn(demo, '01')
})

it.each([
  { title: '订单待确认', action: null, opens: true },
  { title: '订单待确认', action: '去审批', opens: false },
  { title: '贷款待放款', action: null, opens: false },
])('opens the task "$title" with the button "$action": $opens', async ({ opens, ...texts }) => {
  // The id in the expected path, `id=4001`, is this `businessId`, not the task's own `id`. A null
  // `action` means that the button shows 去处理.
  const todo = { id: 1, businessType: 'TRADE_ORDER', businessId: 4001, ...texts }
  demo.once('app/message/todo/page', answering({ rows: [todo], total: 1 }))
  await push(TODO_PAGE)
  await tap(texts.action ?? '去处理')
  if (opens) return expect.poll(currentPagePath).toBe('/pages-trade/order/detail?id=4001&view=buy')
  // Waits for the notice before reading the path. Checked at once, the path would still be the
  // to-do page even if the tap were about to open another one.
  await expectText('该事项涉及审批或资金确认，App 暂不直接办理。')
  expect(currentPagePath()).toBe(TODO_PAGE)
})

it('shows tasks of different types even if they have the same id', async () => {
  // A list that told its rows apart by `id` alone could mix up or drop one of these two.
  const rows = [
    { id: 12, businessType: 'TRADE_ORDER', title: '新订单待确认' },
    { id: 12, businessType: 'WAREHOUSE_INBOUND', title: '入库单待确认' },
  ]
  demo.once('app/message/todo/page', answering({ rows, total: 2 }))
  await push(TODO_PAGE)
  for (const { title } of rows) await expectText(title)
})

// The leading space and the capital letter in ' Logistics' must not matter. An unknown module gets
// the general title.
it.each([
  { sourceModule: ' Logistics', title: '物流待办', empty: '暂无物流待办' },
  { sourceModule: 'elsewhere', title: '待办中心', empty: '暂无待办' },
])('shows the title "$title" for "$sourceModule"', async ({ sourceModule, title, empty }) => {
  await push(`${TODO_PAGE}?sourceModule=${encodeURIComponent(sourceModule)}`)
  await expectText(title)
  await expectText(empty)
})
