/*
 * Runs the order detail page in a browser against a demo back end, mostly to see what happens when
 * data changes between loading and confirming. `open` returns the back end's own waybill object,
 * so a test plays the other party by assigning to it while the page still shows the old values.
 * The final checks read the same object to see what was really stored. Answers that get lost or
 * arrive late are queued with `demo.once`, just before the action that they should affect.
 */
import { expect, it } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { connectDemo, lostAnswer, lateAnswer, offline, lostAnswerThen } from '../../../tests/demo'
import { button, expectText, expectToast, field, tap } from '../../../tests/screen'
import DetailPage from './detail.page.vue'

const { signIn } = startApp({ 'pages-logistics/order/detail/index': DetailPage })

type Change = Partial<ReturnType<typeof connectDemo>['market']['waybills'][number]>

/**
 * Applies `change` before the page opens, so it belongs to the first state that the page loads.
 * Later assignments to `waybill` are news to the page.
 */
async function open(account: string, id: number, { role = 'auto', change = {} as Change } = {}) {
  const demo = connectDemo(account)
  const waybill = demo.market.waybills.find((one) => one.id === id)!
  Object.assign(waybill, change)
  signIn(demo, account)
  await relaunch(`/pages-logistics/order/detail/index?id=${id}&role=${role}`)
  return { demo, waybill }
}

const amount = () => field('实收金额')

async function slide(text: string) {
  const handle = page.getByRole('slider', { name: text })
  await expect.element(handle).toHaveAttribute('aria-valuenow', '0') // the handle has moved back after the last slide
  ;(handle.element() as HTMLElement).focus()
  // Works the slider by keyboard, which needs the focus set above and avoids depending on pixel
  // distances.
  await userEvent.keyboard('{ArrowRight}'.repeat(5))
}

// One waybill, opened with the role 'auto', leads to a driver's slider, a shipper's cancel button
// or a read-only view, depending on the account.
it.each([
  ['29', '右滑确认已取货'],
  ['25', '取消订单'],
  ['10', '全盘订单监控视角只读'],
])('lets the back end choose the role of user %s', async (account, text) => {
  await open(account, 5002)
  await expectText(text)
})

// With no payment method set, the slide opens the payment sheet first. The freight is 30, so
// receiving 28 shows a shortfall of 2.00.
it('asks the driver about the payment, and shows the next step even if the answer is lost', async () => {
  const { demo, waybill } = await open('29', 5002, { change: { paymentMethod: undefined } })
  await slide('右滑确认已取货')
  await expect.element(amount()).toHaveValue('30')
  await amount().fill('28')
  await expectText('比应付少收 ￥2.00（抹零/折让）')
  // The back end carries out the pickup and only its answer is lost. The page must therefore find
  // out the new status instead of offering the payment again.
  demo.once('app/logistics/order/pickup', lostAnswer)
  await tap('确认支付')
  await expect.element(page.getByRole('slider', { name: '右滑确认已送达' })).toBeVisible()
  await expect.element(button('确认支付')).not.toBeInTheDocument()
  expect(waybill).toMatchObject({ status: 'PICKED_UP', paymentMethod: 'OFFLINE', actualAmount: 28 })
})

it('sends no received amount for a waybill on the monthly bill', async () => {
  const { waybill } = await open('29', 5002, { change: { paymentMethod: undefined } })
  await slide('右滑确认已取货')
  // Typed before switching to the monthly bill, so the test shows that a leftover amount isn't
  // sent.
  await amount().fill('28')
  await tap(/企业月结支付/)
  await expect.element(amount()).not.toBeInTheDocument()
  await tap('确认支付')
  await expectText('已确认取货，运输中')
  await expect.poll(() => [waybill.paymentMethod, waybill.actualAmount]).toEqual(['MONTHLY', undefined])
})

it('does not confirm the pickup if the freight has just changed', async () => {
  const { waybill } = await open('29', 5002)
  const { status } = waybill
  // Waits until the page has loaded the old freight. Otherwise it might load 20 at once and there
  // would be no difference to report.
  await expect.element(page.getByRole('slider')).toBeVisible()
  waybill.freight = 20
  await slide('右滑确认已取货')
  await expectText(/→ ￥20\.00/)
  expect(waybill.status).toBe(status)
})

// The first confirmation only reports the change from 30 to 25 and puts the new amount in the
// field. The second meets a cancelled waybill, which must keep that status.
it('updates the amount if the freight changes, and closes if the shipper cancels', async () => {
  const { waybill } = await open('29', 5002, { change: { paymentMethod: undefined } })
  await slide('右滑确认已取货')
  await expect.element(amount()).toHaveValue('30')
  waybill.freight = 25
  await tap('确认支付')
  await expectText('运费：￥30.00 → ￥25.00')
  await tap('知道了')
  await expect.element(amount()).toHaveValue('25')

  Object.assign(waybill, { status: 'CANCELLED' })
  await tap('确认支付')
  await expectText('商户已取消这一单')
  await expect.element(button('确认支付')).not.toBeInTheDocument()
  expect(waybill.status).toBe('CANCELLED')
})

it('tells a driver once that another one has taken the load, and offers no further action', async () => {
  const { waybill } = await open('30', 5009)
  await expect.element(page.getByRole('slider')).toBeVisible()
  Object.assign(waybill, { status: 'ACCEPTED', driverUserId: 105 })
  await slide('确认抢单')
  await expectText('运单不存在或已被删除')
  await expectToast('手慢了，这一单已被其他司机抢走')
  await expect.element(page.getByRole('slider')).not.toBeInTheDocument()
  await tap(button('返回').last())
  await expect.element(page.getByText('运单不存在或已被删除')).not.toBeInTheDocument()
})

// The sheet was opened for cash, so it closes once the method is fixed. Sliding again then
// confirms the pickup without asking for payment, and no received amount is stored.
it('accepts no cash for a waybill that has just been put on the monthly bill', async () => {
  const { waybill } = await open('29', 5002, { change: { paymentMethod: undefined } })
  await slide('右滑确认已取货')
  await expect.element(amount()).toHaveValue('30')
  waybill.paymentMethod = 'MONTHLY'
  await tap('确认支付')
  await expectText('付款方式已定为企业月结')
  await expect.element(button('确认支付')).not.toBeInTheDocument()
  // An inert footer takes no input, so the next slide has to wait until it is released.
  await expect.poll(() => document.querySelector('footer[inert]')).toBeNull()
  await slide('右滑确认已取货')
  await expectText('已确认取货，运输中')
  await expect.element(page.getByRole('slider', { name: '右滑确认已送达' })).toBeVisible()
  await expect.element(button('确认支付')).not.toBeInTheDocument()
  expect([waybill.paymentMethod, waybill.actualAmount]).toEqual(['MONTHLY', undefined])
})

it('accepts no cash after a lost request either, if the shipper has chosen the monthly bill since', async () => {
  const { demo, waybill } = await open('29', 5002, { change: { paymentMethod: undefined } })
  await slide('右滑确认已取货')
  await expect.element(amount()).toHaveValue('30')
  demo.once('app/logistics/order/pickup', offline)
  await tap('确认支付')
  await expectText('网络连接失败，请检查网络后重试')
  Object.assign(waybill, { freight: 20, paymentMethod: 'MONTHLY' })
  await tap('确认支付')
  await expectText('付款方式已定为企业月结')
  await expect.element(button('确认支付')).not.toBeInTheDocument()
  // Neither attempt may have picked up the load: the first failed offline, and the second was
  // stopped by the new payment method.
  expect(waybill.status).toBe('ACCEPTED')
})

it('ignores taps between one step and the next', async () => {
  const { demo } = await open('05', 5003)
  // The page has to finish loading before the late answer is queued, or the first request for the
  // details would use it up. It is meant for the reload after the delivery.
  await expect.element(page.getByRole('slider')).toBeVisible()
  const late = lateAnswer()
  demo.once('app/logistics/order/detail', late.answer)
  await slide('右滑确认已送达')
  await expectText('已送达，等待商户确认')
  expect(document.querySelector('footer[inert]')).not.toBeNull()
  late.arrive()
  await expectText('已送达 · 本单线下现结，已当面结清，待商户确认后完结')
  await expect.poll(() => document.querySelector('footer[inert]')).toBeNull()
})

// The first confirmation shows the new status and cancels nothing. Once the shipper has
// acknowledged it, the second one does cancel, even though the load is already on its way.
it('cancels a waybill that has just been picked up only after the shipper has seen that', async () => {
  const { waybill } = await open('06', 5008, { role: 'merchant' })
  await tap('取消订单')
  await expect.element(button('确认取消订单')).toBeVisible()
  Object.assign(waybill, { status: 'PICKED_UP', driverUserId: 105 })
  await tap('确认取消订单')
  await expectText('状态：待接单 → 运输中')
  expect(waybill.status).toBe('PICKED_UP')
  await tap('知道了')
  await tap('确认取消订单')
  await expect.poll(() => waybill.status).toBe('CANCELLED')
})

it('does not change the freight if a driver has just taken the load', async () => {
  const { waybill } = await open('06', 5008, { role: 'merchant' })
  await tap('修改运费')
  await field('运费金额 (元)').fill('60')
  Object.assign(waybill, { status: 'ACCEPTED', driverUserId: 129 })
  await tap('确认修改运费')
  await expectText('状态：待接单 → 待取货')
  // The typed 60 was not stored; the freight is still the original 40.
  expect(waybill.freight).toBe(40)
})

it('closes the payment sheet if the driver has settled the freight meanwhile', async () => {
  const { waybill } = await open('06', 5011, { role: 'merchant', change: { status: 'ACCEPTED' } })
  await tap('去支付')
  await expect.element(button('确认支付')).toBeVisible()
  Object.assign(waybill, { status: 'PICKED_UP', paymentMethod: 'OFFLINE' })
  await tap('确认支付')
  await expectText('付款方式已定为线下现结')
  await expect.element(button('确认支付')).not.toBeInTheDocument()
})

// Covers two obstacles in a row. A colleague's 52 is reported before it can be overwritten, then a
// `freightId` marks the freight as settled and closes the sheet. The 52 stays, and the typed 45 is
// never stored.
it('does not change a freight that has been settled, or that a colleague has just changed', async () => {
  const { waybill } = await open('06', 5011, { role: 'merchant' })
  await tap('修改运费')
  await field('运费金额 (元)').fill('45')
  waybill.freight = 52
  await tap('确认修改运费')
  await expectText('运费：￥40.00 → ￥52.00')
  await tap('知道了')
  waybill.freightId = 8199
  await tap('确认修改运费')
  await expectText('运费已结算，不能修改')
  await expect.element(button('确认修改运费')).not.toBeInTheDocument()
  expect(waybill.freight).toBe(52)
})

// After the lost answer the freight is 40 again, just as when the page was opened. The second tap
// must send 45.5 once more; taking the first request as done would leave 40.
it('changes the freight again if a colleague has set it back, though the first answer was lost', async () => {
  const { demo, waybill } = await open('06', 5011, { role: 'merchant' })
  await tap('修改运费')
  await field('运费金额 (元)').fill('45.5')
  demo.once(
    'app/logistics/order/freight',
    lostAnswerThen(() => (waybill.freight = 40)),
  )
  await tap('确认修改运费')
  await expectText('网络连接失败，请检查网络后重试')
  await tap('确认修改运费')
  await expectText('运费已修改为 ￥45.50')
  expect(waybill.freight).toBe(45.5)
})

// Zero is refused here, unlike in the form for a new transport, where it means that the freight is
// still to be agreed.
it('accepts only a freight above zero', async () => {
  const { waybill } = await open('06', 5011, { role: 'merchant' })
  await tap('修改运费')
  await field('运费金额 (元)').fill('0')
  await tap('确认修改运费')
  await expectToast('请输入运费金额')
  expect(waybill.freight).toBe(40)
})
