/*
 * Runs the stock list, the ledger and the adjustment form in a browser against the demo back end.
 * The tests follow a product from its stock to its movements, open the ledger by a link, and
 * submit an adjustment whose first answer gets lost. Failures are set up with `demo.once` just
 * before the step that should meet them.
 */
import { expect, it } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { currentPagePath } from '@/core/page/top-page'
import { back, push, relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo, lostAnswer, offline } from '../../../tests/demo'
import { button, expectText, field, tap } from '../../../tests/screen'
import LedgerPage from '../ledger/list.page.vue'
import FormPage from './form.page.vue'
import StockPage from './list.page.vue'

const { signIn } = startApp({
  'pages-inventory/stock/form': FormPage,
  'pages-inventory/stock/list': StockPage,
  'pages-inventory/ledger/list': LedgerPage,
})

/**
 * The totals are told apart by position: the ledger must show the incoming quantity as the first
 * definition and the outgoing one as the second.
 */
const totalOf = (label: string) => page.getByRole('definition').nth(['入库(数量)', '出库(数量)'].indexOf(label))

it('opens the movements of a product from its stock, even if the product is disabled', async () => {
  const demo = connectDemo('01')
  signIn(demo, '01')
  await relaunch('/pages-inventory/stock/list')
  await expectText('￥48470.43')
  await page.getByPlaceholder('搜索名称').fill('荠菜')
  await userEvent.keyboard('{Enter}')
  await expectText('共 1 个品种')
  // The total value for all products must disappear once the list is narrowed to one.
  await expect.element(page.getByText('￥48470.43')).not.toBeInTheDocument()

  await tap('荠菜 的库存流水')
  await expect.element(totalOf('出库(数量)')).toHaveTextContent(/^-\d/)
  // Confirming the filters without a change must keep the product that came from the stock list.
  await tap(/^筛选/)
  await tap('确定')
  await expect.element(button('荠菜，移除')).toBeVisible()
  await tap('调整')
  await expectText('这个条件下还没有库存变动')
  // A sum without movements shows '-0': the outgoing total keeps its sign even at zero.
  await expect.element(totalOf('出库(数量)')).toHaveTextContent('-0')

  // Only the summary fails here, while the movements load. The list shows -933斤, the total shows a
  // dash until the retry.
  demo.once('app/inventory/ledger/summary', offline)
  await tap('荠菜，移除')
  await expectText('-933斤')
  await expect.element(totalOf('出库(数量)')).toHaveTextContent('—')
  await tap('加载失败，点此重试')
  await expect.element(totalOf('出库(数量)')).toHaveTextContent('-933')

  // Sorting doesn't change a sum, so the total must stay at -933 even with the summary request set
  // to fail.
  demo.once('app/inventory/ledger/summary', offline)
  await tap('数量')
  await expect.element(button('数量↓')).toBeVisible()
  await expect.element(totalOf('出库(数量)')).toHaveTextContent('-933')
})

// The product filter of a link only applies if the link's company is the user's present one.
// Otherwise the ledger opens unfiltered.
it.each([
  { company: '100101', chips: 1 },
  { company: '100102', chips: 0 }, // the user has switched companies since the link was made
])('opens a link to a product of the company $company with $chips filters', async ({ company, chips }) => {
  signIn(connectDemo('01'), '01')
  await relaunch(`/pages-inventory/ledger/list?productId=9008&productName=胡萝卜&company=${company}`)
  await expect.element(totalOf('出库(数量)')).toHaveTextContent(/^-\d/)
  expect(button('胡萝卜，移除').elements()).toHaveLength(chips)
})

// Each case gives what the user does between the two attempts: nothing, or a visit to another page
// and back.
it.each([
  ['at once', async () => {}],
  [
    'after a look elsewhere',
    async () => {
      await push('/pages-inventory/stock/list')
      await expectText(/^共 \d+ 个品种/)
      await back()
    },
  ],
])('adjusts the stock once if the count is sent again after a lost answer, %s', async (_, lookElsewhere) => {
  const demo = connectDemo('01')
  signIn(demo, '01')
  await relaunch('/pages-inventory/stock/form?productId=9008')
  const counted = field(/^实盘库存/)
  await counted.fill('20')
  await tap('请选择')
  await tap('正常损耗')
  // The user sees a network error and can't tell whether the adjustment arrived.
  demo.once('app/inventory/stock/adjust', lostAnswer)
  await tap('提交调整')
  await tap('提交')
  await expectText('网络连接失败，请检查网络后重试')

  // The form must survive the visit, since the next tap submits it without typing the count again.
  await lookElsewhere()
  await tap('提交调整')
  await tap('提交')
  // The second attempt is answered as a submission that was already received, not as a new
  // adjustment.
  await expectText('提交已收到，请在「库存台账」看当前状态')
  await expect.poll(currentPagePath).toBe('/pages-inventory/stock/list')
  // After the success, the form for the same product must start without the old count.
  await push('/pages-inventory/stock/form?productId=9008')
  await expectText(/^胡萝卜/)
  await expect.element(counted).toHaveValue('')
})
