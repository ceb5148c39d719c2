/*
 * Plays both sides of a warehouse appointment against the demo back end: the merchant, who books
 * or cancels, and the keeper, who accepts, rejects and completes. `demo` is connected anew before
 * each test, and a test changes sides by calling `signIn` with another user and then `relaunch`.
 * Some tests also edit the demo's records directly, to play a change that happens elsewhere while
 * a sheet is open.
 */
import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import AppointmentPage from '@/pages-logistics/warehouse/appointment.page.vue'
import { relaunch } from '@/platform/pages'
import { appointments, records } from '../../../../demo-backend/warehouse/appointments'
import { startApp } from '../../../../tests/app'
import { connectDemo, offline } from '../../../../tests/demo'
import { button, expectText, expectToast, field, row, tab, tap, wait } from '../../../../tests/screen'
import StoredPage from '../third/stock.page.vue'
import WarrantPage from '../warrant.page.vue'
import KeeperPage from './keeper.page.vue'

const { signIn } = startApp({
  'pages-logistics/warehouse/appointment/index': AppointmentPage,
  'pages-logistics/warehouse/appointment/keeper': KeeperPage,
  'pages-logistics/warehouse/warrant/index': WarrantPage,
  'pages-logistics/warehouse/third/stock': StoredPage,
})

let demo: ReturnType<typeof connectDemo>

beforeEach(() => {
  demo = connectDemo('06')
  signIn(demo, '06')
})

it('books a pickup, which reduces the stock and the warrant once the keeper has confirmed it', async () => {
  await relaunch('/pages-logistics/warehouse/appointment/index')
  await tap('＋ 预约出库')
  await tap(row('提取仓单').getByRole('button'))
  await tap(/皇冠梨/)
  await expect.element(page.getByPlaceholder('最多 30000斤')).toBeVisible()
  await field('提取数量').fill('2000')
  await tap(row('期望提货日期').getByRole('button'))
  await tap('今天')
  // The first attempt lacks the 销地 and only raises a toast. The quantity and the day must survive
  // it, because the second attempt doesn't fill them in again.
  await tap('提交预约')
  await expectToast('请填写销地')
  await field('销地（货发到哪里）').fill(' 市场自提 ')
  await tap('提交预约')
  await expectText('出库预约已提交')
  await expect.element(page.getByText('待确认', { exact: true }).first()).toBeVisible()

  signIn(demo, '07')
  await relaunch('/pages-logistics/warehouse/appointment/keeper')
  await expectText('预约出库')
  await tap(button('受理').first())
  await expectText('已受理')
  await tap(tab('待到货'))
  await tap('核销提货')
  await expectText(/（皇冠梨 2000斤） 的货物已提走？/)
  await tap('确定')
  await expectText('已核销')

  // Back to the merchant: the form offered at most 30000斤, so the 2000斤 picked up leave 28000 on
  // the warrant and in the stock.
  signIn(demo, '06')
  await relaunch('/pages-logistics/warehouse/warrant/index')
  await expectText('28000 斤')
  await relaunch('/pages-logistics/warehouse/third/stock')
  await expectText('28000')
})

it('keeps the reason if the rejection could not be sent', async () => {
  signIn(demo, '07')
  await relaunch('/pages-logistics/warehouse/appointment/keeper')
  await tap(button('驳回').last())
  await tap('确认驳回')
  await expectText('请填写驳回原因')
  await field('驳回预约').fill(' 库位已满 ')
  // One request fails for lack of a connection. The sheet has to stay open with the text as typed,
  // spaces included, so that the next tap can send it again.
  demo.once('app/warehouse/appointment/6603/reject', offline)
  await tap('确认驳回')
  await expectText(/网络连接失败/)
  await expect.element(field('驳回预约')).toHaveValue(' 库位已满 ')
  await tap('确认驳回')
  await expectText('没有待受理的预约')

  signIn(demo, '25')
  await relaunch('/pages-logistics/warehouse/appointment/index')
  await expectText('库位已满')
})

it('keeps the typed reason when a new appointment pushes the rejected one to the next page', async () => {
  const all = records(demo.market)
  const waiting = all.find(({ status }) => status === 1)!
  // Each copy gets its own id, because the sheet finds its appointment in the list by id.
  const add = () => all.push({ ...waiting, appointmentId: demo.market.nextId() })
  for (let count = 0; count < 10; count++) add()
  signIn(demo, '07')
  await relaunch('/pages-logistics/warehouse/appointment/keeper')
  const rejections = button('驳回')
  await expect.poll(() => rejections.elements().length).toBeGreaterThan(9)
  // Index 9 is the tenth button, which is why the poll above waits for more than nine.
  await tap(rejections.nth(9))
  await field('驳回预约').fill('库位已满')

  add()
  document.dispatchEvent(new Event('visibilitychange')) // the user comes back from a phone call
  // The field holds the same text before and after the refresh, so there is no change to poll for.
  // The fixed wait gives the refresh time to arrive.
  await wait(800)
  await expect.element(field('驳回预约')).toHaveValue('库位已满')
  await tap('确认驳回')
  await expectText('已驳回')
  expect(all.filter(({ rejectReason }) => rejectReason === '库位已满')).toHaveLength(1)
})

it('closes the sheet if the other side has settled the appointment meanwhile', async () => {
  const [arrival] = appointments(demo.market).filter(({ status }) => status === 1)
  signIn(demo, '25')
  await relaunch('/pages-logistics/warehouse/appointment/index')
  await tap('取消预约')
  // Only status 1 counts as unanswered, so the merchant's sheet is out of date from here on.
  arrival!.status = 2
  await tap('确定取消')
  await expectText('预约状态已变化')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()

  arrival!.status = 1
  signIn(demo, '07')
  await relaunch('/pages-logistics/warehouse/appointment/keeper')
  await tap(button('驳回').last())
  await field('驳回预约').fill('库位已满')
  // No appointment is waiting now, so the keeper's refreshed list is empty. A missing row alone
  // doesn't close the sheet; the refused request has to.
  arrival!.status = 4
  await tap('确认驳回')
  await expectText('没有待受理的预约')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})
