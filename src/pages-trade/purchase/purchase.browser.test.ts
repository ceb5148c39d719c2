/*
 * Runs the manage and detail pages of a demand in a browser against the demo back end. The tests
 * sign in as different users and change `demo.market` directly to stand for what other people do
 * meanwhile, then check what the page shows or where it leads.
 */
import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { currentPagePath } from '@/core/page/top-page'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo } from '../../../tests/demo'
import { button, expectText, tap, textsOnPage } from '../../../tests/screen'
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

const names = () => textsOnPage('article .name')

it('closes a demand, and rejects its quotes', async () => {
  signIn(demo, '06')
  await relaunch('/pages-trade/purchase/manage?status=2')
  await expect.poll(names).toEqual(['砂糖橘 礼盒装 · 一级'])
  const { quotes } = demo.market
  // The copy makes two quotes for this demand, the number that the dialog must name.
  quotes.push({ ...quotes.find(({ purchaseId }) => purchaseId === 3013)!, id: 99 })
  await tap('关闭')
  await expectText(/已收到 2 条报价，关闭后这些报价将失效。/)
  // A third quote arrives while the dialog is open. Confirming must then report the change instead
  // of closing the demand, because the publisher agreed to lose only two.
  quotes.push({ ...quotes.at(-1)!, id: 98 })
  await tap('确定')
  await expectText('报价：2 条 → 3 条')
  await tap('知道了')
  // The second attempt starts from three quotes, so it goes through and the demand leaves this
  // list.
  await tap('关闭')
  await tap('确定')
  await expect.poll(names).toEqual([])
  await tap('已结束')
  await expect.poll(names).toEqual(['砂糖橘 礼盒装 · 一级'])
  await expect.element(button('再次发布')).toBeVisible()
  await expect.element(button('编辑')).toBeVisible()

  // The same demand from the side of a supplier who had quoted: still readable, but closed to
  // quotes.
  signIn(demo, '24')
  await relaunch('/pages-trade/quote/finished?kind=demand')
  await expect.element(page.getByText('砂糖橘 礼盒装', { exact: true }).first()).toBeVisible()
  await tap(button('需求详情').first())
  await expect.element(button('不可报价')).toBeDisabled()
})

it('offers guests, the publisher and the chosen supplier what each of them can do', async () => {
  const detail = '/pages-trade/purchase/detail?id=3001'
  // Nobody is signed in yet, so the button is enabled but saving the demand as a favourite asks
  // for a login.
  await relaunch(detail)
  await expect.element(button('立即报价')).toBeEnabled()
  await tap('收藏')
  await expectText('登录后即可收藏这条采购需求')
  await tap('再看看')

  signIn(demo, '02') // the page stays open, now for the user who has published the demand
  await expect.element(button('我发布的')).toBeDisabled()

  signIn(demo, '06')
  await relaunch('/pages-trade/purchase/detail?id=3006')
  await tap('查看订单')
  // The chosen supplier opens the order in the seller's view.
  await expect.poll(currentPagePath).toBe('/pages-trade/order/detail?id=4002&view=sell')
})
