/*
 * Runs the form with which a supplier quotes for a demand, from a new quote to the edit of an
 * existing one. The tests concern what can change under an open form: the unit, the linked
 * listing, the quoting company, the demand and the quote itself. They set this up by writing to
 * `demo.market`, by delaying or failing a single request, or by leaving the page and coming back
 * to restored input. A price belongs to its unit throughout, so a change of unit must not carry
 * the number over.
 */
import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { currentPagePath } from '@/core/page/top-page'
import { PURCHASE_STATUS } from '@/domain/purchase-const'
import { QUOTE_STATUS_CODE } from '@/domain/trade-const'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo, lateAnswer, refusing, serverError } from '../../../tests/demo'
import { button, dialogButton, expectText, expectToast, field, row, tap, wait } from '../../../tests/screen'
import CreatePage from './create.page.vue'

const PAGE = '/pages-trade/quote/create'

const { user, signIn } = startApp({ 'pages-trade/quote/create': CreatePage })

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  user.clear()
  demo = connectDemo()
  // A test may end with the form still open; this leaves it before the next one starts.
  await relaunch('/pages/index/index')
})

const quoteOf = (id: number) => demo.market.quotes.find((quote) => quote.id === id)

/**
 * Works only while the unit is 斤, and stays on the second tab, so callers go back to 报价信息 to see
 * the quantity.
 */
async function quoteIn(unit: string) {
  await tap('2.更多设置')
  await tap(row('销售单位与标价（选填）').getByRole('button', { name: '斤' }).first())
  await tap(dialogButton(unit))
}

/**
 * The dialog must be open before a listing in it can be tapped.
 */
async function link(variety: RegExp) {
  await tap(row('关联我的商品（选填）').getByRole('button').first())
  await expect.element(page.getByRole('dialog')).toBeVisible()
  await tap(dialogButton(variety))
}

it('quotes in boxes for a demand in 斤, and asks for the weight of a box', async () => {
  // With boxes of 20 斤, the remaining 800 斤 make 40 boxes. 40 × 44 = 1760, and the freight of 40
  // brings the total to 1800.
  demo.market.demands.find(({ id }) => id === 3001)!.remainingQuantity = 800
  signIn(demo, '06')
  await relaunch(`${PAGE}?purchaseId=3001`)
  await field('我的报价').fill('2.2')
  await quoteIn('箱')
  // 2.2 was a price per 斤, so it is cleared rather than taken as the price of a box.
  await expect.element(page.getByRole('textbox', { name: '标价' })).toHaveValue('')
  await page.getByRole('textbox', { name: '标价' }).fill('44')
  await tap('提交报价')
  await expect
    .element(row('销售单位与标价（选填）').getByRole('alert'))
    .toHaveTextContent('请填写「1 箱 = 多少公斤/斤」')

  await page.getByRole('textbox', { name: '1 箱的重量' }).fill('20')
  await tap('报价信息')
  await expectText('40箱')
  await tap('＋ 添加费用项')
  await tap('运费 平台标准')
  await field('运费/杂费（选填）').fill('40')
  await expectText('1800.00')
  await tap('提交报价')
  await expect.poll(currentPagePath).toBe('/pages/task/index')
  // The weight was typed as 20 斤 but is sent as a `unitRatio` of 10, in 公斤.
  expect(demo.market.quotes.at(-1)).toMatchObject({ quantity: 40, unit: '箱', unitRatio: 10, totalAmount: 1800 })
})

it('says that a demand for boxes can only be quoted in boxes', async () => {
  signIn(demo, '06')
  await relaunch(`${PAGE}?purchaseId=3004`)
  await tap('2.更多设置')
  await tap(row('销售单位与标价（选填）').getByRole('button', { name: '箱' }).first())
  await tap(dialogButton('斤'))
  await expectToast('这条需求按「箱」采购，只能用「箱」报价')
  await tap('报价信息')
  // The refused choice leaves the quantity in boxes.
  await expectText('200箱')
})

it('edits a quote only once all of it has loaded', async () => {
  // These values differ from what a new quote for this demand would hold. They must all survive
  // the edit, with only the price changed: 150 × 56 = 8400.
  const terms = { unitId: 4, unit: '箱', unitRatio: 10, quantity: 150, invoiceIncluded: 1 }
  Object.assign(quoteOf(3101)!, terms, { unitPrice: 57 })
  demo.market.listings.find(({ id }) => id === 2009)!.status = 'offline' // the quote is linked to this listing
  signIn(demo, '01')
  // Only the first request for the extras fails, so the retry completes the loading.
  demo.once('app/trade/quote/extras', serverError)
  await relaunch(`${PAGE}?quoteId=3101&purchaseId=3001`)
  await tap('重试')
  await expectText('150箱')
  // Checked at once, as the quote has loaded by now. A listing taken offline must not stand in the
  // way of editing a quote linked to it.
  expect(page.getByText('挂单不存在或已下架').query()).toBeNull()
  await field('我的报价').fill('56')
  await tap('保存报价')
  await expect.poll(() => quoteOf(3101)).toMatchObject({ ...terms, totalAmount: 8400 })
})

// Each of these requests is refused once. The page must not take a refusal for an empty result,
// and must recover on a retry.
it.each(['app/trade/unit/list', 'app/trade/quote/page', 'app/trade/quote/extras'])(
  'shows an error, not a missing demand, when %s is refused',
  async (path) => {
    signIn(demo, '01')
    demo.once(path, refusing('没有这个权限'))
    await relaunch(`${PAGE}?quoteId=3101&purchaseId=3001`)
    await expectText(/加载失败/)
    await tap('重试')
    await expect.element(button('保存报价')).toBeVisible()
  },
)

it('starts a new quote if the old one is not found', async () => {
  // Quote 3101 opens for '01' in other tests, but is not found for '06'.
  signIn(demo, '06')
  await relaunch(`${PAGE}?quoteId=3101&purchaseId=3001`)
  await expectText('没找到这条报价，已按新建处理')
  await expect.element(button('提交报价')).toBeVisible()
})

it('takes unit, price and pictures from the listing that was linked last', async () => {
  signIn(demo, '06')
  await relaunch(`${PAGE}?purchaseId=3001`)
  await field('我的报价').fill('2.7')
  // Holds back the details of the first listing until `arrive` is called, so that the second one
  // overtakes it.
  const late = lateAnswer()
  demo.once('app/trade/product/detail', late.answer)
  await link(/红富士 75/)
  await tap('提交报价')
  await expectText('关联的商品加载中，请稍候') // the user has not seen the price of the listing yet
  await link(/洛川红富士/)
  // The second listing is sold by the box, so 3000 斤 become 150 boxes of 20 斤.
  await expectText('150箱')
  await expect.element(field('我的报价')).toHaveValue('84')
  await expect.element(row('产品图片（选填）').getByRole('button', { name: '删除' }).first()).toBeVisible()
  late.arrive()
  // That nothing changes can't be waited for, so the late answer gets a moment in which it could
  // overwrite the price.
  await wait(100)
  await expect.element(field('我的报价')).toHaveValue('84')
})

it('unlinks the listing when the user chooses another company', async () => {
  signIn(demo, '01')
  await relaunch(`${PAGE}?purchaseId=3001`)
  // This user has more than one company and must settle on one before linking a listing.
  await tap('用这家企业报价')
  await link(/大白菜/)
  await expect.element(field('我的报价')).not.toHaveValue('')
  await tap('切换')
  await tap(/保定青垄禾/)
  await tap('用这家企业报价')
  await expectText('已切换报价企业，之前关联的商品已取消')
  await expectText('关联后自动带入该商品的主图和资质')
})

it('unlinks the listing of the current company when the user turns out to quote for another one', async () => {
  signIn(demo, '01')
  // While the list of companies is on its way, the form works with the current company, so a
  // listing can be linked that the final choice makes invalid.
  const late = lateAnswer()
  demo.once('app/auth/publish-tenants', late.answer)
  await relaunch(`${PAGE}?purchaseId=3002`)
  await link(/大白菜/)
  await expect.element(field('我的报价')).not.toHaveValue('')
  late.arrive()
  await tap(/保定青垄禾/)
  await tap('用这家企业报价')
  await expectText('已切换报价企业，之前关联的商品已取消')
})

it('shows what has changed in the demand before it sends a quote, and sends none once it is closed', async () => {
  const demand = demo.market.demands.find(({ id }) => id === 3001)!
  signIn(demo, '06')
  await relaunch(`${PAGE}?purchaseId=3001`)
  await field('我的报价').fill('2.7')
  // The buyer has closed the demand, changed it and published it again.
  Object.assign(demand, { quantity: 500, remainingQuantity: 500, unitId: 4, unit: '箱' })
  await tap('提交报价')
  await expectText(/采购数量：3000斤 → 500箱/)
  await tap('知道了')
  // The old price is cleared but still mentioned with its unit, so the supplier can work out the
  // new one.
  await expect.element(field('我的报价')).toHaveValue('')
  await expectText('单位已改，你填的是「2.7」元/斤')
  await field('我的报价').fill('54')
  demand.status = PURCHASE_STATUS.CLOSED
  await tap('提交报价')
  await expectToast('这条需求已停止报价')
  await expect.element(button('提交报价')).not.toBeInTheDocument()
  demand.status = PURCHASE_STATUS.OPEN
  await relaunch(`${PAGE}?purchaseId=3001`)
  // No price is typed this time: the 54 from before is restored, as the unit is still 箱, and 500 ×
  // 54 = 27000.
  await tap('提交报价')
  await expect.poll(currentPagePath).toBe('/pages/task/index')
  expect(demo.market.quotes.at(-1)).toMatchObject({ quantity: 500, unit: '箱', totalAmount: 27_000 })
})

it('sends a smaller quantity only once the supplier has seen it, if part of the demand is dealt meanwhile', async () => {
  const demand = demo.market.demands.find(({ id }) => id === 3001)!
  signIn(demo, '06')
  await relaunch(`${PAGE}?purchaseId=3001`)
  await field('我的报价').fill('2.7')
  // The total would drop without the supplier knowing. The first tap therefore only shows the
  // smaller quantity; the second sends it, with 1800 × 2.7 = 4860.
  demand.remainingQuantity = 1800
  await tap('提交报价')
  await expectText(/报价数量：3000斤 → 1800斤/)
  await tap('知道了')
  await tap('提交报价')
  await expect.poll(currentPagePath).toBe('/pages/task/index')
  expect(demo.market.quotes.at(-1)).toMatchObject({ quantity: 1800, totalAmount: 4860 })
})

it('restores a price only with the unit that it was for', async () => {
  signIn(demo, '06')
  await relaunch(`${PAGE}?purchaseId=3001`)
  await field('我的报价').fill('2.7')
  // Leaving and reopening the form makes it restore what was typed.
  await relaunch('/pages/index/index')
  Object.assign(
    demo.market.demands.find(({ id }) => id === 3001)!,
    { unitId: 4, unit: '箱' },
  )
  await relaunch(`${PAGE}?purchaseId=3001`)
  // The price returns together with 斤, not as 2.7 per 箱, and is then refused because the demand is
  // now in boxes.
  await expect.element(field('我的报价')).toHaveValue('2.7')
  await expect.element(page.getByText('元/斤', { exact: true }).first()).toBeVisible()
  await tap('提交报价')
  await expectToast('这条需求按「箱」采购，只能用「箱」报价')
})

it('shows the quantity that it will send, also after the demand has become limited', async () => {
  const demand = demo.market.demands.find(({ id }) => id === 3001)!
  demand.quantityMode = 2 // unlimited
  signIn(demo, '06')
  await relaunch(`${PAGE}?purchaseId=3001`)
  await field('我的报价').fill('3.2')
  await field('报价数量').fill('5000')
  await relaunch('/pages/index/index')
  Object.assign(demand, { quantityMode: 1, unitId: 2, unit: '公斤', quantity: 3000, remainingQuantity: 3000 })
  await relaunch(`${PAGE}?purchaseId=3001`)
  // The typed 5000 no longer counts: a limited demand sets the quantity, and 3000 公斤 are 6000 斤.
  // The total follows from it, 6000 × 3.2 = 19200.
  await expectText('6000斤')
  await expectText('19200.00')
})

it("shows a colleague's quantity with its own unit", async () => {
  demo.market.demands.find(({ id }) => id === 3001)!.quantityMode = 2
  signIn(demo, '01')
  await relaunch(`${PAGE}?quoteId=3101&purchaseId=3001`)
  await quoteIn('公斤')
  await page.getByRole('textbox', { name: '标价' }).fill('5')
  await tap('报价信息')
  await field('报价数量').fill('3000')
  // A colleague changes the stored quantity, which is in 斤, while this form is in 公斤. The message
  // must not show 4000 with the unit of the form, and the typed 3000 stays.
  quoteOf(3101)!.quantity = 4000
  await tap('保存报价')
  await expectText('现有 4000斤')
  await expect.element(field('报价数量')).toHaveValue('3000')
})

it('no longer changes a quote that was rejected meanwhile', async () => {
  signIn(demo, '01')
  await relaunch(`${PAGE}?quoteId=3101&purchaseId=3001`)
  await field('我的报价').fill('2.6')
  // The status changes after loading, so only the attempt to save reveals it. The form then offers
  // no further saving.
  quoteOf(3101)!.quoteStatus = QUOTE_STATUS_CODE.NOT_SELECTED
  await tap('保存报价')
  await expectText('这条报价未中选，不能再修改')
  await expect.element(button('需求详情')).toBeVisible()
  await expect.element(button('保存报价')).not.toBeInTheDocument()
})

// With a listing instead of a demand there is nothing to quote for, so the page passes the id on
// to the order form as `productId`.
it('opens the order form for a listing', async () => {
  signIn(demo, '02')
  await relaunch(`${PAGE}?listingId=2001`)
  await expect.poll(currentPagePath).toBe('/pages-trade/order/buy?productId=2001')
})
