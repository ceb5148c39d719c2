/*
 * Drives the inventory forms in a browser through detours that could lose the user's input:
 * creating a product elsewhere, a failed request, cancelling, and midnight. Before each test a
 * demo is connected, company 06 signs in and the home page becomes the bottom of the page stack.
 * The forms are pushed on top of it, so going back has a target.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { createInventoryProduct } from '@/api/inventory'
import { dayText } from '@/core/format/days'
import { currentPagePath } from '@/core/page/top-page'
import { createErrand } from '@/core/request/errand'
import { back, pageStack, push, relaunch } from '@/platform/pages'
import { books } from '../../demo-backend/inventory/book'
import { startApp } from '../../tests/app'
import { connectDemo, offline } from '../../tests/demo'
import { button, dialogButton, expectText, expectToast, field, tap } from '../../tests/screen'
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

it('keeps the count while the user creates a missing product, and after a failed request', async () => {
  await push('/pages-inventory/check/form')
  await tap('带入账面库存')
  await field('皇冠梨实盘').fill('10')
  await expectText('盘盈 0 项 · 盘亏 1 项')

  await tap('添加一行')
  await tap('选择商品')
  await tap(dialogButton('商品管理'))
  await expect.poll(currentPagePath).toContain('product/list')
  const product = {
    productName: '冬枣',
    unit: '箱',
    spec: '',
    defaultOrigin: '',
    categoryId: null,
    grade: '',
    status: '0',
  }
  // The product is created through the API while the product list covers the form. After back(),
  // the picker must offer 冬枣 without being reopened.
  await createInventoryProduct({ ...product, productCode: '' }, createErrand())
  await back()
  await tap(/冬枣/)
  // A new product has no stock, hence the 0. The emptied field must be refused, since Number('')
  // would turn it into a count of 0.
  await expect.element(field('冬枣实盘')).toHaveValue('0')
  await field('冬枣实盘').fill('')
  await tap('提交')
  await expectToast('请填写实盘库存数量')

  await field('冬枣实盘').fill('6')
  await tap('盘点历史')
  await tap('新建盘点单')
  // Two pages are home and the form: 新建盘点单 must return to the open form, not stack a second one.
  await expect.poll(() => pageStack().length).toBe(2)
  // One request fails; the enabled button shows that the attempt is over and the form can be sent
  // again.
  demo.once('app/inventory/check', offline)
  await tap('提交')
  await expect.element(button('提交')).toBeEnabled()
  await tap('重新带入账面库存')
  await tap(dialogButton('取消'))
  await expect.element(field('皇冠梨实盘')).toHaveValue('10')
  await tap('提交')
  await expect.poll(() => books(demo.market).products.find(({ productName }) => productName === '冬枣')!.qty).toBe(6)
})

it('warns about a price below cost, and asks before the sale is discarded', async () => {
  await push('/pages-inventory/sale/form')
  await tap('选择商品')
  await tap(/皇冠梨/)
  await expectText(/^当前库存 [\d.]+斤$/)
  await field('销售单价（元）').fill('0.1')
  await expectText('销售单价低于成本单价，确认一下是不是录错了')
  // The warning about the price stays within the form and opens no dialog.
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  await tap('取消')
  await tap('继续编辑')
  await expect.element(field('销售单价（元）')).toHaveValue('0.1')
  await tap('取消')
  await tap('放弃')
  await expect.poll(currentPagePath).toBe('/pages/index/index')
})

it('moves the date of an untouched form on after midnight, but not that of one with values', async () => {
  const tonight = Date.now()
  const tomorrow = tonight + 24 * 3_600_000
  const [evening, morning] = [dayText(), dayText(new Date(tomorrow))]
  // The second round chooses a product before the clock moves, which ties the form to its date.
  for (const isBegun of [false, true]) {
    await push('/pages-inventory/sale/form')
    if (isBegun) {
      await tap('选择商品')
      await tap(/皇冠梨/)
    }
    await expectText(evening)
    vi.setSystemTime(tomorrow)
    // Moving the clock fires no event, so the return of the user to the page has to be simulated.
    document.dispatchEvent(new Event('visibilitychange'))
    await expectText(isBegun ? evening : morning)
    // The next round must start on the first day again.
    vi.setSystemTime(tonight)
    await relaunch('/pages/index/index')
  }
})
