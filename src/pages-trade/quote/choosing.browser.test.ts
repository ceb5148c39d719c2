/*
 * Runs the list and detail pages on which a buyer compares quotes and chooses one. The common
 * thread is that a choice holds only for what the buyer has seen: if price, terms or number of
 * quotes change before the confirmation, the page shows the difference and chooses nothing until
 * the buyer asks again. The tests cause such changes by writing to `demo.market` between two taps,
 * so the order of the steps matters. Quote status 1 stands for a quote still open, 2 for the
 * chosen one and 3 for one not chosen.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { closePurchase } from '@/api/purchases'
import { currentPagePath } from '@/core/page/top-page'
import { createErrand } from '@/core/request/errand'
import { back, relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo, lostAnswer } from '../../../tests/demo'
import { button, expectText, tap } from '../../../tests/screen'
import DetailPage from './detail.page.vue'
import ListPage from './list.page.vue'

const { user, signIn } = startApp({ 'pages-trade/quote/list': ListPage, 'pages-trade/quote/detail': DetailPage })

let demo: ReturnType<typeof connectDemo>

beforeEach(() => {
  user.clear()
  demo = connectDemo()
  // '02' acts for the buyer of demand 3001; tests about other buyers sign in again.
  signIn(demo, '02')
})
// Two tests replace the interval functions; without this they would stay replaced in the tests
// that follow.
afterEach(() => void vi.useRealTimers())

const SUPPLIER = '丰屿湾琼亚南菜商行'
/**
 * Returns the object held by the demo market, not a copy, so assigning to it changes the quote
 * itself.
 */
const quoteOf = (quoteId: number) => demo.market.quotes.find(({ id }) => id === quoteId)!

it('counts a quote as read once it was opened', async () => {
  await relaunch('/pages-trade/quote/list?purchaseId=3001')
  await expectText('共 2家 报价 · 1条未读')
  await tap(SUPPLIER)
  await expectText('琼亚南菜 的报价')
  await back()
  await expectText('共 2家 报价')
})

// A quote can be chosen by marking it in the list or from its own page; both ways must make the
// same check.
it.each([
  { where: 'list', open: ['选供应商', SUPPLIER] },
  { where: 'detail', open: [SUPPLIER] },
])('accepts no price that the buyer has not seen, in the $where', async ({ open }) => {
  await relaunch('/pages-trade/quote/list?purchaseId=3001')
  for (const name of open) await tap(name)
  await tap('选定成交')
  // The dialog is already open with 2.75, so the confirmation is for a price that no longer holds.
  quoteOf(3102).unitPrice = 2.9 // the supplier has just changed the price
  await tap('确定')
  await expectText(/单价：￥2\.75\/斤 → ￥2\.90\/斤/)
  expect(quoteOf(3102).quoteStatus).toBe(1)

  await tap('知道了')
  await tap('选定成交')
  await tap('确定')
  // From either page the buyer ends up on the list, where the order can be opened.
  await expect.poll(currentPagePath).toBe('/pages-trade/quote/list?purchaseId=3001')
  await expect.element(button('查看订单')).toBeVisible()
  // Choosing 3102 also settles the other quote, 3101, as not chosen.
  expect([3101, 3102].map((id) => quoteOf(id).quoteStatus)).toEqual([3, 2])
})

it('names the buying company, whichever company the user acts for', async () => {
  demo.market.demands.find(({ id }) => id === 3001)!.tenantCode = '100102'
  signIn(demo, '01')
  await relaunch('/pages-trade/quote/list?purchaseId=3001')
  await expectText('我方：保定青垄禾农产品有限公司')
  await tap(SUPPLIER)
  await expectText('我方：青垄禾农产品')
})

it('shows a price that has changed since the buyer marked the quote, and asks with the new one', async () => {
  // Must run before the page opens, so that its refresh interval is the fake one. Timeouts stay
  // real, because waiting for texts depends on them.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await relaunch('/pages-trade/quote/list?purchaseId=3001')
  for (const name of ['选供应商', SUPPLIER]) await tap(name)
  // Both fields change together, as 800 × 2.9 = 2320.
  Object.assign(quoteOf(3102), { unitPrice: 2.9, totalAmount: 2320 })
  vi.advanceTimersByTime(60_000)
  await expectText(/￥2\.90/)
  await tap('选定成交')
  // The refreshed list already shows 2.90, but the quote was marked at 2.75, so the difference is
  // shown before the question is asked.
  await expectText(/单价：￥2\.75\/斤 → ￥2\.90\/斤/)
  await tap('知道了')
  await tap('选定成交')
  await expectText(/单价：￥2.90\/斤\s总价：￥2320.00/)
  await tap('确定')
  await expect.element(button('查看订单')).toBeVisible()
})

it('shows that a colleague has closed the demand', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await relaunch('/pages-trade/quote/list?purchaseId=3001')
  await expect.element(button('选供应商')).toBeVisible()
  // Calls the API directly, so the open page learns of it only through its next refresh.
  await closePurchase(3001, createErrand())
  vi.advanceTimersByTime(60_000)
  await expect.element(page.getByText('已关闭', { exact: true }).first()).toBeVisible()
  await expect.element(button('再次发布')).toBeVisible()
})

it('rejects no quote that the buyer has not seen', async () => {
  await relaunch('/pages-trade/quote/list?purchaseId=3001')
  for (const name of ['选供应商', SUPPLIER, '选定成交']) await tap(name)
  // Another seller's quote arrives during the confirmation. Choosing 3102 now would reject it
  // unseen.
  demo.market.quotes.push({ ...quoteOf(3102), id: 99, sellerTenantCode: '100103', unitPrice: 2.5 })
  await tap('确定')
  await expectText('报价：2 条 → 3 条')
  await tap('知道了')
  await expectText(/￥2\.50/)
  expect(quoteOf(3102).quoteStatus).toBe(1)
})

it('accepts no quote whose terms have changed since the buyer read it', async () => {
  Object.assign(quoteOf(3101), { invoiceIncluded: 1, deliveryDays: 1 })
  await relaunch('/pages-trade/quote/detail?quoteId=3101')
  await tap('选定成交')
  // The price stays the same, which shows that other terms are compared too.
  Object.assign(quoteOf(3101), { invoiceIncluded: 0, deliveryDays: 20 })
  await tap('确定')
  await expectText(/是否含票：含票 → 不含票/)
  await expectText(/交货天数：1 天 → 20 天/)
  expect(quoteOf(3101).quoteStatus).toBe(1)
})

it('offers to open the order, and to publish the demand again, once a quote is chosen', async () => {
  await relaunch('/pages-trade/quote/list?purchaseId=3001')
  await tap('选供应商')
  await tap('选定成交')
  await expectText('请先选择一家')
  await tap(SUPPLIER)
  await tap('选定成交')
  await expectText(new RegExp(`确定选「${SUPPLIER}」吗？其余报价将自动置为未中选。`))
  await tap('确定')
  await expectText('未中选')
  await expect.element(button('再次发布')).toBeVisible()
  await tap('查看订单')
  // Read only now, since the order comes into being with the choice.
  const { orderId } = quoteOf(3102)
  await expect.poll(currentPagePath).toBe(`/pages-trade/order/detail?id=${orderId}&view=buy`)
})

it('compares prices per box and per 斤, and orders what was offered', async () => {
  // 40 boxes at 44 plus 40 freight make 1800, and so do 800 斤 at 2.25. With equal totals only the
  // unit price can decide: a box of 20 斤 at 44 is 2.20 per 斤, so the boxes come first although 44
  // is the larger number.
  const boxes = { unitId: 4, unit: '箱', unitRatio: 10, quantity: 40, unitPrice: 44, freightAmount: 40 }
  Object.assign(quoteOf(3101), { ...boxes, totalAmount: 1800 })
  Object.assign(quoteOf(3102), { quantity: 800, unitPrice: 2.25, totalAmount: 1800 })
  await relaunch('/pages-trade/quote/list?purchaseId=3001')
  await tap('价格')
  const first = page.getByRole('article').first()
  await expect.element(first).toHaveTextContent(/青垄禾.*￥44.00\/箱.*最低价/)

  await tap('选供应商')
  await tap(first.getByRole('button'))
  await tap('选定成交')
  await tap('确定')
  await expect.element(button('查看订单')).toBeVisible()
  const { amount, items } = demo.market.orders.at(-1)!
  // The order keeps 40 箱 and is not converted to 800 斤.
  expect([amount, items[0]!.quantity, items[0]!.unit]).toEqual([1800, 40, '箱'])
})

it('lets the buyer choose further quotes for an unlimited demand', async () => {
  signIn(demo, '28')
  await relaunch('/pages-trade/quote/list?purchaseId=3008')
  await tap('选供应商')
  await tap('丰屿湾庆岭葱姜蒜商行')
  await tap('选定成交')
  // The price follows the question directly: nothing is said about rejecting the other quotes,
  // because an unlimited demand stays open to them.
  await expectText(/^确定选「丰屿湾庆岭葱姜蒜商行」吗？\s单价/)
  await tap('确定')
  await expectText('部分成交')
  await tap('选供应商')
  await tap('选定成交') // the supplier that was chosen before is still marked
  await expectText('这家已选定，请另选一家')
})

it('shows which quote is chosen, though the answer was lost', async () => {
  signIn(demo, '28')
  await relaunch('/pages-trade/quote/list?purchaseId=3008')
  await tap('选供应商')
  await tap('丰屿湾庆岭葱姜蒜商行')
  // Set up before the confirmation, as it applies to the next call of this path only. The expected
  // status can't come from that answer, so the page has to find it out in another way.
  demo.once('app/trade/quote/select', lostAnswer)
  await tap('选定成交')
  await tap('确定')
  await expectText('部分成交')
})

it('keeps a demand on screen after the buyer has closed it, and lets the buyer choose another one', async () => {
  // No demand is given in the address, so the page starts with one of its own choice and the buyer
  // switches.
  await relaunch('/pages-trade/quote/list')
  await tap('选择需求 水洗大姜')
  await tap(/^硬粉西红柿/)
  await expectText('共 2家 报价 · 1条未读')
  // The demand now has three quotes, and a fourth arrives while the dialog is open, so the first
  // confirmation closes nothing.
  demo.market.quotes.push({ ...quoteOf(3102), id: 99 })
  await tap('关闭需求')
  await expectText(/已收到 3 条报价，关闭后这些报价将失效。/)
  demo.market.quotes.push({ ...quoteOf(3102), id: 98 })
  await tap('确定')
  await expectText('报价：3 条 → 4 条')
  await tap('知道了')
  await tap('关闭需求')
  await tap('确定')
  await expect.element(page.getByText('已关闭', { exact: true }).first()).toBeVisible()
  await expect.element(button('选择需求 硬粉西红柿')).toBeVisible()
  await expect.element(button('再次发布')).toBeVisible()
})
