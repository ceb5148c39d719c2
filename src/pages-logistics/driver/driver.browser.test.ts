/*
 * Runs the driver's pages in a browser against a demo back end, and checks both what they show and
 * what they save. `beforeEach` connects a demo, `open` signs in an account and launches a page,
 * and the steps then act on the screen. An answer prepared with `demo.once` has to be set before
 * the step that sends the request. Tests also read and change `demo.market` directly, to see what
 * was stored or to play the part of someone else who changes the data meanwhile.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { listBookingDrivers } from '@/api/booking-contacts'
import { relaunch } from '@/platform/pages'
import type { PageUrl } from '@/routes'
import { startApp } from '../../../tests/app'
import { connectDemo, lostAnswer, lateAnswer, offline } from '../../../tests/demo'
import { dialogButton, expectText, field, tap, waitAfterRefresh } from '../../../tests/screen'
import ContactsPage from './contacts.page.vue'
import HallPage from './hall.page.vue'
import MinePage from './mine.page.vue'
import ReceiptPage from './receipt.page.vue'
import VehiclePage from './vehicle.page.vue'

const { signIn } = startApp({
  'pages-logistics/driver/contacts/index': ContactsPage,
  'pages-logistics/driver/hall/index': HallPage,
  'pages-logistics/driver/mine/index': MinePage,
  'pages-logistics/driver/receipt/index': ReceiptPage,
  'pages-logistics/driver/vehicle/index': VehiclePage,
})

/**
 * Has no value until `beforeEach` has run. The helpers below read it when they are called, so they
 * may be defined earlier.
 */
let demo: ReturnType<typeof connectDemo>
beforeEach(() => {
  demo = connectDemo()
})

/**
 * Signs in before the launch, so that the page loads for that account from the start. A test may
 * call it again to change to another driver.
 */
async function open(account: string, url: PageUrl) {
  signIn(demo, account)
  await relaunch(url)
}

/**
 * Gives the object in the demo's list, not a copy: setting `waybill(5003).status` changes what the
 * demo holds. The `!` only quiets the type checker, and an unknown id still gives undefined.
 */
const waybill = (id: number) => demo.market.waybills.find((one) => one.id === id)!

describe('the hall', () => {
  const HALL = '/pages-logistics/driver/hall/index'
  const WARNING = '请先录入并开启车辆，系统会根据车辆类型推送相关订单'

  // The first two rows differ only in `driverType=long_haul`, so the different text proves that
  // the address sets the filter.
  it.each<[account: string, url: PageUrl, text: string]>([
    ['29', HALL, '红富士苹果'],
    ['29', `${HALL}?driverType=long_haul`, '暂无场外长途货源'],
    ['30', `${HALL}?driverType=all`, '皇冠梨'],
    ['12', HALL, WARNING],
  ])('shows user %s at %s: %s', async (account, url, text) => {
    await open(account, url)
    await expectText(new RegExp(text))
  })

  it('does not ask for a vehicle while it is unknown whether the driver has one', async () => {
    demo.once('app/logistics/identity', offline)
    await open('29', HALL)
    // Waits for a load first. On a page that is still empty, the check below for a missing warning
    // would pass at once.
    await expectText(/红富士苹果/)
    await expect.element(page.getByText(WARNING)).not.toBeInTheDocument()
  })

  // Reaches by taps the same empty list that the table above opens by address. A load is seen
  // first, so the empty text must come from the filter.
  it('shows the loads of the chosen type', async () => {
    await open('29', HALL)
    await expectText(/红富士苹果/)
    await tap('筛选')
    await tap('场外长途')
    await expectText('暂无场外长途货源')
  })
})

it('closes the form without a question once a driver from the market has been added', async () => {
  await open('01', '/pages-logistics/driver/contacts/index')
  await tap('新增司机')
  await field('手机号').fill('13800000030')
  // These four digits are the end of the number typed above. That number is still unsaved input
  // when the driver is added, yet closing must not lead to a question: no dialog of any kind may
  // remain.
  await page.getByPlaceholder('输手机号后 4 位，从系统司机库拉取').fill('0030')
  await tap('查找')
  await tap(/拉取$/)
  await expectText('已加入名单')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})

it('saves a corrected driver without a question after a lost answer', async () => {
  await open('01', '/pages-logistics/driver/contacts/index')
  await tap('新增司机')
  await field('手机号').fill('13900000077')
  await field('姓名').fill('何师傅')
  // The first save ends in a network error, which leaves open whether the driver was stored. The
  // second save sends another name for the same number.
  demo.once('app/quality/booking/user-drivers', lostAnswer)
  await tap('保存')
  await expectText('网络连接失败，请检查网络后重试')
  await field('姓名').fill('贺师傅')
  await tap('保存')
  await expectText('已保存')
  const found = (await listBookingDrivers()).filter(({ phone }) => phone === '13900000077')
  // For arrays, `toMatchObject` compares the length too, so a second driver with this number would
  // fail the test.
  expect(found).toMatchObject([{ driverName: '贺师傅' }])
})

describe('the vehicles', () => {
  const VEHICLES = '/pages-logistics/driver/vehicle/index'
  const vehicle = (id: number) => demo.market.vehicles.find(({ vehicleId }) => vehicleId === id)!

  it('stay as they are if the back end refuses', async () => {
    await open('30', VEHICLES)
    // `Response.json` sends HTTP status 200 unless told otherwise. The refusal is thus in the body
    // alone, and the page has to read `code` to notice it.
    const refusal = async () => Response.json({ code: 500, msg: '车辆已被公司停用' })
    demo.once('app/logistics/driver/vehicle/status', refusal)
    const toggle = page.getByRole('switch', { name: '开启车辆' })
    await tap(toggle)
    await expectText('车辆已被公司停用')
    await expect.element(toggle).toBeChecked()
    await waitAfterRefresh()
    await tap(toggle)
    await expect.element(toggle).not.toBeChecked()
    expect(vehicle(5113).enabled).toBe(0)
  })

  it('can be switched off again after a lost answer, if someone else has switched them on', async () => {
    await open('30', VEHICLES)
    const toggle = page.getByRole('switch', { name: '开启车辆' })
    demo.once('app/logistics/driver/vehicle/status', lostAnswer)
    await tap(toggle)
    await expect.element(toggle).not.toBeChecked()
    // Plays the other person, who switches the vehicle on after the switch here went off. The last
    // tap then asks for the same change as the one whose answer was lost, and the switch still has
    // to go off.
    vehicle(5113).enabled = 1
    await relaunch(VEHICLES)
    await expect.element(toggle).toBeChecked()
    await waitAfterRefresh()
    await tap(toggle)
    await expect.element(toggle).not.toBeChecked()
  })

  it('lose their plate if the driver says so, and stay off if another phone has switched them off', async () => {
    await open('30', VEHICLES)
    await tap('修改 冀F 5D603')
    await tap('无车牌')
    // Changed while the form is open, so the form was filled when `enabled` still had its former
    // value. Saving the plate must not bring that value back.
    vehicle(5113).enabled = 0
    await tap('保存')
    await expectText('保存成功')
    expect(vehicle(5113)).toMatchObject({ plateNo: '', modelId: 5105, enabled: 0 })
  })

  it('can only be switched on and off if they belong to the company', async () => {
    await open('05', VEHICLES)
    await tap('修改 冀F 5D602')
    await expectText('公司车辆由管理员维护，你只能开关是否使用')
  })
})

it('updates the number of completed waybills when the page is opened again', async () => {
  const MINE = '/pages-logistics/driver/mine/index'
  // `nth` counts from 0, so this is the second definition on the page. The text only has to
  // contain the count: '2' would match '12' as well.
  const counted = (count: string) => expect.element(page.getByRole('definition').nth(1)).toHaveTextContent(count)
  await open('05', MINE)
  await counted('2')
  // Nothing tells the page about this change. The count can go from 2 to 3 only if opening the
  // page again asks the back end anew.
  waybill(5003).status = 'COMPLETED'
  await relaunch(MINE)
  await counted('3')
})

it('shows the links for the gate once the identity has loaded or failed to load', async () => {
  const identity = lateAnswer()
  // Holds the answer back until `arrive()` is called, which leaves time to look at the loading
  // state.
  demo.once('app/logistics/identity', identity.answer)
  await open('29', '/pages-logistics/driver/mine/index')
  await expect.element(page.getByLabelText('加载中')).toBeVisible()
  // `elements()` looks once and doesn't retry, so the visible loading mark has to be awaited
  // before it.
  expect(page.getByText('我的批次').elements()).toEqual([])
  identity.arrive()
  await expectText('我的批次')

  // The second half covers the failure: another driver gets the button for a retry and the links
  // as well.
  demo.once('app/logistics/identity', offline)
  await open('30', '/pages-logistics/driver/mine/index')
  await expectText('重试')
  await expectText('我的批次')
})

describe('the receipts', () => {
  const RECEIPTS = '/pages-logistics/driver/receipt/index'

  it('load more pages until the receipt from the address is found', async () => {
    // 45 copies with the ids 90000 to 90044 and the date of waybill 5003. They push receipt 5005
    // down the list, so that it has to be fetched with a later page.
    const newer = Array.from({ length: 45 }, (_, index) => ({
      ...waybill(5010),
      id: 90_000 + index,
      createdAt: waybill(5003).createdAt,
    }))
    demo.market.waybills.push(...newer)
    await open('05', `${RECEIPTS}?id=5005`)
    await expectText('洋葱')
    // Being loaded is not enough: the receipt from the address has to be the first article, ahead
    // of the ones loaded before it.
    const first = document.querySelector('.frame.shown article')!
    expect(first.textContent).toContain('洋葱')
    await expectText('运单完成后可登记回单')
  })

  it('keep their photos, and a remark that others have just changed, when the status changes', async () => {
    await open('30', RECEIPTS)
    await tap('更新回单')
    await tap(dialogButton('已寄回'))
    // Set between opening the dialog and confirming it, so the dialog knows an older remark.
    // Writing that one back would lose this text.
    waybill(5006).receiptRemark = '顺丰 SF1234567890'
    await tap('确认登记')
    await expectText('回单状态已更新')
    expect(waybill(5006)).toMatchObject({
      receiptStatus: 'MAILED',
      receiptRemark: '顺丰 SF1234567890',
      receiptPhotos: [expect.stringContaining('places/paper.svg')],
    })
  })
})
