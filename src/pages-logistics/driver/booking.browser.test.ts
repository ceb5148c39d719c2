/*
 * Drives the booking page in a browser against a demo back end, from filling in the form to the
 * stored booking. The tests sign in through `openAs`, then act through visible labels and check
 * rows, fields or the bookings in the demo market. Some tests open the page a second time with
 * `relaunch` to see what a draft brings back. The steps within a test build on each other, because
 * they work on the same form.
 */
import { expect, it, vi } from 'vitest'
import { dayAfter, dayText } from '@/core/format/days'
import { pageStack, push, relaunch } from '@/platform/pages'
import { emitPageEvent } from '@/platform/pages/frame'
import { frames } from '@/platform/pages/transition'
import { bookings } from '../../../demo-backend/quality/gate'
import { startApp } from '../../../tests/app'
import { answering, connectDemo } from '../../../tests/demo'
import { button, choose, dialogButton, expectText, field, row, tap } from '../../../tests/screen'
import BookingPage from './booking.page.vue'
import VehiclePage from './vehicle.page.vue'

const { user, signIn } = startApp({
  'pages-logistics/driver/booking/index': BookingPage,
  'pages-logistics/driver/vehicle/index': VehiclePage,
})

/**
 * The booking page is pushed on top of the start page, so that 返回 has a page to return to. Pass
 * `demo` to register answers before the page sends its first requests.
 */
async function openAs(account: string, demo = connectDemo()) {
  signIn(demo, account)
  await relaunch('/pages/index/index')
  await push('/pages-logistics/driver/booking/index')
  return demo.market
}

/**
 * Refreshes the page on top, and waits for what its handlers return before the test goes on.
 */
const pull = () => Promise.all(emitPageEvent(frames.at(-1)!, 'pullDown'))
const reads = (name: string, text: string) => expect.element(row(name)).toHaveTextContent(text)

it('books with the vehicle that the driver has chosen last, even without a plate', async () => {
  const market = await openAs('29')
  await choose('商户', /^有仓菌菇/)
  await field('联系人电话').fill('13911112222')
  await choose('我的车辆', /^冀/)
  // The first vehicle is what `prefill` would pick by itself, so the test ends on another one to
  // show that the refresh keeps the choice.
  await choose('我的车辆', /^无牌车/)
  await pull()
  await reads('我的车辆', '无牌车')
  await choose('产地', '河北省', '保定市', '确认')
  await tap('下一步')
  // On the second step, 返回 leads to the first step and leaves the page open.
  await tap('返回')
  await expect.element(button('下一步')).toBeVisible()
  await tap('下一步')
  await choose('品类1', '蔬菜', '叶菜类', '大白菜', '确认')
  await field('预计到货量').fill('0.3')
  await tap('提交')
  // Wait for the answer. If it were lost, the form would open with a question about this booking in the next test.
  await expectText('预约成功')
  // The expected list has one element, so the check below also fails if the booking was stored
  // twice. The driver's number was not typed: it comes from the profile.
  const booked = bookings(market).filter(({ bookingId }) => bookingId > 100_000)
  expect(booked).toMatchObject([{ plateNo: '', driverPhone: '13800000029', traderName: '有仓菌菇' }])
  // The contact's name is not sent, because it belongs to the number that the user has replaced.
  expect(booked).toMatchObject([{ contactPhone: '13911112222', contactName: undefined }])
})

it('offers a vehicle that the driver has just added', async () => {
  const { vehicles } = await openAs('29')
  await choose('我的车辆', '车辆维护')
  // Adds the vehicle behind the page's back while the vehicle page is open. The booking page can
  // offer it only if it asks for the vehicles again on return.
  vehicles.push({ ...vehicles.find(({ driverUserId }) => driverUserId === 129)!, vehicleId: 5999, plateNo: '冀F77777' })
  await tap('返回')
  await choose('我的车辆', /^冀F ?77777/)
})

it('keeps the typed values when the page is refreshed, and the company when the form is reset', async () => {
  await openAs('01')
  await choose('商户', '青垄禾农产品')
  await field('联系人').fill('老周')
  await field('档口/货位').fill('B3')
  await field('司机手机号').fill('138')
  await pull()
  await reads('商户', '青垄禾农产品')
  await expect.element(field('联系人')).toHaveValue('老周')
  await expect.element(field('司机手机号')).toHaveValue('138')

  await tap('2.商品信息')
  await choose('品类1', '蔬菜', '叶菜类', '大白菜', '确认')
  await field('预计到货量').fill('2')
  // The goods are complete, so the error comes from the first step. No origin was chosen either,
  // but the phone number is checked before it, and the first error wins.
  await tap('提交')
  await reads('司机手机号', '司机手机号格式不正确')

  await tap('重置')
  await reads('商户', '青垄禾农产品')
  await expect.element(field('档口/货位')).toHaveValue('')
  await expect.element(field('司机手机号')).toHaveValue('13800000044')
})

it('fills in the default values again when the user clears a restored draft', async () => {
  await openAs('01')
  await field('档口/货位').fill('B3')
  await relaunch('/pages-logistics/driver/booking/index')
  // Waits until the draft is back. Otherwise there would be nothing to clear.
  await expect.element(field('档口/货位')).toHaveValue('B3')
  await tap(button('清空').last())
  await expect.element(field('档口/货位')).not.toHaveValue('B3')
  await reads('商户', '秦记')
  await expect.element(field('司机姓名')).toHaveValue('高成林')
  await reads('车牌号', '冀')
})

it('closes without a question if the user has typed nothing', async () => {
  await openAs('01')
  // Waits for the prefilled values, which must not count as typed ones.
  await expect.element(field('司机姓名')).toHaveValue('高成林')
  await tap('返回')
  await expect.poll(() => pageStack().length).toBe(1)
})

it('looks up whether the vehicle of a driver needs a plate, if the contacts do not tell', async () => {
  const demo = connectDemo()
  // These contacts have a model but no `vehicleType`. `applyDriverContact` then sets the type to
  // '', and `modelToLookUp` returns the id, such as '5101', for the page to look up.
  const drivers = [
    { id: 1, driverName: '小段', modelId: 5101, modelName: '农用三轮平板' },
    { id: 2, driverName: '老高', modelId: 5102, modelName: '4.2米高栏货车' },
  ]
  demo.once('app/quality/booking/user-drivers', answering(drivers))
  await openAs('01', demo)
  await reads('车牌号', '三轮车可留空')
  // Registered again for the request that opening the list of drivers sends.
  demo.once('app/quality/booking/user-drivers', answering(drivers))
  await tap('历史司机选择')
  await tap(dialogButton(/老高/))
  await expect.element(row('车牌号')).not.toHaveTextContent('三轮车可留空')
})

it('tells guests that they can book an exit after signing in, if the link is for an exit', async () => {
  connectDemo()
  user.clear()
  await relaunch('/pages-logistics/driver/booking/index?direction=2')
  await expectText('登录后即可预约出场')
  await expectText('预约出场')
})

it('moves a draft of yesterday to today, but never changes a day that the user has chosen', async () => {
  // Counts from the mocked time, so calls add up: 1 day and then 2 days make 3.
  const passDays = (days: number) => vi.setSystemTime(Date.now() + days * 24 * 3_600_000)
  await openAs('01')
  await field('档口/货位').fill('B3')
  passDays(1)
  await relaunch('/pages-logistics/driver/booking/index')
  await expect.element(field('档口/货位')).toHaveValue('B3')
  await reads('预约日期', dayText())

  // Calculated after the first move of the clock, so it is day 2 of the test. The next move leads
  // to day 3, when this date has passed: the form still shows it, but 下一步 rejects it.
  const tomorrow = dayAfter(1)
  await choose('预约日期', '明天')
  passDays(2)
  await relaunch('/pages-logistics/driver/booking/index')
  await reads('预约日期', tomorrow)
  await choose('产地', '河北省', '保定市', '确认')
  await tap('下一步')
  await reads('预约日期', '请选择预约日期')
})
