import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { batchesOf } from '../../../demo-backend/warehouse/ledger'
import { startApp } from '../../../tests/app'
import { connectDemo, offline } from '../../../tests/demo'
import MarketPage from './market.page.vue'

const { signIn } = startApp({ 'pages-logistics/warehouse/market/index': MarketPage })

const said = (text: string) => expect.element(page.getByText(text, { exact: true }).first()).toBeVisible()
const blame = '加载失败：请确认有市场仓储权限'

it('mentions missing permissions only if the back end has refused', async () => {
  const demo = connectDemo('10')
  signIn(demo, '10')
  demo.once('app/warehouse/market/report', offline)
  await relaunch('/pages-logistics/warehouse/market/index')
  await page.getByRole('button', { name: '重试' }).click()
  await expect.element(page.getByText(blame)).not.toBeInTheDocument()
  await said('洛川红富士')

  signIn(demo, '06')
  await said(blame)
})

it('filters by warehouse, and switches between the reports', async () => {
  const demo = connectDemo('10')
  signIn(demo, '10')
  await relaunch('/pages-logistics/warehouse/market/index')
  const batches = batchesOf(demo.market)
  await said(String(batches.length))

  await page.getByRole('button', { name: '全部仓库' }).click()
  await page.getByRole('dialog').getByRole('button', { name: '1号冷藏库' }).click()
  await said(String(batches.filter(({ whId }) => whId === batches[0]!.whId).length))
  await page.getByRole('tab', { name: '出入库' }).click()
  await said('净增减')
})
