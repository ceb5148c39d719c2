import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { currentPagePath } from '@/core/session/session'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo } from '../../../tests/demo'
import FinishedPage from '../quote/finished.page.vue'
import DetailPage from './detail.page.vue'
import ManagePage from './manage.page.vue'

const { user, signIn } = startApp({
  'pages-trade/purchase/manage': ManagePage,
  'pages-trade/purchase/detail': DetailPage,
  'pages-trade/quote/finished': FinishedPage,
})

let demo: ReturnType<typeof connectDemo>

beforeEach(() => {
  user.clear()
  demo = connectDemo()
})

const button = (name: string) => page.getByRole('button', { name, exact: true })
const said = (text: string | RegExp) => expect.element(page.getByText(text).first()).toBeVisible()
const names = () => [...document.querySelectorAll('.frame.shown article .name')].map((name) => name.textContent?.trim())

it('closes a demand, and rejects its quotes', async () => {
  signIn(demo, '06')
  await relaunch('/pages-trade/purchase/manage?status=2')
  await expect.poll(names).toEqual(['砂糖橘 礼盒装 · 一级'])
  const { quotes } = demo.market
  quotes.push({ ...quotes.find(({ purchaseId }) => purchaseId === 3013)!, id: 99 })
  await button('关闭').click()
  await said('已收到 2 条报价，关闭后这些报价将失效。')
  quotes.push({ ...quotes.at(-1)!, id: 98 })
  await button('确定').click()
  await said('报价：2 条 → 3 条')
  await button('知道了').click()
  await button('关闭').click()
  await button('确定').click()
  await expect.poll(names).toEqual([])
  await button('已结束').click()
  await expect.poll(names).toEqual(['砂糖橘 礼盒装 · 一级'])
  await expect.element(button('再次发布')).toBeVisible()
  await expect.element(button('编辑')).toBeVisible()

  signIn(demo, '24')
  await relaunch('/pages-trade/quote/finished?kind=demand')
  await said('砂糖橘 礼盒装')
  await button('需求详情').first().click()
  await expect.element(button('不可报价')).toBeDisabled()
})

it('offers guests, the publisher and the chosen supplier what each of them can do', async () => {
  const detail = '/pages-trade/purchase/detail?id=3001'
  await relaunch(detail)
  await expect.element(button('立即报价')).toBeEnabled()
  await button('收藏').click()
  await said('登录后即可收藏这条采购需求')
  await button('再看看').click()

  signIn(demo, '02') // the same page, for the user who has published the demand
  await expect.element(button('我发布的')).toBeDisabled()

  signIn(demo, '06')
  await relaunch('/pages-trade/purchase/detail?id=3006')
  await button('查看订单').click()
  await expect.poll(currentPagePath).toBe('/pages-trade/order/detail?id=4002&view=sell')
})
