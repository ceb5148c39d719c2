/*
 * Fills in and sends the request for a quality test as a user would, with the demo backend
 * answering. `openAs01` signs in and opens the page on top of the start page, and `changeTo` picks
 * another company in the dialog. Failures and delays are queued with `once` just before the step
 * that sends the request in question, so that no earlier request uses them up.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { push, relaunch } from '@/platform/pages'
import { qualityTests } from '../../demo-backend/quality/tests'
import { startApp } from '../../tests/app'
import { connectDemo, lateAnswer, offline } from '../../tests/demo'
import { choose, dialogButton, expectText, row, tap, wait } from '../../tests/screen'
import ApplyPage from './apply.page.vue'

const { signIn } = startApp({ 'pages-quality/apply/index': ApplyPage })

// Sets the clock to 5 in the morning. The truck in the sample market came an hour and a half ago. Shortly after midnight,
// that would be yesterday, and the page would not list its batch.
beforeEach(() => {
  // Only `Date` is replaced, so timers, and with them polling and waiting, run as usual. The clock
  // moves on with real time. Vitest calls the returned function after each test.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date().setHours(5), shouldAdvanceTime: true })
  return () => vi.useRealTimers()
})

async function openAs01() {
  const demo = connectDemo()
  signIn(demo, '01')
  await relaunch('/pages/index/index')
  await push('/pages-quality/apply/index')
  return demo
}

async function changeTo(company: RegExp) {
  await tap(/切换/)
  await tap(dialogButton(company))
}

it("requests a test for today's batch, which fills in everything but stall, destination and quantity", async () => {
  const { once, market } = await openAs01()
  qualityTests(market).forEach((test) => (test.issued = true)) // else today's batch already has an open test
  await changeTo(/青垄禾/)
  await choose('区号 / 货位', /A16/)
  await tap('选批次')
  await tap(dialogButton(/^PC/))
  await expect.element(row('车牌号')).toHaveTextContent('F 5D615')
  await choose('销售地', '河北省', '保定市', '确认')

  // The quantity is the one thing still missing, so the message must appear in the variety's own
  // row and go away once it is filled in.
  await tap('提交送检')
  await expect.element(row('西红柿')).toHaveTextContent('请填写第 1 个样品的抽样基数（斤）')
  const quantity = page.getByRole('textbox', { name: '西红柿基数', exact: true })
  await quantity.fill('4000')
  await expect.element(row('西红柿')).not.toHaveTextContent('请填写')

  // Only the request for the QR code fails. The test itself is accepted, so its number and a QR
  // code must still be shown.
  once('app/scan/qrcode', offline)
  await tap('提交送检')
  await expectText(/^JC\d+$/)
  await expect.element(page.getByRole('img', { name: '二维码' })).toBeVisible()
  await tap('继续送检')
  await expect.element(quantity).toHaveValue('4000')
})

it('shows the stalls of the chosen company, even if those of another one arrive later', async () => {
  const { once } = await openAs01()
  await expect.element(row('区号 / 货位')).toHaveTextContent('蔬菜区A12档口')
  // Holds back the answer for 青垄禾 until `late.arrive()`. By then 秦记 is chosen and its stalls are
  // on screen, and the late answer must not replace them.
  const late = lateAnswer()
  once('app/quality/stalls', late.answer)
  await changeTo(/青垄禾/)
  await expect.element(row('区号 / 货位')).toHaveTextContent('正在按商户查货位…')
  await changeTo(/秦记/)
  await expect.element(row('区号 / 货位')).toHaveTextContent('蔬菜区A12档口')
  late.arrive()
  // Gives the late answer time to do damage. Without the pause, the next check could pass before
  // the page has handled it.
  await wait(100)
  await expect.element(row('区号 / 货位')).toHaveTextContent('蔬菜区A12档口')
})

it('shows whether a search has failed or found nothing', async () => {
  const { once } = await openAs01()
  await tap('选批次')
  await page.getByRole('dialog').getByRole('textbox').fill('冀F 9Z999')
  // The first search fails, and its message is a button that searches again. The second one gets a
  // real answer, which is empty for this plate.
  once('app/quality/entry/lookup', offline)
  await tap(dialogButton('查询'))
  await tap(dialogButton(/查询失败/))
  await expectText('近 7 天没查到这辆车，关掉弹窗直接填车牌也能送检')
})
