/*
 * Runs the grabbing of a load against a demo server, from the button in the hall to the opened
 * waybill. A small page loads one waybill and calls `grab` on the component, as a list would. The
 * tests then change the demo market behind the page's back, or replace the next answer to a
 * request with a late, lost or refusing one. They check what the driver is told, which page is
 * open, and what the market has recorded.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { defineComponent, h, ref, shallowRef } from 'vue'
import { fetchFreightHallPage, type Waybill } from '@/api/waybills'
import { currentPagePath } from '@/core/page/top-page'
import { pageStack, relaunch } from '@/platform/pages'
import { useLogisticsRole, useLogisticsStore } from '@/store/logistics'
import { startApp } from '../../../tests/app'
import { answering, connectDemo, lostAnswer, lateAnswer, offline, type Send } from '../../../tests/demo'
import { button, expectText, tap } from '../../../tests/screen'
import WaybillGrab from './waybill-grab.vue'

const ACCEPT = 'app/logistics/order/accept'

const outdated = vi.fn()
const isSlide = ref(false)

/** A list with a single load. */
const HallPage = defineComponent(() => {
  // Stays empty until the driver's role is known and the hall has loaded, so the button appears
  // only when there is a load to grab.
  const load = shallowRef<Waybill>()
  void useLogisticsRole('driver').then(async () => {
    load.value = (await fetchFreightHallPage({ page: 1, pageSize: 1 })).rows[0]
  })
  const grabbing = ref<{ grab(waybill: Waybill): Promise<unknown> }>()
  return () => [
    load.value && h('button', { onClick: () => grabbing.value?.grab(load.value!) }, '立刻抢单'),
    h(WaybillGrab, { ref: grabbing, stays: isSlide.value, onOutdated: outdated }),
  ]
})

const { signIn } = startApp({ 'pages-logistics/driver/hall/index': HallPage })

let demo: ReturnType<typeof connectDemo>

// The spy and the mode are shared by all tests, so they must not carry over from one to the next.
beforeEach(() => {
  outdated.mockClear()
  isSlide.value = false
})

/**
 * `prepare` changes the market before the user signs in and the page loads, so the page starts out
 * with the changed data.
 */
async function open(account: string, prepare = (_demo: typeof demo) => {}) {
  demo = connectDemo(account)
  prepare(demo)
  signIn(demo, account)
  await relaunch('/pages-logistics/driver/hall/index')
}

const waybill = (id: number) => demo.market.waybills.find((one) => one.id === id)!
const opens = (address: string) => expect.poll(currentPagePath).toBe(address)
const detail = (id: number) => `/pages-logistics/order/detail/index?id=${id}&role=driver`

it('takes a load once the driver has confirmed, and opens it', async () => {
  await open('30')
  const card = button('立刻抢单')
  await tap(card)
  // Holds the answer back, so that the text shown while grabbing can be seen before the page
  // changes.
  const late = lateAnswer()
  demo.once(ACCEPT, late.answer)
  await tap('确认抢单')
  await expectText('抢单中…')
  late.arrive()
  await opens(detail(5009))
  expect(waybill(5009)).toMatchObject({ status: 'ACCEPTED', driverUserId: 130 })
})

it('finds out after a lost answer that the driver has got the load', async () => {
  await open('30')
  // The server assigns the load, but the app never hears of it and has to find out by asking.
  demo.once(ACCEPT, lostAnswer)
  await tap('立刻抢单')
  await tap('确认抢单')
  await opens(detail(5009))
  await expectText('抢单成功，请尽快前往装货点')
})

it('opens a load that the driver has got without knowing, once the network is back', async () => {
  await open('30')
  demo.once(ACCEPT, lostAnswer)
  await tap('立刻抢单')
  // The request for the driver's identity fails as well, so the app can't find out and reports a
  // network error, although the load is already theirs.
  demo.once('app/logistics/identity', offline)
  await tap('确认抢单')
  await expectText('网络连接失败，请检查网络后重试')
  expect(waybill(5009).driverUserId).toBe(130)

  await useLogisticsStore().enterRole('driver', { force: true }) // as after a restart of the app
  await tap('立刻抢单')
  await opens(detail(5009))
})

it('offers to open the load that the driver has to finish first', async () => {
  await open('29')
  await tap('立刻抢单')
  await expectText('您还有一笔「无公害蔬菜交易区」的订单未完成，完成后才能接下一单')
  await tap('查看订单')
  await opens(detail(5002))
})

it('offers to open a load that the driver has taken on another phone', async () => {
  await open('30')
  await tap('立刻抢单')
  // Changed after the dialog has opened, so the page can't know of the other load until the driver
  // confirms. User 130 is the one signed in here.
  Object.assign(waybill(5008), { status: 'ACCEPTED', driverUserId: 130 })
  await tap('确认抢单')
  await expectText('还有订单未完成')
  await tap('查看订单')
  await opens(detail(5008))
})

it('says that another driver was faster', async () => {
  await open('30')
  // The load must be on the page before another driver gets it, as the page would otherwise start
  // with newer data.
  await expect.element(button('立刻抢单')).toBeVisible()
  Object.assign(waybill(5009), { status: 'ACCEPTED', driverUserId: 105 })
  await tap('立刻抢单')
  await tap('确认抢单')
  await expectText('手慢了，这一单已被其他司机抢走')
  expect(outdated).toHaveBeenCalledOnce()
})

it('treats a successful answer with `ok: false` as a refusal', async () => {
  await open('30')
  // The request itself succeeds here, so the refusal shows only in the body of the answer.
  demo.once(ACCEPT, answering({ ok: false, msg: '该运单已下架' }))
  await tap('立刻抢单')
  await tap('确认抢单')
  await expectText('该运单已下架')
  expect(outdated).toHaveBeenCalledOnce()
})

it('takes the load without checking the freight first, since another driver could be faster', async () => {
  await open('30')
  await expect.element(button('立刻抢单')).toBeVisible()
  // This request never finishes. If grabbing waited for it, the status would never become
  // ACCEPTED.
  demo.once('app/logistics/order/detail', () => new Promise(() => {}))
  await tap('立刻抢单')
  await tap('确认抢单')
  await expect.poll(() => waybill(5009).status).toBe('ACCEPTED')
})

it.each([
  ['', (send: Send) => send()],
  [', though the answer was lost', lostAnswer],
])('tells the driver afterwards that the shipper has just lowered the freight%s', async (_, happen) => {
  await open('30')
  await tap('立刻抢单')
  // The page still has the old freight of 480. The driver gets the load all the same and is told
  // of the difference afterwards.
  waybill(5009).freight = 300
  demo.once(ACCEPT, happen)
  await tap('确认抢单')
  await opens(detail(5009))
  await expectText('运费：￥480.00 → ￥300.00')
})

it.each([
  ['', (send: Send) => send()],
  [', though the answer was lost', lostAnswer],
])('lets the driver choose a vehicle, and stays on the page after sliding%s', async (_, happen) => {
  isSlide.value = true
  await open('29', ({ market }) => {
    // This unfinished order would keep the driver from taking another load.
    Object.assign(
      market.waybills.find(({ id }) => id === 5002)!,
      { status: 'COMPLETED' },
    )
    // The vehicle has to be enabled for the driver to be able to switch to it.
    Object.assign(
      market.vehicles.find(({ vehicleId }) => vehicleId === 5115)!,
      { enabled: 1 },
    )
  })
  demo.once(ACCEPT, happen)
  await tap('立刻抢单')
  await expectText('选择本次使用的车辆')
  await tap(/冀F 5D605/)
  await tap('用这辆车')
  await expectText('已切换用车')
  // The new vehicle is saved on the waybill, and the list is told once that it is outdated. One
  // page in the stack shows that no detail page was opened.
  expect([waybill(5008).vehicleId, outdated.mock.calls.length]).toEqual([5115, 1])
  expect(pageStack()).toHaveLength(1)
})
