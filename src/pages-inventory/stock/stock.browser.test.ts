import { expect, it } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo, offline } from '../../../tests/demo'
import LedgerPage from '../ledger/list.vue'
import StockPage from './list.vue'

const { signIn } = startApp({ 'pages-inventory/stock/list': StockPage, 'pages-inventory/ledger/list': LedgerPage })

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
const moved = (label: string) => page.getByRole('definition').nth(['入库(数量)', '出库(数量)'].indexOf(label))

it('leads from what is left of some goods to how that came about, also when they are switched off', async () => {
  const demo = connectDemo('01')
  signIn(demo, '01')
  await relaunch('/pages-inventory/stock/list')
  await expect.element(page.getByText('￥48470.43')).toBeVisible()
  await page.getByPlaceholder('搜索名称').fill('荠菜')
  await userEvent.keyboard('{Enter}')
  await expect.element(page.getByText('共 1 个品种')).toBeVisible()
  await expect.element(page.getByText('￥48470.43')).not.toBeInTheDocument()

  await button('荠菜 的库存流水').click()
  await expect.element(moved('出库(数量)')).toHaveTextContent(/^-\d/)
  await button(/^筛选/).click()
  await button('确定').click()
  await expect.element(button('荠菜，移除')).toBeVisible()
  await button('调整').click()
  await expect.element(page.getByText('这个条件下还没有库存变动')).toBeVisible()
  await expect.element(moved('出库(数量)')).toHaveTextContent('-0')

  demo.once('app/inventory/ledger/summary', offline)
  await button('荠菜，移除').click()
  await expect.element(page.getByText('-933斤')).toBeVisible()
  await expect.element(moved('出库(数量)')).toHaveTextContent('—')
  await button('加载失败，点此重试').click()
  await expect.element(moved('出库(数量)')).toHaveTextContent('-933')

  demo.once('app/inventory/ledger/summary', offline)
  await button('数量').click()
  await expect.element(button('数量↓')).toBeVisible()
  await expect.element(moved('出库(数量)')).toHaveTextContent('-933')
})

it.each([
  { company: '100101', chips: 1 },
  { company: '100102', chips: 0 }, // he has switched since the address was made
])('narrows the movements to goods of $company: $chips', async ({ company, chips }) => {
  signIn(connectDemo('01'), '01')
  await relaunch(`/pages-inventory/ledger/list?productId=9008&productName=胡萝卜&company=${company}`)
  await expect.element(moved('出库(数量)')).toHaveTextContent(/^-\d/)
  expect(button('胡萝卜，移除').elements()).toHaveLength(chips)
})
