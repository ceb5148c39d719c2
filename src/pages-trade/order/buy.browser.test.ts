import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo, lostAnswer, lateAnswer } from '../../../tests/demo'
import { button, expectHeading, expectText, expectToast, field, tap, wait } from '../../../tests/screen'
import BuyPage from './buy.page.vue'

const PAGE = '/pages-trade/order/buy'

const { user, signIn } = startApp({ 'pages-trade/order/buy': BuyPage })

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  user.clear()
  demo = connectDemo()
  await relaunch('/pages/index/index')
  localStorage.removeItem('formDrafts') // from the previous test
})

afterEach(() => void vi.useRealTimers())

const placed = () => demo.market.orders.filter(({ id }) => id > 100_000)

it('resets the quantity when the unit changes, and converts the price by weight', async () => {
  signIn(demo, '02')
  await relaunch(`${PAGE}?listingId=2001`)
  await expect.element(field('采购数量（斤）')).toHaveValue('500')
  await field('采购数量（斤）').fill('1000')
  await tap('斤')
  await expect.element(field('采购数量（斤）')).toHaveValue('1000')

  await tap('袋')
  await expect.element(field('采购数量（袋）')).toHaveValue('10')
  await expectText('28.00')
  await expectText('280.00')
})

it('clears a quantity in 斤 when the goods are sold in boxes by now', async () => {
  signIn(demo, '02')
  const listing = demo.market.listings.find(({ id }) => id === 2001)!
  await relaunch(`${PAGE}?productId=2001`)
  await field('采购数量（斤）').fill('600')
  Object.assign(listing, { unitId: 4, unit: '箱', baseUnitRatio: 10, minQty: 5 })
  await tap('提交采购单')
  await tap('知道了')
  await expect.element(field('采购数量（箱）')).toHaveValue('')
  await expectText('单位已改，你填的是「600」斤')
  await tap('提交采购单')
  await expectToast('请填写采购数量')

  await field('采购数量（箱）').fill('60')
  await relaunch('/pages/index/index')
  Object.assign(listing, { unitId: 5, unit: '袋', baseUnitRatio: 25 })
  await relaunch(`${PAGE}?productId=2001`)
  await expect.element(field('采购数量（袋）')).toHaveValue('')
  await expectText('单位已改，你填的是「60」箱')
  expect(placed()).toEqual([])
})

it('keeps a typed address when the default one loads later', async () => {
  signIn(demo, '02')
  const late = lateAnswer()
  demo.once('app/shop/address/default', late.answer)
  await relaunch(`${PAGE}?productId=2001`)
  await field('收货地址（选填）').fill('西门')
  late.arrive()
  await wait(100)
  await expect.element(field('收货地址（选填）')).toHaveValue('西门')
})

it('orders once and to the default address, despite a quick tap and a lost answer', async () => {
  signIn(demo, '02')
  const late = lateAnswer()
  demo.once('app/shop/address/default', late.answer)
  demo.once('app/trade/order/quote', lostAnswer)
  await relaunch(`${PAGE}?productId=2001`)
  await tap('提交采购单')
  late.arrive()
  await expectText('网络连接失败，请检查网络后重试')
  await tap('提交采购单')
  await expectText(/提交已收到/)
  expect(placed()).toMatchObject([{ deliveryAddr: expect.stringContaining('石家庄市') }])
})

it('orders once, though the form is submitted again while the default address is loading', async () => {
  signIn(demo, '02')
  demo.once('app/shop/address/default', lateAnswer().answer)
  await relaunch(`${PAGE}?productId=2001`)
  await expect.element(button('提交采购单')).toBeVisible()
  const submitButton = button('提交采购单').element() as HTMLElement
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  submitButton.click()
  await vi.advanceTimersByTimeAsync(3000)
  submitButton.click()
  await vi.advanceTimersByTimeAsync(2000)
  await expectText('采购单已提交')
  await vi.advanceTimersByTimeAsync(3000)
  vi.useRealTimers()
  await wait(300)
  expect(placed()).toHaveLength(1)
})

it('places no order before the buying company is known', async () => {
  signIn(demo, '01')
  const late = lateAnswer()
  demo.once('app/auth/publish-tenants', late.answer)
  await relaunch(`${PAGE}?productId=2014`)
  await tap('提交采购单')
  await expectText('采购企业加载中，请稍候')
  late.arrive()
  await expect.element(button('用这家企业采购')).toBeVisible()
  expect(placed()).toEqual([])
})

it('places no order before the buyer has seen changed goods and prices', async () => {
  signIn(demo, '02')
  await relaunch(`${PAGE}?productId=2001`)
  await expectText('280.00')
  Object.assign(
    demo.market.listings.find(({ id }) => id === 2001)!,
    { listPrice: 0.6, grade: '二级' },
  )
  await tap('提交采购单')
  await expectText(/单价：￥0\.56\/斤 → ￥0\.60\/斤/)
  await expectText(/棵重5~8斤 二级/)
  await tap('知道了')
  await expectText('300.00')
  expect(placed()).toEqual([])
  await tap('提交采购单')
  await expect.poll(placed).toMatchObject([{ amount: 300 }])
})

it('orders once for the chosen company, despite a restart and a lost answer', async () => {
  signIn(demo, '01')
  await relaunch(`${PAGE}?productId=2014`)
  await tap(/保定青垄禾/)
  await tap('用这家企业采购')
  await tap('货到付款')
  await relaunch('/pages/index/index')
  await relaunch(`${PAGE}?productId=2014`)
  await expectText('保定青垄禾农产品有限公司')
  demo.once('app/trade/order/quote', lostAnswer)
  await tap('提交采购单')
  await expect.poll(placed).toHaveLength(1)
  await tap('提交采购单')
  await expectText(/提交已收到/)
  expect(placed()).toMatchObject([{ buyerTenantCode: '100102', amount: 420, payTiming: 3 }])
  await expectHeading('pages/task/index')
})
