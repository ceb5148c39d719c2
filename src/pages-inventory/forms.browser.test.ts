import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { createInventoryProduct } from '@/api/inventory'
import { dayText } from '@/core/format/days'
import { createErrand } from '@/core/request/errand'
import { back, pageStack, push, relaunch } from '@/platform/pages'
import { startApp } from '../../tests/app'
import { connectDemo, offline } from '../../tests/demo'
import { books } from '../../demo-backend/inventory/book'
import CheckForm from './check/form.page.vue'
import CheckList from './check/list.page.vue'
import ProductList from './product/list.page.vue'
import SaleForm from './sale/form.page.vue'

const { signIn } = startApp({
  'pages-inventory/check/form': CheckForm,
  'pages-inventory/check/list': CheckList,
  'pages-inventory/product/list': ProductList,
  'pages-inventory/sale/form': SaleForm,
})

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  demo = connectDemo()
  signIn(demo, '06')
  await relaunch('/pages/index/index')
})

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).last()
const field = (name: string) => page.getByRole('group', { name, exact: true }).getByRole('textbox').last()
const sees = (text: string | RegExp) => expect.element(page.getByText(text, { exact: true }).last()).toBeVisible()
const top = () => pageStack().at(-1)!.fullPath

it('keeps the count while the user creates a missing product, and after a failed request', async () => {
  await push('/pages-inventory/check/form')
  await button('带入账面库存').click()
  await field('皇冠梨实盘').fill('10')
  await sees('盘盈 0 项 · 盘亏 1 项')

  await button('添加一行').click()
  await button('选择商品').click()
  await page.getByRole('dialog').getByRole('button', { name: '商品管理' }).click()
  await expect.poll(top).toContain('product/list')
  const product = {
    productName: '冬枣',
    unit: '箱',
    spec: '',
    defaultOrigin: '',
    categoryId: null,
    grade: '',
    status: '0',
  }
  await createInventoryProduct({ ...product, productCode: '' }, createErrand())
  await back()
  await button(/冬枣/).click()
  await expect.element(field('冬枣实盘')).toHaveValue('0')
  await field('冬枣实盘').fill('')
  await button('提交').click()
  await sees('请填写实盘库存数量')

  await field('冬枣实盘').fill('6')
  await button('盘点历史').click()
  await button('新建盘点单').click()
  await expect.poll(() => pageStack().length).toBe(2)
  demo.once('app/inventory/check', offline)
  await button('提交').click()
  await expect.element(button('提交')).toBeEnabled()
  await button('重新带入账面库存').click()
  await page.getByRole('dialog').getByRole('button', { name: '取消' }).click()
  await expect.element(field('皇冠梨实盘')).toHaveValue('10')
  await button('提交').click()
  await expect.poll(() => books(demo.market).products.find(({ productName }) => productName === '冬枣')!.qty).toBe(6)
})

it('warns about a price below cost, and asks before the sale is discarded', async () => {
  await push('/pages-inventory/sale/form')
  await button('选择商品').click()
  await button(/皇冠梨/).click()
  await sees(/^当前库存 [\d.]+斤$/)
  await field('销售单价（元）').fill('0.1')
  await sees('销售单价低于成本单价，确认一下是不是录错了')
  await button('取消').click()
  await button('继续编辑').click()
  await expect.element(field('销售单价（元）')).toHaveValue('0.1')
  await button('取消').click()
  await button('放弃').click()
  await expect.poll(top).toBe('/pages/index/index')
})

it('moves the date of an untouched form on after midnight, but not that of one with values', async () => {
  const tonight = Date.now()
  const tomorrow = tonight + 24 * 3_600_000
  const [evening, morning] = [dayText(), dayText(new Date(tomorrow))]
  for (const isBegun of [false, true]) {
    await push('/pages-inventory/sale/form')
    if (isBegun) {
      await button('选择商品').click()
      await button(/皇冠梨/).click()
    }
    await expect.element(page.getByText(evening)).toBeVisible()
    vi.setSystemTime(tomorrow)
    document.dispatchEvent(new Event('visibilitychange'))
    await expect.element(page.getByText(isBegun ? evening : morning)).toBeVisible()
    vi.setSystemTime(tonight)
    await relaunch('/pages/index/index')
  }
})
