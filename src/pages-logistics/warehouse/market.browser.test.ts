/*
 * Checks the market's warehouse reports in a browser: the message after a failure, the filter by
 * warehouse and the change of report. Expected counts are computed from the batches of the demo
 * market.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { batchesOf } from '../../../demo-backend/warehouse/ledger'
import { startApp } from '../../../tests/app'
import { connectDemo, offline } from '../../../tests/demo'
import { dialogButton, expectText, tab, tap } from '../../../tests/screen'
import MarketPage from './market.page.vue'

const { signIn } = startApp({ 'pages-logistics/warehouse/market/index': MarketPage })

const blame = '加载失败：请确认有市场仓储权限'

it('mentions missing permissions only if the back end has refused', async () => {
  const demo = connectDemo('10')
  signIn(demo, '10')
  // Fails the first load only, so 重试 gets the real report.
  demo.once('app/warehouse/market/report', offline)
  await relaunch('/pages-logistics/warehouse/market/index')
  await tap('重试')
  await expect.element(page.getByText(blame)).not.toBeInTheDocument()
  await expect.element(page.getByText('洛川红富士', { exact: true }).first()).toBeVisible()

  // The page stays open and loads again for the new user, whom the back end refuses.
  signIn(demo, '06')
  await expectText(blame)
})

it('filters by warehouse, and switches between the reports', async () => {
  const demo = connectDemo('10')
  signIn(demo, '10')
  await relaunch('/pages-logistics/warehouse/market/index')
  const batches = batchesOf(demo.market)
  await expectText(String(batches.length))

  await tap('全部仓库')
  await tap(dialogButton('1号冷藏库'))
  // Relies on the first batch being in 1号冷藏库, whose id it provides.
  await expectText(String(batches.filter(({ whId }) => whId === batches[0]!.whId).length))
  await tap(tab('出入库'))
  // This label belongs to the report 出入库 alone, so it proves the change.
  await expect.element(page.getByText('净增减', { exact: true }).first()).toBeVisible()
})
