/*
 * Checks what a page does when the stock or the product changes after it has loaded. Each test
 * opens a page, changes the demo back end's data directly, and then goes on in the page. The
 * shared product `pears` starts each test with a stock of 500 and is the back end's own object, so
 * tests can both change it and read results from it.
 */
import { beforeEach, expect, it } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { dayText } from '@/core/format/days'
import { relaunch } from '@/platform/pages'
import { books } from '../../demo-backend/inventory/book'
import { type Product, sell } from '../../demo-backend/inventory/documents'
import { startApp } from '../../tests/app'
import { connectDemo } from '../../tests/demo'
import { button, expectText, field, tap } from '../../tests/screen'
import CheckForm from './check/form.page.vue'
import ProductList from './product/list.page.vue'
import SaleForm from './sale/form.page.vue'
import AdjustmentForm from './stock/form.page.vue'

// One clerk has a page open while another one changes the same stock book.

const { signIn } = startApp({
  'pages-inventory/check/form': CheckForm,
  'pages-inventory/product/list': ProductList,
  'pages-inventory/sale/form': SaleForm,
  'pages-inventory/stock/form': AdjustmentForm,
})

let demo: ReturnType<typeof connectDemo>
let pears: Product

// Each test gets a new demo back end, so `pears` must be looked up again: an object from an
// earlier one would no longer be what the pages show.
beforeEach(() => {
  demo = connectDemo()
  signIn(demo, '06')
  pears = books(demo.market).products.find(({ productCode }) => productCode === '10020102001')!
  pears.qty = 500
})

/**
 * Calls the back end's own `sell`, not a page or request, so the open page isn't told of the sale.
 * It sells under the company of the pears, dated today.
 */
function colleagueSells(qty: number) {
  const [saleDate, { tenantCode }] = [dayText(), pears]
  const colleague = { ...books(demo.market), tenantCode, name: '', time: saleDate, nextId: demo.market.nextId }
  sell(colleague, { saleDate, items: [{ productId: pears.id, qty, unitPrice: 2 }] })
}

// The page loaded 500, but the sale leaves 480. The first submission is refused, and the change is
// now shown as 490 − 480 = +10斤, with the stock still at 480. Only the count entered after that,
// 470, replaces it.
it('shows what was sold meanwhile before a count replaces the stock', async () => {
  await relaunch(`/pages-inventory/stock/form?productId=${pears.id}`)
  await field('实盘库存(斤)').fill('490')
  await tap('请选择')
  await tap('正常损耗')
  colleagueSells(20)
  await tap('提交调整')
  await tap('提交')
  await expectText('「皇冠梨」的账面库存刚有变化，请核对')
  await expectText('+10斤')
  expect(pears.qty).toBe(480)

  await field('实盘库存(斤)').fill('470')
  await tap('提交调整')
  await tap('提交')
  await expect.poll(() => pears.qty).toBe(470)
})

// The count of 479 is compared with the 480 left after the first sale, which gives -1. The second
// sale lowers the stock to 450, and submitting applies the difference: 450 − 1 = 449. Writing the
// count itself would undo the later sale of 30.
it('compares a count with the stock at the moment of counting', async () => {
  await relaunch('/pages-inventory/check/form')
  await tap('带入账面库存')
  await expectText('盘盈 0 项 · 盘亏 0 项')
  colleagueSells(20)
  await field('皇冠梨实盘').fill('479')
  await expectText('-1')
  colleagueSells(30)
  await tap('提交')
  await expect.poll(() => pears.qty).toBe(449)
})

it('shows the remaining stock if a sale exceeds it', async () => {
  await relaunch('/pages-inventory/sale/form')
  await tap('请选择省 / 市')
  for (const name of ['河北省', '保定市', '确认']) await tap(name)
  await tap('选择商品')
  await tap(/皇冠梨/)
  await expectText('当前库存 500斤')
  // 490 fits into the 500 that the page shows, but not into the 480 left after the colleague's
  // sale.
  await field('数量').fill('490')
  colleagueSells(20)
  await tap('提交登记')
  await expectText('当前库存 480斤')
})

it('saves only the fields of a product that the user has changed', async () => {
  await relaunch('/pages-inventory/product/list')
  await tap(/^修改 皇冠梨/)
  await field('规格').fill('30斤/袋')
  // Changes the name and the status behind the open form, which still holds the old values. If the
  // form sent every field, saving the spec would bring them back.
  Object.assign(pears, { productName: '雪花梨', status: '1' })
  await tap('保存')
  await expectText('已保存')
  expect(pears).toMatchObject({ productName: '雪花梨', spec: '30斤/袋', status: '1' })
})

// The search for 皇冠梨 would hide 甜玉米, so the new product can only become visible if saving drops
// the search.
it('clears the search to show a new product', async () => {
  await relaunch('/pages-inventory/product/list')
  await page.getByPlaceholder('搜索名称').fill('皇冠梨')
  await userEvent.keyboard('{Enter}')
  await expect.poll(() => button(/^修改/).elements().length).toBe(1)
  await tap('新建商品')
  await field('商品名称').fill('甜玉米')
  await tap('选择单位')
  await tap('斤')
  await tap('保存')
  await expect.element(button(/^修改 甜玉米/)).toBeVisible()
})
