import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { change, findBatch } from '../../../demo-backend/warehouse/ledger'
import { startApp } from '../../../tests/app'
import { connectDemo, offline } from '../../../tests/demo'
import ReportPage from './report.page.vue'

const { signIn } = startApp({ 'pages-logistics/warehouse/report/index': ReportPage })

const button = (name: string) => page.getByRole('button', { name, exact: true })
const said = (text: string) => expect.element(page.getByText(text, { exact: true }).first()).toBeVisible()

it('shows the total stock, and what has come in and left in a period', async () => {
  const demo = connectDemo('06')
  signIn(demo, '06')
  change(demo.market, findBatch(demo.market, 6301), -0.3, { bizType: 2 })
  await relaunch('/pages-logistics/warehouse/report/index')
  await said('152999.7')
  await said('可用 112999.7 斤')
  await said('9000.3')

  await button('全部').click()
  await said('162030')
  demo.once('app/warehouse/admin/report', offline)
  await button('近7天').click()
  await button('加载失败，点此重试').click()
  await said('近7天')
  await expect.element(button('加载失败，点此重试')).not.toBeInTheDocument()
})

it('shows how many documents of each type are completed', async () => {
  signIn(connectDemo('25'), '25')
  await relaunch('/pages-logistics/warehouse/report/index')
  await said('入库单完成 60%（3 / 5）')
  await said('待处理 2')
  await page.getByRole('tab', { name: /移库单/ }).click()
  await said('移库单完成 0%（0 / 1）')
  await expect.element(button('查看移库单明细')).toBeVisible()
})
