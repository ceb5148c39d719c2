/*
 * Drives the task page in a browser against a demo back end. Each test starts signed out on the
 * index page with a new demo, signs in as the demo user whose data it needs, and opens the page
 * with parameters that choose the section. The tests cover links into a section, the search, the
 * company named on a card, and a price that changes while an order is being rejected.
 */
import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { openPage } from '@/utils/router'
import { startApp } from '../../tests/app'
import { connectDemo } from '../../tests/demo'
import { button, expectText, tab, tap } from '../../tests/screen'
import TaskPage from './task.page.vue'

const TASKS = '/pages/task/index'

const { signIn, user } = startApp({ 'pages/task/index': TaskPage })

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  user.clear()
  demo = connectDemo()
  await relaunch('/pages/index/index')
})

it('opens the section that a link names, with its hint and the new row highlighted', async () => {
  // The page is visited as a guest first, so the link below has to work on a later visit too,
  // after a login.
  await openPage(TASKS)
  await expectText('登录后查看你的订单')
  await openPage('/pages/index/index')
  signIn(demo, '02')
  await openPage(TASKS, { tab: 'quote', kind: 'product', hint: '采购单已提交', newId: 4001 })
  await expect.element(tab('我的报价')).toHaveAttribute('aria-selected', 'true')
  await expect.element(button('买货报价')).toHaveAttribute('aria-pressed', 'true')
  await expectText('采购单已提交')
  await expectText(/查看已结束的报价（\d+）/)
  // A locator is looked up again for each expectation, so the same constant also serves after the
  // page has been reopened.
  const order = page.getByRole('article').filter({ hasText: '徐水大白菜' }).first()
  await expect.element(order).toHaveClass(/new/)
  await openPage('/pages/index/index')
  await openPage(TASKS)
  // The highlight belongs to one visit: opening the page without newId removes it.
  await expect.element(order).not.toHaveClass(/new/)

  await tap(tab('我的意向'))
  await expectText('暂无选货意向')
  await expect.element(page.getByText('采购单已提交')).not.toBeInTheDocument()
})

it('clears the search when the user changes the section', async () => {
  signIn(demo, '02')
  await openPage(TASKS, { tab: 'quote' })
  await page.getByPlaceholder('搜索单号 / 品种 / 采购商').fill('没有这种菜')
  await expectText('没有匹配的记录')
  await tap(tab('我的意向'))
  await expectText('暂无选货意向')
  // This placeholder belongs to the new section's search field, which must not take over the old
  // text.
  await expect.element(page.getByPlaceholder('搜索商品名称')).toHaveValue('')
})

it("shows which of the user's companies has to send the goods, or has made the quote", async () => {
  signIn(demo, '01')
  const card = (goods: string) => page.getByRole('article').filter({ hasText: goods })
  await openPage(TASKS, { tab: 'orderShip' })
  await expect.element(card('临海西兰花')).toHaveTextContent('我方 青垄禾农产品')
  await expect.element(card('白玉萝卜')).toHaveTextContent('我方 秦记蔬菜')
  await tap(tab('我的报价'))
  await expect.element(card('自家棚菠菜')).toHaveTextContent('我方青垄禾农产品')
})

it('names the sections that suppliers will get later', async () => {
  signIn(demo, '02')
  // Has to follow signIn, so that these roles replace those of the demo user.
  user.setAuth({ roles: ['supplier'] })
  await openPage(TASKS)
  await expectText('送货单 / 过磅确认 / 对账 暂未开放，敬请期待')
})

it('shows a price that has just changed before it rejects the order', async () => {
  signIn(demo, '06')
  await openPage(TASKS, { tab: 'order' })
  await tap('拒绝')
  const reason = page.getByPlaceholder('请填写拒绝原因（必填）')
  await reason.fill('价格太低')
  const order = demo.market.orders.find(({ id }) => id === 4002)!
  // Changed in the back end while the dialog is open, so the page still knows 16,750. The first
  // confirmation must show the difference instead of rejecting, and keep the typed reason; the
  // second one rejects.
  order.amount = 17_500
  await tap('确定')
  await expectText('货款：￥16,750.00 → ￥17,500.00')
  await tap('知道了')
  await expect.element(reason).toHaveValue('价格太低')
  await tap('确定')
  await expectText('已拒绝')
})
