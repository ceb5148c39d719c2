/*
 * Runs the broker's order form, order detail and pay page in a browser against the demo back end.
 * The tests play through trouble between phone and server: lost, late or refused answers, an
 * expired session, and changes made on another phone. They do so by replacing single answers with
 * `demo.once`, or by changing the orders in `demo.market` directly while a page is open. Results
 * are read from the screen, from the page stack and from the same order objects.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { currentPagePath } from '@/core/page/top-page'
import { ORDER_STATUS, PAY_STATUS } from '@/domain/tillpay-order'
import { pageStack, push, relaunch } from '@/platform/pages'
import { confirmOrder, payOrder, submitOrder } from '../../../demo-backend/tillpay/orders'
import { orders } from '../../../demo-backend/tillpay/seed-orders'
import { startApp } from '../../../tests/app'
import {
  answering,
  connectDemo,
  lostAnswer,
  expired,
  lateAnswer,
  offline,
  refusing,
  type Send,
} from '../../../tests/demo'
import { button, expectText, expectToast, field, row, tap } from '../../../tests/screen'
import OrderDetail from './order/detail.page.vue'
import OrderForm from './order/form.page.vue'
import PayPage from './pay.page.vue'

/**
 * Vitest moves `vi.mock` above the imports, so the object that the factories return must be
 * hoisted as well. One object stands in for both the scanner and the geolocation module.
 */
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
  // The mock is shared by all tests here. Calls left from an earlier one would break the check
  // that nothing was copied.
  phone.copyText.mockClear()
  demo = connectDemo()
  signIn(demo, '04')
  // Puts one page on the stack, so a page opened with `push` is the second. The checks of the
  // stack's length count on this.
  await relaunch('/pages/index/index')
})

it('creates a single order, despite an expired session and a lost answer', async () => {
  await push('/pages-tillpay/broker/order/form')
  await tap('扫码')
  await expectText('已选农户：石秀英')
  await tap('获取当前定位')
  await expect.element(field('交易地点')).not.toHaveValue('')

  await field('商品名称').fill('菠菜')
  await tap(row('商品名称').getByRole('button', { name: '查找' }))
  await tap(/^菠菜/)
  await field('采购数量').fill('362.5')
  await field('采购单价').fill('3.15')
  // 362.5 × 3.15 = 1141.875, which is rounded to 1141.88. The order below has it in fen: 114188.
  await expectText('1141.88')

  let id = 0
  // The path of the submit request contains the new order's id, so its answer can only be replaced
  // once the order has been created. A body can be read only once, hence the clone: the page still
  // needs the original.
  demo.once('app/tillpay/broker/order', async (send) => {
    const answer = await send()
    id = (await answer.clone().json()).data.id
    demo.once(`app/tillpay/broker/order/${id}/submit`, expired)
    return answer
  })
  await tap('提交')
  await expect.poll(currentPagePath).toContain('login')
  signIn(demo, '04')
  await relaunch('/pages-tillpay/broker/order/form')
  // After signing in again, this choice brings back what had been entered.
  await tap('还是那份')
  await expectText('1141.88')
  demo.once(`app/tillpay/broker/order/${id}/submit`, lostAnswer)
  await tap('提交')
  await expect.poll(currentPagePath).toContain(`order/detail?id=${id}`)
  await expectText('待农户确认')
  const made = orders(demo.market).filter((order) => order.id > 100_000)
  // `toMatchObject` also compares the length of the array, so a second order made by the repeated
  // submit would fail here.
  expect(made).toMatchObject([{ id, farmerUserId: 131, orderStatus: 3, items: [{ quantity: 362.5, amount: 114_188 }] }])

  // Once the order has been submitted, the form starts empty instead of offering the old values
  // again.
  await relaunch('/pages-tillpay/broker/order/form')
  await expect.element(field('采购数量')).toHaveValue('')
})

it('clears a chosen farmer or product when the user types something else', async () => {
  await push('/pages-tillpay/broker/order/form')
  const late = lateAnswer()
  demo.once('app/tillpay/broker/farmer/search', late.answer)
  await field('农户手机').fill('138')
  await tap(row('农户手机').getByRole('button', { name: '查找' }))
  // Typing while the first search is still waiting must make its answer worthless. It arrives on
  // the next line.
  await field('农户手机').fill('0031')
  late.arrive()
  // With `exact`, a name that merely contains 查找, such as 查找中, does not match.
  await tap(row('农户手机').getByRole('button', { name: '查找', exact: true }))
  await expectText('找到 1 位农户')
  await tap(/^石秀英/)
  await expect.element(field('农户手机')).toHaveValue('138****0031')

  await field('商品名称').fill('菠')
  await tap(row('商品名称').getByRole('button', { name: '查找' }))
  await tap(/^菠菜/)
  // The text still starts with the chosen product's name, but any typing drops the choice.
  await field('商品名称').fill('菠菜苗')
  await tap('提交')
  // The rule for the farmer comes first, so this message also shows that the farmer is still
  // chosen.
  await expectToast('请选择商品')
  await field('农户手机').fill('1')
  await tap('提交')
  await expectToast('请选择农户')
})

it('does not send the order while the code of another farmer is being looked up', async () => {
  await push('/pages-tillpay/broker/order/form?id=9401')
  // Waits until the saved order has filled in its farmer. Without the check for a running search,
  // the order could be sent with that farmer instead of the scanned one.
  await expect.element(field('农户手机')).not.toHaveValue('')
  const late = lateAnswer()
  demo.once('app/tillpay/broker/farmer/qr-resolve', late.answer)
  await tap('扫码')
  await expectText('查找中')
  await tap('提交')
  await expectText('正在查找农户，请稍候')
  late.arrive()
  await expectText('已选农户：石秀英')
})

it('pays only if the balance is high enough', async () => {
  const url = '/pages-tillpay/broker/pay/index?id=9404'
  demo.once('app/tillpay/broker/account', offline)
  await push(url)
  await expectText('重试')
  await expect.element(button('确认支付')).not.toBeInTheDocument()
  demo.once('app/tillpay/broker/account', answering({ availableBalance: 66_029 }))
  await tap('重试')
  await expectText('0.00')
  // The balance is requested again when the user confirms, so this answer has to be replaced too.
  demo.once('app/tillpay/broker/account', answering({ availableBalance: 66_029 }))
  await tap('确认支付')
  await expectText('经纪人账户余额不足')

  // One fen decides: 660.29 was not enough, while exactly 660.30 is.
  demo.once('app/tillpay/broker/account', answering({ availableBalance: 66_030 }))
  await tap('确认支付')
  await expect.poll(currentPagePath).toBe('/pages-tillpay/broker/order/list?status=4&payStatus=1')
  // Only the start page and the list are left: the list has replaced the pay page, so going back
  // does not lead to a second payment.
  expect(pageStack()).toHaveLength(2)
})

it.each([
  { id: 9404, before: '待支付' },
  { id: 9405, before: '支付失败' }, // looks the same after the bank has refused again
])('can pay again after the bank has refused, even if the first answer was lost: $before', async ({ id }) => {
  const order = orders(demo.market).find((one) => one.id === id)!
  const url = `/pages-tillpay/broker/pay/index?id=${id}` as const
  // A copy of the order as it looks after a refusal by the bank. The default reason applies only
  // if the order has none of its own.
  const before = { payFailReason: '银行未受理', ...order, payStatus: PAY_STATUS.FAILED }
  await relaunch(url)
  demo.once(`app/tillpay/broker/order/${id}/pay`, async (send) => {
    // Registered only when the payment is sent, because an earlier request for the order, made
    // while the page loads, would use it up.
    demo.once(`app/tillpay/broker/order/${id}`, offline)
    return lostAnswer(send)
  })
  await tap('确认支付')
  // Wait for the back end to take the payment first. Otherwise it could overwrite the refusal that
  // the next line puts into the order.
  await expect.poll(() => order.payStatus).toBe(PAY_STATUS.UNDER_WAY)
  Object.assign(order, before)
  await expectText('网络连接失败，请检查网络后重试') // by now, the `offline` answer above has been used up

  await relaunch(url)
  await tap('确认支付')
  await expect.poll(() => order.payStatus).toBe(PAY_STATUS.UNDER_WAY)
})

it('sends the same payment again while the back end may still be working on the first', async () => {
  let first!: Send
  demo.once('app/tillpay/broker/order/9405/pay', (send) => {
    // Keeps the first request instead of sending it, so that the test can deliver it after the
    // second one.
    first = send
    return offline()
  })
  await relaunch('/pages-tillpay/broker/pay/index?id=9405')
  await tap('确认支付')
  await expectText('网络连接失败，请检查网络后重试')
  await tap('确认支付')
  await expect.poll(currentPagePath).toBe('/pages-tillpay/broker/order/list?status=4&payStatus=1')
  expect(await (await first()).json()).toMatchObject({ code: 200 }) // not taken for a second payment
})

it('does not offer to pay an order that was paid on another phone', async () => {
  await push('/pages-tillpay/broker/order/detail?id=9404')
  await tap('确认支付')
  await expectText('支付金额')
  // Changes the order behind the page's back: the pay page still shows it as unpaid.
  payOrder(
    demo.market,
    orders(demo.market).find(({ id }) => id === 9404)!,
  ) // on another phone
  await tap('确认支付')
  await expectText('刷新支付/开票状态')
  expect(pageStack()).toHaveLength(2)
})

it('does not void an order that the farmer has confirmed while the broker was typing the reason', async () => {
  const order = orders(demo.market).find(({ id }) => id === 9403)!
  await push('/pages-tillpay/broker/order/detail?id=9403')
  await tap('作废订单')
  await field('作废订单').fill('等不到农户确认')
  // The farmer confirms while the dialog is open, so the reason was typed for a state that no
  // longer holds.
  confirmOrder(demo.market, order)
  await tap('确认作废')
  await expectText('状态：待农户确认 → 待结算')
  expect(order.orderStatus).toBe(ORDER_STATUS.CONFIRMED)
  await tap('知道了')
  // The broker has now been told about the new state, so the same tap goes through.
  await tap('确认作废')
  await expect.poll(() => order.orderStatus).toBe(ORDER_STATUS.CLOSED)
})

it('submits an order only at a price that the broker has seen, though another phone has just changed it', async () => {
  const order = orders(demo.market).find(({ id }) => id === 9401)!
  await push('/pages-tillpay/broker/order/form?id=9401')
  await field('采购数量').fill('126.5')
  // The price changes to 9.90 after the form was loaded. The form still holds the old one.
  order.items[0]!.unitPrice = 990
  await tap('提交')
  await expect.element(row('采购单价')).toHaveTextContent('刚被改过，请核对')
  await expect.element(field('采购单价')).toHaveValue('9.90')
  // The first tap only shows the new price. The second one submits the order.
  expect(order.orderStatus).toBe(ORDER_STATUS.DRAFT)
  await tap('提交')
  await expect.poll(() => order.orderStatus).toBe(ORDER_STATUS.SUBMITTED)
})

it('does not change an order that was submitted on another phone', async () => {
  await push('/pages-tillpay/broker/order/form?id=9401')
  await field('采购数量').fill('99')
  // The order leaves the draft state while the form is open, so saving must end at the detail page
  // with the current state.
  submitOrder(
    demo.market,
    orders(demo.market).find(({ id }) => id === 9401)!,
  ) // on another phone
  await tap('保存')
  await expectText('订单状态已变化')
  await expectText('待农户确认')
  expect(currentPagePath()).toBe('/pages-tillpay/broker/order/detail?id=9401')
})

it('opens the list that the changed order belongs to', async () => {
  await push('/pages-tillpay/broker/order/form?id=9401')
  await tap('保存')
  // Saving keeps the order a draft (status 1), while submitting it below moves it to status 3.
  await expect.poll(currentPagePath).toBe('/pages-tillpay/broker/order/list?status=1')
  await push('/pages-tillpay/broker/order/form?id=9401')
  await tap('提交')
  await expect.poll(currentPagePath).toBe('/pages-tillpay/broker/order/list?status=3')
})

it('goes back to the order if it was changed but could not be submitted', async () => {
  const detail = '/pages-tillpay/broker/order/detail?id=9401'
  await push(detail)
  await push('/pages-tillpay/broker/order/form?id=9401')
  // Only the submit request is refused. The change before it is saved, so staying on the form
  // would suggest that nothing had happened.
  demo.once('app/tillpay/broker/order/9401/submit', refusing('系统繁忙，请稍后再试'))
  await tap('提交')
  await expect.poll(currentPagePath).toBe(detail)
  expect(pageStack()).toHaveLength(2)
})

it('copies the URL of the receipt once there is one', async () => {
  await push('/pages-tillpay/broker/order/detail?id=9410')
  // The first answer has no URL yet, so nothing may be copied. The second tap gets the demo's own
  // answer.
  demo.once('app/tillpay/broker/order/9410/receipt', answering({ receiptUrl: '' }))
  await tap('查看电子回单')
  await tap('确定')
  await expectText('暂无电子回单，请稍后再试')
  expect(phone.copyText).not.toHaveBeenCalled()
  await tap('查看电子回单')
  await tap('确定')
  await expectText('回单地址已复制')
  expect(phone.copyText).toHaveBeenCalledWith(expect.stringMatching(/\/app\/tillpay\/receipt\/HT\d+\.pdf$/))
})
