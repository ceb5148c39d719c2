import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { formatYuanGrouped } from '@/core/format/numbers'
import { sumMoney } from '@/domain/money'
import DriverOrders from './driver/order.page.vue'
import MerchantOrders from './merchant/order.page.vue'
import { relaunch } from '@/platform/pages'
import { setStored } from '@/platform/storage'
import { waybillsOf } from '../../demo-backend/logistics/waybills'
import { startApp } from '../../tests/app'
import { connectDemo, offline } from '../../tests/demo'

const { user, signIn } = startApp({
  'pages-logistics/merchant/order/index': MerchantOrders,
  'pages-logistics/driver/order/index': DriverOrders,
})

let demo: ReturnType<typeof connectDemo>

beforeEach(() => {
  user.clear()
  demo = connectDemo()
})

const button = (name: string) => page.getByRole('button', { name, exact: true })
const said = (text: string) => expect.element(page.getByText(text, { exact: true }).first()).toBeVisible()

/** The 130 waybills of a regular shipper in this month, all carried by the same driver. */
const regular = () => waybillsOf(demo.market).filter(({ tenantCode }) => tenantCode === '100106')

it('adds up all waybills of a month, both for the shipper and for the driver', async () => {
  const sum = formatYuanGrouped(sumMoney(regular().map(({ freight }) => freight)))

  signIn(demo, '23')
  setStored('logistics_merchant_tab', 'monthly')
  demo.once('app/logistics/order/page', async (send) => {
    const answer = await (await send()).json()
    delete answer.data.total
    return Response.json(answer) // without a total, only a full page means that there are more
  })
  await relaunch('/pages-logistics/merchant/order/index')
  await said('本月运单：130 笔')
  await said(`共 130 笔 · ${sum}`)

  signIn(demo, '29')
  setStored('logistics_driver_tab', 'monthly')
  await relaunch('/pages-logistics/driver/order/index')
  await said('本月运单：130 笔')
  await said(sum.slice(1))
})

it('shows no monthly bill above search results', async () => {
  signIn(demo, '23')
  setStored('logistics_merchant_tab', 'monthly')
  await relaunch('/pages-logistics/merchant/order/index')
  await said('本月运单：130 笔')
  const search = page.getByPlaceholder('搜索货品名')
  await search.fill(regular()[0]!.orderNo)
  await expect.element(page.getByRole('heading', { name: /^\d+年\d+月$/ })).toBeVisible()
  expect(page.getByText('月结应付').elements()).toEqual([])
  await search.fill('')
  await said('本月运单：130 笔')
})

it('shows no sum until all waybills have loaded', async () => {
  signIn(demo, '23')
  await relaunch('/pages-logistics/merchant/order/index')
  await expect.element(button('月结单 130')).toBeVisible()
  demo.once('app/logistics/order/page', (send) => {
    demo.once('app/logistics/order/page', offline)
    return send()
  })
  await button('月结单 130').click()
  await said('运单未全部加载，下拉可重试')
  const scroller = document.querySelector('.scroller')!
  scroller.scrollTop = scroller.scrollHeight
  await said('本月运单：130 笔')
})

it('names the shipping company if the user has several', async () => {
  signIn(demo, '01')
  await relaunch('/pages-logistics/merchant/order/index')
  await said('青垄禾农产品')
})

it('refreshes the row and the counts on the tabs once the user has confirmed the delivery', async () => {
  signIn(demo, '06')
  await relaunch('/pages-logistics/merchant/order/index')
  await button('进行中 1').click()
  await button('确认送达').click()
  await said('核验卸货凭证无误后确认送达，运单即完结。')
  await button('确认送达').last().click()
  await said('暂无相关运单')
  await expect.element(button('进行中')).toBeVisible()
})

it('does not save the received amount if the freight has just changed', async () => {
  signIn(demo, '05')
  const waybill = demo.market.waybills.find(({ id }) => id === 5003)!
  await relaunch('/pages-logistics/driver/order/index')
  await button('录入实收金额').click()
  const amount = page.getByPlaceholder('请输入实际收到的金额')
  await expect.element(amount).toHaveValue('1600')
  waybill.freight = 1500
  await button('确认录入').click()
  await said('应付运费：￥1,600.00 → ￥1,500.00')
  await button('知道了').click()
  await expect.element(amount).toHaveValue('1500')
  expect(waybill.actualAmount).toBeUndefined()
})

it('saves the amount that the driver has received', async () => {
  signIn(demo, '05')
  await relaunch('/pages-logistics/driver/order/index')
  await button('录入实收金额').click()
  const amount = page.getByPlaceholder('请输入实际收到的金额')
  await expect.element(amount).toHaveValue('1600')
  await amount.fill('')
  await button('确认录入').click()
  await said('请输入正确的实收金额')
  await amount.fill('1580')
  await said('比应付少收 ￥20.00（抹零/折让）')
  await button('确认录入').click()
  await said('实收金额已录入')
  await button('修改实收金额').first().click()
  await expect.element(amount).toHaveValue('1580')
})
