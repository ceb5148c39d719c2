/*
 * Checks the inventory home page when figures fail to load, when the company changes while another
 * page is on top, and when the user has no shop.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { back, push, relaunch } from '@/platform/pages'
import { startApp } from '../../tests/app'
import { connectDemo, offline } from '../../tests/demo'
import { button, expectText, tap } from '../../tests/screen'
import HomePage from './index.page.vue'

const { signIn } = startApp({ 'pages-inventory/index/index': HomePage })

const HOME = '/pages-inventory/index/index'
/**
 * A figure is found by its position, so these labels must stand in the order in which the page
 * shows them.
 */
const figure = (label: string) => page.getByRole('definition').nth(['今日进货', '今日销售', '在库品种'].indexOf(label))

it('shows neither 0 for figures that failed to load, nor the figures of another company', async () => {
  const demo = connectDemo('01')
  signIn(demo, '01')
  demo.once('app/inventory/stock/summary', offline)
  demo.once('app/inventory/ledger/list', offline)
  await relaunch(HOME)
  await expect.element(figure('在库品种')).toHaveTextContent('—')
  await tap(/点此重试/)
  await expect.element(figure('在库品种')).toHaveTextContent('28')

  // The summary fails for company 03 as well. The 28 of company 01 must give way to a dash, and
  // the retry then brings a real 0.
  demo.once('app/inventory/stock/summary', offline)
  await push('/pages-user/tenant-switch/index')
  signIn(demo, '03')
  await back()
  await expectText('还没有进货或销售记录')
  await expect.element(figure('在库品种')).toHaveTextContent('—')
  await tap(/点此重试/)
  await expect.element(figure('在库品种')).toHaveTextContent('0')
})

it('tells users without a shop why they have no stock book', async () => {
  const demo = connectDemo('12')
  signIn(demo, '12')
  await relaunch(HOME)
  await expect.element(button('重试')).toBeVisible()
  // The reason may appear more than once, and the assertion needs a single element.
  await expect.element(page.getByText('进销存仅对入驻商户开放', { exact: true }).first()).toBeVisible()
  await expect.element(page.getByText('进货登记')).not.toBeInTheDocument()
})
