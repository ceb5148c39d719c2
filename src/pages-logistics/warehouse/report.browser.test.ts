/*
 * Opens the report page on a demo backend and checks the figures it shows. The first test changes
 * the stock before the page opens, then switches periods and lets a request fail. The second one
 * reads the completion of documents per type.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { changeStock, findBatch } from '../../../demo-backend/warehouse/ledger'
import { startApp } from '../../../tests/app'
import { connectDemo, offline } from '../../../tests/demo'
import { button, expectText, tab, tap } from '../../../tests/screen'
import ReportPage from './report.page.vue'

const { signIn } = startApp({ 'pages-logistics/warehouse/report/index': ReportPage })

it('shows the total stock, and what has come in and left in a period', async () => {
  const demo = connectDemo('06')
  signIn(demo, '06')
  // Must run before the page opens. The odd 0.3 gives the totals below a decimal part.
  changeStock(demo.market, findBatch(demo.market, 6301), -0.3, { bizType: 2 })
  await relaunch('/pages-logistics/warehouse/report/index')
  await expectText('152999.7')
  await expectText('可用 112999.7 斤')
  await expectText('9000.3')

  await tap('全部')
  await expectText('162030')
  // Fails a single request, so that the tap on the retry text can succeed and make that text
  // disappear.
  demo.once('app/warehouse/admin/report', offline)
  await tap('近7天')
  await tap('加载失败，点此重试')
  await expect.element(page.getByText('近7天', { exact: true }).first()).toBeVisible()
  await expect.element(button('加载失败，点此重试')).not.toBeInTheDocument()
})

it('shows how many documents of each type are completed', async () => {
  signIn(connectDemo('25'), '25')
  await relaunch('/pages-logistics/warehouse/report/index')
  await expectText('入库单完成 60%（3 / 5）')
  await expectText('待处理 2')
  await tap(tab(/移库单/))
  await expectText('移库单完成 0%（0 / 1）')
  await expect.element(button('查看移库单明细')).toBeVisible()
})
