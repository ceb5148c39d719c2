import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { fetchAgreementPlans } from '@/api/agreements'
import { relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { answering, connectDemo, cut } from '../../../tests/demo'
import PlanPage from './plan.page.vue'

const { signIn } = startApp({ 'pages-trade/agreement/plan': PlanPage })

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  demo = connectDemo()
  signIn(demo, '01')
  await relaunch('/pages-trade/agreement/plan?id=4507')
})

const button = (name: string) => page.getByRole('button', { name, exact: true })
const said = (text: string) => expect.element(page.getByText(text).first()).toBeVisible()
const shownPeriods = () => document.querySelectorAll('article').length

it('still shows the periods that the user has opened after a price was proposed', async () => {
  await button('再看 40 期（还剩 45 期）').click()
  await expect.poll(shownPeriods).toBe(60)
  await button('提出本期价').last().click()
  await page.getByPlaceholder('如 1.25').fill('2.5')
  await button('提交').click()
  await said('已提出，等对方确认')
  await said('2.50')
  expect(shownPeriods()).toBe(60)
  await button('再看 5 期（还剩 5 期）').click()
  await expect.poll(shownPeriods).toBe(65)
})

it.each([
  { does: 'confirms no', from: '￥2.15', tap: () => button('确认对方报价 ￥2.15').click() },
  {
    does: 'names no other',
    from: '￥2.15',
    async tap() {
      await button('提出本期价').nth(1).click()
      await page.getByPlaceholder('如 1.25').fill('2.36')
      await button('提交').click()
    },
  },
  {
    does: 'delivers at no',
    from: '￥2.20',
    async tap() {
      await button('按本期开供货单').click()
      await button('确认开单').click()
    },
  },
])('$does price that the other side has changed meanwhile', async ({ from, tap }) => {
  await said('确认对方报价 ￥2.15')
  const plans = await fetchAgreementPlans(4507)
  const changed = plans.map((plan) => (plan.execPrice ? { ...plan, execPrice: 2.4 } : plan))
  demo.once('app/trade/agreement/plans/4507', answering(changed))
  await tap()
  await said(`本期执行价：${from} → ￥2.40`)
  expect(await fetchAgreementPlans(4507)).toEqual(plans)
})

it('asks again if others have ordered a part of the quantity meanwhile', async () => {
  await button('按本期开供货单').click()
  const quantity = page.getByPlaceholder('不超过本期剩余可开量')
  await expect.element(quantity).not.toHaveValue('50')
  const plans = await fetchAgreementPlans(4507)
  demo.once('app/trade/agreement/plans/4507', answering(plans.map((plan) => ({ ...plan, remainingQty: 50 }))))
  await button('确认开单').click()
  await expect.element(page.getByText(/剩余可开：.* → 50斤/)).toBeVisible()
  await expect.element(quantity).toHaveValue('50')
  expect(await fetchAgreementPlans(4507)).toEqual(plans)
})

it('shows the new price once its sheet is closed, though the answer was lost', async () => {
  demo.once('app/trade/agreement/plan/price', cut)
  await button('提出本期价').first().click()
  await page.getByPlaceholder('如 1.25').fill('2.36')
  await button('提交').click()
  await expect.element(button('提交')).toBeEnabled()
  await button('取消').click()
  await button('离开').click()
  await said('2.36')
})
