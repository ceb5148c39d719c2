/*
 * Tests the waybill lists of shippers and drivers against a demo back end: monthly sums,
 * confirming deliveries and entering received amounts. Many tests change a waybill in demo.market
 * while the page is open, which stands for another person's edit. They then check both the screen
 * and the stored waybill, since a page can look right without having saved anything.
 */
import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { formatYuanGrouped } from '@/core/format/numbers'
import { sumMoney } from '@/domain/money'
import { relaunch } from '@/platform/pages'
import { setStored } from '@/platform/storage'
import { waybillsOf } from '../../demo-backend/logistics/waybills'
import { startApp } from '../../tests/app'
import { connectDemo, offline, lostAnswerThen } from '../../tests/demo'
import { button, dialogButton, expectHeading, expectText, expectToast, scrollToEnd, tap } from '../../tests/screen'
import DriverOrders from './driver/order.page.vue'
import MerchantOrders from './merchant/order.page.vue'

const { user, signIn } = startApp({
  'pages-logistics/merchant/order/index': MerchantOrders,
  'pages-logistics/driver/order/index': DriverOrders,
})

let demo: ReturnType<typeof connectDemo>

beforeEach(() => {
  user.clear()
  demo = connectDemo()
})

/** The 130 waybills of a regular shipper in this month, all carried by the same driver. */
const regular = () => waybillsOf(demo.market).filter(({ tenantCode }) => tenantCode === '100106')

it('adds up all waybills of a month, both for the shipper and for the driver', async () => {
  // The expected sum comes from the demo's own data, not from the page, so a list that stops
  // loading early shows up as a wrong total.
  const sum = formatYuanGrouped(sumMoney(regular().map(({ freight }) => freight)))

  signIn(demo, '23')
  // The stored tab makes the page open on the monthly list without a tap.
  setStored('logistics_merchant_tab', 'monthly')
  demo.once('app/logistics/order/page', async (send) => {
    const answer = await (await send()).json()
    delete answer.data.total
    return Response.json(answer) // without a total, the list loads pages until one is not full
  })
  await relaunch('/pages-logistics/merchant/order/index')
  await expectText('本月运单：130 笔')
  await expectText(`共 130 笔 · ${sum}`)

  signIn(demo, '29')
  setStored('logistics_driver_tab', 'monthly')
  await relaunch('/pages-logistics/driver/order/index')
  await expectText('本月运单：130 笔')
  // Compares the amount without its first character, the currency sign.
  await expectText(sum.slice(1))
})

it('shows no monthly bill above search results', async () => {
  signIn(demo, '23')
  setStored('logistics_merchant_tab', 'monthly')
  await relaunch('/pages-logistics/merchant/order/index')
  await expectText('本月运单：130 笔')
  const search = page.getByPlaceholder('搜索货品名')
  await search.fill(regular()[0]!.orderNo)
  // Waiting for the month heading shows that the results have replaced the monthly list. The next
  // check looks at the screen just once, so running it earlier could see the old state.
  await expectHeading(/^\d+年\d+月$/)
  expect(page.getByText('月结应付').elements()).toEqual([])
  await search.fill('')
  await expectText('本月运单：130 笔')
})

it('shows no sum until all waybills have loaded', async () => {
  signIn(demo, '23')
  await relaunch('/pages-logistics/merchant/order/index')
  await expect.element(button('月结单 130')).toBeVisible()
  // Lets the first page of waybills through and, while answering it, arranges for the following
  // request to fail. The list is then left half loaded, and a sum of it would be too low.
  demo.once('app/logistics/order/page', (send) => {
    demo.once('app/logistics/order/page', offline)
    return send()
  })
  await tap('月结单 130')
  await expect.element(page.getByText('运单未全部加载，下拉可重试', { exact: true }).first()).toBeVisible()
  // Scrolling to the end makes the list ask again for the page that failed.
  scrollToEnd()
  await expectText('本月运单：130 笔')
})

it('names the shipping company if the user has several', async () => {
  signIn(demo, '01')
  await relaunch('/pages-logistics/merchant/order/index')
  await expectText('青垄禾农产品')
})

it('refreshes the row and the counts on the tabs once the user has confirmed the delivery', async () => {
  signIn(demo, '06')
  await relaunch('/pages-logistics/merchant/order/index')
  await tap('进行中 1')
  await tap('确认送达')
  await expectText('核验卸货凭证无误后确认送达，运单即完结。')
  await tap(dialogButton('确认送达'))
  await expectText('暂无相关运单')
  await expect.element(button('进行中')).toBeVisible()
})

it('completes no waybill at a freight that the shipper has not seen', async () => {
  signIn(demo, '06')
  const waybill = demo.market.waybills.find(({ id }) => id === 5011)!
  // Set before the page opens, so that the dialog names the monthly bill and the freight.
  Object.assign(waybill, { paymentMethod: 'MONTHLY' })
  await relaunch('/pages-logistics/merchant/order/index')
  await tap('进行中 1')
  await tap('确认送达')
  await expectText(/本单运费 ￥40\.00 已计入企业月结账单/)
  waybill.freight = 66 // a colleague has changed it
  // The dialog still says ￥40.00. Confirming must not complete the waybill at ￥66.00 but report
  // the change, and only a second confirmation, which names the new freight, may go through.
  await tap(dialogButton('确认送达'))
  await expectText('运费：￥40.00 → ￥66.00')
  await tap('知道了')
  await tap('确认送达')
  await expectText(/本单运费 ￥66\.00 已计入企业月结账单/)
  expect(waybill.status).toBe('DELIVERED')
})

it('does not save the received amount if the freight has just changed', async () => {
  signIn(demo, '05')
  const waybill = demo.market.waybills.find(({ id }) => id === 5003)!
  await relaunch('/pages-logistics/driver/order/index')
  await tap('录入实收金额')
  const amount = page.getByPlaceholder('请输入实际收到的金额')
  await expect.element(amount).toHaveValue('1600')
  // The form was filled in from a freight of 1600. After the notice it must suggest 1500.
  waybill.freight = 1500
  await tap('确认录入')
  await expectText('应付运费：￥1,600.00 → ￥1,500.00')
  await tap('知道了')
  await expect.element(amount).toHaveValue('1500')
  // The tap on the button must not have stored either amount.
  expect(waybill.actualAmount).toBeUndefined()
})

it('saves the amount that the driver has received', async () => {
  signIn(demo, '05')
  await relaunch('/pages-logistics/driver/order/index')
  await tap('录入实收金额')
  const amount = page.getByPlaceholder('请输入实际收到的金额')
  await expect.element(amount).toHaveValue('1600')
  // An empty field must be refused with a message, not saved as 0.
  await amount.fill('')
  await tap('确认录入')
  await expectToast('请输入正确的实收金额')
  // 1600 due less 1580 received leaves the ￥20.00 that the hint names.
  await amount.fill('1580')
  await expectText('比应付少收 ￥20.00（抹零/折让）')
  await tap('确认录入')
  await expectText('实收金额已录入')
  await tap(button('修改实收金额').first())
  // On reopening, the form starts from the saved amount and no longer from the freight.
  await expect.element(amount).toHaveValue('1580')
})

it('saves the suggested amount, though another phone has just entered another one', async () => {
  signIn(demo, '05')
  const waybill = demo.market.waybills.find(({ id }) => id === 5003)!
  await relaunch('/pages-logistics/driver/order/index')
  await tap('录入实收金额')
  const amount = page.getByPlaceholder('请输入实际收到的金额')
  await expect.element(amount).toHaveValue(String(waybill.freight))
  // Unlike a changed freight, an amount entered elsewhere does not hold up the save: the one on
  // screen replaces it.
  waybill.actualAmount = 1500
  await tap('确认录入')
  // Polls the stored waybill, as the request is still under way after the tap.
  await expect.poll(() => waybill.actualAmount).toBe(waybill.freight)
  await expect.element(amount).not.toBeInTheDocument()
})

it('saves the amount on screen if another phone has changed it, though the first answer was lost', async () => {
  signIn(demo, '05')
  const waybill = demo.market.waybills.find(({ id }) => id === 5003)!
  await relaunch('/pages-logistics/driver/order/index')
  await tap('录入实收金额')
  await page.getByPlaceholder('请输入实际收到的金额').fill('1580')
  // The page learns only of a network failure, while the stored amount becomes 1500. The second
  // tap must therefore send 1580 again and not take the first attempt as done.
  demo.once(
    'app/logistics/order/payment',
    lostAnswerThen(() => (waybill.actualAmount = 1500)),
  )
  await tap('确认录入')
  await expectText('网络连接失败，请检查网络后重试')
  await tap('确认录入')
  await expectText('实收金额已录入')
  expect(waybill.actualAmount).toBe(1580)
})
