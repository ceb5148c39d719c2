import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { ORDER_STATUS, PAY_STATUS } from '@/domain/tillpay-order'
import { pageStack, push, relaunch } from '@/platform/pages'
import { confirmOrder, payOrder, submitOrder } from '../../../demo-backend/tillpay/orders'
import { orders } from '../../../demo-backend/tillpay/seed-orders'
import { startApp } from '../../../tests/app'
import { answering, connectDemo, cut, expired, lateAnswer, offline, refusing } from '../../../tests/demo'
import OrderDetail from './order/detail.page.vue'
import OrderForm from './order/form.page.vue'
import PayPage from './pay.page.vue'

const phone = vi.hoisted(() => ({
  canScan: () => true,
  scan: async () => 'hetian-farmer:131',
  currentPosition: async () => ({ latitude: 39.02, longitude: 115.65 }),
  copyText: vi.fn(async () => {}),
}))
vi.mock('@/platform/scanner', () => phone)
vi.mock('@/platform/geolocation', () => phone)
vi.mock('@/platform/clipboard', () => ({ copyText: phone.copyText }))
const { signIn } = startApp({
  'pages-tillpay/broker/order/detail': OrderDetail,
  'pages-tillpay/broker/order/form': OrderForm,
  'pages-tillpay/broker/pay/index': PayPage,
})

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  phone.copyText.mockClear()
  demo = connectDemo()
  signIn(demo, '04')
  await relaunch('/pages/index/index')
})

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).last()
const row = (name: string) => page.getByRole('group', { name, exact: true })
const field = (name: string) => row(name).getByRole('textbox')
const sees = (text: string | RegExp) => expect.element(page.getByText(text, { exact: true }).last()).toBeVisible()
const top = () => pageStack().at(-1)!.fullPath

it('creates a single order, despite an expired session and a lost answer', async () => {
  await push('/pages-tillpay/broker/order/form')
  await button('扫码').click()
  await sees('已选农户：石秀英')
  await button('获取当前定位').click()
  await expect.element(field('交易地点')).not.toHaveValue('')

  await field('商品名称').fill('菠菜')
  await row('商品名称').getByRole('button', { name: '查找' }).click()
  await button(/^菠菜/).click()
  await field('采购数量').fill('362.5')
  await field('采购单价').fill('3.15')
  await sees('1141.88')

  let id = 0
  demo.once('app/tillpay/broker/order', async (send) => {
    const answer = await send()
    id = (await answer.clone().json()).data.id
    demo.once(`app/tillpay/broker/order/${id}/submit`, expired)
    return answer
  })
  await button('提交').click()
  await expect.poll(top).toContain('login')
  signIn(demo, '04')
  await relaunch('/pages-tillpay/broker/order/form')
  await button('还是那份').click()
  await sees('1141.88')
  demo.once(`app/tillpay/broker/order/${id}/submit`, cut)
  await button('提交').click()
  await expect.poll(top).toContain(`order/detail?id=${id}`)
  await sees('待农户确认')
  const made = orders(demo.market).filter((order) => order.id > 100_000)
  expect(made).toMatchObject([{ id, farmerUserId: 131, orderStatus: 3, items: [{ quantity: 362.5, amount: 114_188 }] }])

  await relaunch('/pages-tillpay/broker/order/form')
  await expect.element(field('采购数量')).toHaveValue('')
})

it('clears a chosen farmer or product when the user types something else', async () => {
  await push('/pages-tillpay/broker/order/form')
  const late = lateAnswer()
  demo.once('app/tillpay/broker/farmer/search', late.answer)
  await field('农户手机').fill('138')
  await row('农户手机').getByRole('button', { name: '查找' }).click()
  await field('农户手机').fill('0031')
  late.arrive()
  await row('农户手机').getByRole('button', { name: '查找', exact: true }).click()
  await sees('找到 1 位农户')
  await button(/^石秀英/).click()
  await expect.element(field('农户手机')).toHaveValue('138****0031')

  await field('商品名称').fill('菠')
  await row('商品名称').getByRole('button', { name: '查找' }).click()
  await button(/^菠菜/).click()
  await field('商品名称').fill('菠菜苗')
  await button('提交').click()
  await sees('请选择商品')
  await field('农户手机').fill('1')
  await button('提交').click()
  await sees('请选择农户')
})

it('does not send the order while the code of another farmer is being looked up', async () => {
  await push('/pages-tillpay/broker/order/form?id=9401')
  await expect.element(field('农户手机')).not.toHaveValue('')
  const late = lateAnswer()
  demo.once('app/tillpay/broker/farmer/qr-resolve', late.answer)
  await button('扫码').click()
  await sees('查找中')
  await button('提交').click()
  await sees('正在查找农户，请稍候')
  late.arrive()
  await sees('已选农户：石秀英')
})

it('pays only if the balance is high enough', async () => {
  const url = '/pages-tillpay/broker/pay/index?id=9404'
  demo.once('app/tillpay/broker/account', offline)
  await push(url)
  await sees('重试')
  await expect.element(button('确认支付')).not.toBeInTheDocument()
  demo.once('app/tillpay/broker/account', answering({ availableBalance: 66_029 }))
  await button('重试').click()
  await sees('0.00')
  demo.once('app/tillpay/broker/account', answering({ availableBalance: 66_029 }))
  await button('确认支付').click()
  await sees('经纪人账户余额不足')

  demo.once('app/tillpay/broker/account', answering({ availableBalance: 66_030 }))
  await button('确认支付').click()
  await expect.poll(top).toBe('/pages-tillpay/broker/order/list?status=4&payStatus=1')
  expect(pageStack()).toHaveLength(2)
})

it('can pay again after the bank has refused, even if the first answer was lost', async () => {
  const order = orders(demo.market).find(({ id }) => id === 9404)!
  const url = '/pages-tillpay/broker/pay/index?id=9404'
  await relaunch(url)
  demo.once('app/tillpay/broker/order/9404/pay', async (send) => {
    demo.once('app/tillpay/broker/order/9404', offline)
    return cut(send)
  })
  await button('确认支付').click()
  await expect.poll(() => order.payStatus).toBe(PAY_STATUS.UNDER_WAY)
  Object.assign(order, { payStatus: PAY_STATUS.FAILED, payFailReason: '银行未受理' })
  await sees('网络连接失败，请检查网络后重试') // otherwise the next page would get the failure

  await relaunch(url)
  await button('确认支付').click()
  await expect.poll(() => order.payStatus).toBe(PAY_STATUS.UNDER_WAY)
})

it('does not offer to pay an order that was paid on another phone', async () => {
  await push('/pages-tillpay/broker/order/detail?id=9404')
  await button('确认支付').click()
  await sees('支付金额')
  payOrder(
    demo.market,
    orders(demo.market).find(({ id }) => id === 9404)!,
  ) // on another phone
  await button('确认支付').click()
  await sees('刷新支付/开票状态')
  expect(pageStack()).toHaveLength(2)
})

it('does not void an order that the farmer has confirmed while the broker was typing the reason', async () => {
  const order = orders(demo.market).find(({ id }) => id === 9403)!
  await push('/pages-tillpay/broker/order/detail?id=9403')
  await button('作废订单').click()
  await row('作废订单').getByRole('textbox').fill('等不到农户确认')
  confirmOrder(demo.market, order)
  await button('确认作废').click()
  await sees('状态：待农户确认 → 待结算')
  expect(order.orderStatus).toBe(ORDER_STATUS.CONFIRMED)
  await button('知道了').click()
  await button('确认作废').click()
  await expect.poll(() => order.orderStatus).toBe(ORDER_STATUS.CLOSED)
})

it('does not change an order that was submitted on another phone', async () => {
  await push('/pages-tillpay/broker/order/form?id=9401')
  await field('采购数量').fill('99')
  submitOrder(
    demo.market,
    orders(demo.market).find(({ id }) => id === 9401)!,
  ) // on another phone
  await button('保存').click()
  await sees('订单状态已变化')
  await sees('待农户确认')
  expect(top()).toBe('/pages-tillpay/broker/order/detail?id=9401')
})

it('opens the list that the changed order belongs to', async () => {
  await push('/pages-tillpay/broker/order/form?id=9401')
  await button('保存').click()
  await expect.poll(top).toBe('/pages-tillpay/broker/order/list?status=1')
  await push('/pages-tillpay/broker/order/form?id=9401')
  await button('提交').click()
  await expect.poll(top).toBe('/pages-tillpay/broker/order/list?status=3')
})

it('goes back to the order if it was changed but could not be submitted', async () => {
  const detail = '/pages-tillpay/broker/order/detail?id=9401'
  await push(detail)
  await push('/pages-tillpay/broker/order/form?id=9401')
  demo.once('app/tillpay/broker/order/9401/submit', refusing('系统繁忙，请稍后再试'))
  await button('提交').click()
  await expect.poll(top).toBe(detail)
  expect(pageStack()).toHaveLength(2)
})

it('copies the URL of the receipt once there is one', async () => {
  await push('/pages-tillpay/broker/order/detail?id=9410')
  demo.once('app/tillpay/broker/order/9410/receipt', answering({ receiptUrl: '' }))
  await button('查看电子回单').click()
  await button('确定').click()
  await sees('暂无电子回单，请稍后再试')
  expect(phone.copyText).not.toHaveBeenCalled()
  await button('查看电子回单').click()
  await button('确定').click()
  await sees('回单地址已复制')
  expect(phone.copyText).toHaveBeenCalledWith(expect.stringMatching(/\/app\/tillpay\/receipt\/HT\d+\.pdf$/))
})
