import { expect, it } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { back, pageStack, push, relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo, cut, offline } from '../../../tests/demo'
import LedgerPage from '../ledger/list.page.vue'
import FormPage from './form.page.vue'
import StockPage from './list.page.vue'

const { signIn } = startApp({
  'pages-inventory/stock/form': FormPage,
  'pages-inventory/stock/list': StockPage,
  'pages-inventory/ledger/list': LedgerPage,
})

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
const moved = (label: string) => page.getByRole('definition').nth(['入库(数量)', '出库(数量)'].indexOf(label))

it('opens the movements of a product from its stock, even if the product is disabled', async () => {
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
  { company: '100102', chips: 0 }, // the user has switched companies since the link was made
])('opens a link to a product of the company $company with $chips filters', async ({ company, chips }) => {
  signIn(connectDemo('01'), '01')
  await relaunch(`/pages-inventory/ledger/list?productId=9008&productName=胡萝卜&company=${company}`)
  await expect.element(moved('出库(数量)')).toHaveTextContent(/^-\d/)
  expect(button('胡萝卜，移除').elements()).toHaveLength(chips)
})

it.each([
  ['at once', async () => {}],
  [
    'after a look elsewhere',
    async () => {
      await push('/pages-inventory/stock/list')
      await expect.element(page.getByText(/^共 \d+ 个品种/)).toBeVisible()
      await back()
    },
  ],
])('adjusts the stock once if the count is sent again after a lost answer, %s', async (_, lookElsewhere) => {
  const demo = connectDemo('01')
  signIn(demo, '01')
  await relaunch('/pages-inventory/stock/form?productId=9008')
  const counted = page.getByRole('group', { name: /^实盘库存/ }).getByRole('textbox')
  await counted.fill('20')
  await button('请选择').click()
  await button('正常损耗').click()
  demo.once('app/inventory/stock/adjust', cut)
  await button('提交调整').click()
  await button('提交').click()
  await expect.element(page.getByText('网络连接失败，请检查网络后重试')).toBeVisible()

  await lookElsewhere()
  await button('提交调整').click()
  await button('提交').click()
  await expect.element(page.getByText('提交已收到，请在「库存台账」看当前状态')).toBeVisible()
  await expect.poll(() => pageStack().at(-1)!.fullPath).toBe('/pages-inventory/stock/list')
  await push('/pages-inventory/stock/form?productId=9008')
  await expect.element(page.getByText(/^胡萝卜/).first()).toBeVisible()
  await expect.element(counted).toHaveValue('')
})
