/*
 * Runs the page of an agreement's delivery periods in a real browser against a demo backend. The
 * tests act through the buttons and fields, and either replace single answers of the backend or
 * change its data directly, as if the other side had acted. Most concern two dangers: acting on a
 * price or quantity that has changed meanwhile, and sending something twice after a lost answer.
 */
import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { fetchAgreementPlans } from '@/api/agreements'
import { relaunch } from '@/platform/pages'
import { periodsOf } from '../../../demo-backend/trade/agreement-plans'
import { startApp } from '../../../tests/app'
import { answering, connectDemo, lostAnswer, offline, lostAnswerThen } from '../../../tests/demo'
import { button, expectText, tap } from '../../../tests/screen'
import PlanPage from './plan.page.vue'

const { signIn } = startApp({ 'pages-trade/agreement/plan': PlanPage })

let demo: ReturnType<typeof connectDemo>

// Every test gets a new backend, so changes to its periods don't reach the next test. Signing in
// comes before the page is opened, as the page loads its data for that user.
beforeEach(async () => {
  demo = connectDemo()
  signIn(demo, '01')
  await relaunch('/pages-trade/agreement/plan?id=4507')
})

const shownPeriods = () => document.querySelectorAll('article').length

// There are 65 periods and 20 are shown at first: the button offers 40 of the remaining 45, which
// makes 60. Proposing a price must not fold the list back to 20.
it('still shows the periods that the user has opened after a price was proposed', async () => {
  await tap('再看 40 期（还剩 45 期）')
  await expect.poll(shownPeriods).toBe(60)
  await tap(button('提出本期价').last())
  await page.getByPlaceholder('如 1.25').fill('2.5')
  await tap('提交')
  await expectText('已提出，等对方确认')
  await expectText('2.50')
  expect(shownPeriods()).toBe(60)
  await tap('再看 5 期（还剩 5 期）')
  await expect.poll(shownPeriods).toBe(65)
})

// Three ways to act on a price that is out of date. In each, the user has to see the change first,
// and nothing may be carried out.
it.each([
  { does: 'confirms it', from: '￥2.15', tap: () => tap('确认对方报价 ￥2.15') },
  {
    does: 'proposes another',
    from: '￥2.15',
    async tap() {
      await tap(button('提出本期价').nth(1))
      await page.getByPlaceholder('如 1.25').fill('2.36')
      await tap('提交')
    },
  },
  {
    does: 'delivers at it',
    from: '￥2.20',
    async tap() {
      await tap('按本期开供货单')
      await tap('确认开单')
    },
  },
])('shows the new price if the other side has changed it before the user $does', async ({ from, tap }) => {
  // Waits for the page's first load; otherwise that load could use up the changed answer prepared
  // below.
  await expectText('确认对方报价 ￥2.15')
  const plans = await fetchAgreementPlans(4507)
  // Periods without a price stay as they are; the others get 2.4, which differs from both prices
  // on show.
  const changed = plans.map((plan) => (plan.execPrice ? { ...plan, execPrice: 2.4 } : plan))
  demo.once('app/trade/agreement/plans/4507', answering(changed))
  // This is the case's own `tap`, which hides the imported one here.
  await tap()
  await expectText(`本期执行价：${from} → ￥2.40`)
  // The backend still has its old data, so the action was held back and not sent with the changed
  // price.
  expect(await fetchAgreementPlans(4507)).toEqual(plans)
})

it('asks again if others have ordered a part of the quantity meanwhile', async () => {
  await tap('按本期开供货单')
  const quantity = page.getByPlaceholder('不超过本期剩余可开量')
  // Makes sure that the field doesn't start with 50, or the check at the end would prove nothing.
  await expect.element(quantity).not.toHaveValue('50')
  const plans = await fetchAgreementPlans(4507)
  demo.once('app/trade/agreement/plans/4507', answering(plans.map((plan) => ({ ...plan, remainingQty: 50 }))))
  await tap('确认开单')
  await expectText(/剩余可开：.* → 50斤/)
  await expect.element(quantity).toHaveValue('50')
  expect(await fetchAgreementPlans(4507)).toEqual(plans)
})

// The first try fails offline, then the price falls from 2.20 to 2.00. The user is told once; the
// next try asks just whether the order was found, and then creates it.
it('shows a new price only once before the order is created, though the first request was lost', async () => {
  await tap('按本期开供货单')
  const { orders, agreements } = demo.market
  const agreement = agreements.find(({ agreementId }) => agreementId === 4507)!
  // The object is the backend's own, so setting its price below changes what the page loads next.
  const period = periodsOf(demo.market, agreement)[0]!
  demo.once(`app/trade/agreement/plan/${period.planId}/order`, offline)
  await tap('确认开单')
  await expectText('网络连接失败，请检查网络后重试')
  period.execPrice = 2
  await tap('确认开单')
  await expectText('本期执行价：￥2.20 → ￥2.00')
  await tap('知道了')
  // Counted before the last try, to show that all the tries together end in a single new order
  // from here on.
  const { length } = orders
  await tap('确认开单')
  await tap('没有找到，重新提交')
  await expect.poll(() => orders.length).toBe(length + 1)
})

it('shows the new price once its sheet is closed, though the answer was lost', async () => {
  demo.once('app/trade/agreement/plan/price', lostAnswer)
  await tap(button('提出本期价').first())
  await page.getByPlaceholder('如 1.25').fill('2.36')
  await tap('提交')
  // The button is enabled again once the request has ended, so the sheet is not closed while it is
  // still running.
  await expect.element(button('提交')).toBeEnabled()
  await tap('取消')
  await tap('离开')
  await expectText('2.36')
})

it('leaves a price confirmed if the other side has confirmed it, though the answer to the proposal was lost', async () => {
  await tap(button('提出本期价').nth(1))
  await page.getByPlaceholder('如 1.25').fill('2.36')
  const agreement = demo.market.agreements.find(({ agreementId }) => agreementId === 4507)!
  const period = periodsOf(demo.market, agreement)[1]!
  demo.once('app/trade/agreement/plan/price', lostAnswer)
  await tap('提交')
  // The backend has stored the price although its answer gets lost. Only then can the other side
  // confirm it.
  await expect.poll(() => period.execPrice).toBe(2.36)
  period.priceConfirmed = 1
  await expectText('网络连接失败，请检查网络后重试')
  await tap('提交')
  await expectText(/提交已收到/)
  // Sending the proposal again must not reset the confirmation to open.
  expect(period).toMatchObject({ execPrice: 2.36, priceConfirmed: 1 })
})

it('proposes a price again if the other side has set its own again, though the first answer was lost', async () => {
  await tap(button('提出本期价').nth(1))
  await page.getByPlaceholder('如 1.25').fill('2.36')
  const agreement = demo.market.agreements.find(({ agreementId }) => agreementId === 4507)!
  const period = periodsOf(demo.market, agreement)[1]!
  // A copy, because `period` itself changes when the price is stored; it is put back after that to
  // play the other side setting its own price again.
  const before = { ...period }
  demo.once(
    'app/trade/agreement/plan/price',
    lostAnswerThen(() => Object.assign(period, before)),
  )
  await tap('提交')
  await expectText('网络连接失败，请检查网络后重试')
  await tap('提交')
  await expectText('已提出，等对方确认')
  // Unlike the test above, the user's price is no longer in place, so the second try has to
  // propose it anew.
  expect(period.execPrice).toBe(2.36)
})
