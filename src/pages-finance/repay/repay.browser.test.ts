/*
 * Runs the repayment page in a browser against the demo back end, from paying an instalment to
 * requesting the release of the pledge. The tests reach into the demo's data to play the part of
 * the bank or of a second phone, and lose answers to see whether a retry pays or requests twice.
 * What they expect depends on the order of steps, since the demo's state changes with the clock
 * and with each payment.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { setViewTenant } from '@/api/finance'
import { applyRepay, listReleases, listRepayPlans } from '@/api/finance-loans'
import { createErrand } from '@/core/request/errand'
import RepayPage from '@/pages-finance/repay.page.vue'
import { relaunch } from '@/platform/pages'
import { planOf, releasesOf, repay, repaymentsOf } from '../../../demo-backend/finance/loans'
import { startApp } from '../../../tests/app'
import { connectDemo, lostAnswer } from '../../../tests/demo'
import { button, expectText, tap } from '../../../tests/screen'

const { signIn } = startApp({ 'pages-finance/repay/index': RepayPage })

let demo: ReturnType<typeof connectDemo>
beforeEach(() => {
  // The clock has to run: Vue ignores a click if its listener was added at the same time.
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true })
  demo = connectDemo()
  // Vitest runs the returned function after each test, so the faked date doesn't leak into the
  // next one.
  return () => vi.useRealTimers()
})

/**
 * Moves the date alone. Timers are not faked, so they keep their real pace.
 */
const passMinutes = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000)

it('asks for no more than what is left, and for nothing that the bank has yet to confirm', async () => {
  signIn(demo, '06')
  await relaunch('/pages-finance/repay/index')
  await expectText('43,653.23')
  const [due] = await listRepayPlans()
  const plan = planOf(demo.market, due!.planId)
  // The page still shows the old sum. Of 43,653.23, the next instalment accounts for 26,773.33, so
  // 16,879.90 was left here, and this payment leaves 0.20.
  repay(demo.market, plan, 16_879.7) // on another phone
  passMinutes(1)

  await tap(button('立即还款').first())
  await expectText(/本期剩余应还 ¥0.20。/)
  demo.once('app/finance/repay', lostAnswer)
  await tap('确定')
  await expect.element(page.getByText('到账确认中', { exact: true }).first()).toBeVisible()
  // The 0.2 appears once although its answer was lost. The page must find out by itself that the
  // payment went through.
  expect(repaymentsOf(demo.market, plan).map(({ amount }) => amount)).toEqual([10_000.1, 16_879.9, 16_879.7, 0.2])

  // The first instalment now waits for confirmation, so the button pays the next one, with
  // 26,773.33.
  await tap(button('立即还款').first())
  await tap('确定')
  await expectText(/^还款单 HK\d+，金额 ¥26,773.33。/)
})

it('sends a new payment if the bank could not collect the first, even after a lost answer', async () => {
  signIn(demo, '06')
  await relaunch('/pages-finance/repay/index')
  await expectText('43,653.23')
  const [due] = await listRepayPlans()
  // Reads the demo's data at each call, so the counts below are current.
  const tries = () => repaymentsOf(demo.market, planOf(demo.market, due!.planId))
  const former = tries().length
  demo.once('app/finance/repay', lostAnswer)
  await tap(button('立即还款').first())
  await tap('确定')
  // The payment must be recorded before its status is changed. Otherwise at(-1) would pick an
  // older one.
  await vi.waitFor(() => expect(tries()).toHaveLength(former + 1))
  // The first payment has now failed, so the next tap must create another one and not repeat the
  // first.
  tries().at(-1)!.status = '40'
  await relaunch('/pages-finance/repay/index')
  await tap(button('立即还款').first())
  await tap('确定')
  await expectText(/^还款单 HK\d+/)
  expect(tries()).toHaveLength(former + 2)
})

it('requests the release of a repaid loan once, even after a lost answer, and again if the bank refuses', async () => {
  signIn(demo, '06')
  for (const { planId, status, totalAmount, paidAmount } of await listRepayPlans()) {
    // Pays the rest of each loan that isn't settled yet. toFixed removes the tiny remainder that a
    // subtraction of decimals can leave.
    if (status !== 30)
      await applyRepay(planId, Number((Number(totalAmount) - Number(paidAmount)).toFixed(2)), createErrand())
  }
  await relaunch('/pages-finance/repay/index?tab=release')
  await tap('+ 申请解押')
  await expectText('暂无可解押融资')
  await tap('确定')

  // Right after the payments no loan can be released. A minute later the demo offers one.
  passMinutes(1)
  await tap('+ 申请解押')
  demo.once('app/finance/release/apply', lostAnswer)
  await tap(/^栖霞红富士 · SQ/)
  // Waits until the request has been recorded, because its answer never reaches the page.
  await vi.waitFor(async () => expect(await listReleases()).toHaveLength(1))
  await tap('+ 申请解押')
  await expectText('暂无可解押融资')
  await tap('确定')
  await expectText('已申请')

  const releases = demo.market.pledges.flatMap((pledge) => releasesOf(demo.market, pledge))
  // Status 40 plays the refusal by the bank. It makes the loan available again, and the second
  // request adds a release and doesn't replace the first.
  releases.find(({ status }) => status === 10)!.status = 40
  await tap('+ 申请解押')
  await tap(/^栖霞红富士 · SQ/)
  await expectText('已提交解押申请')
  expect(await listReleases()).toHaveLength(2)
})

it('shows the loans of another company, but pays nothing for it', async () => {
  signIn(demo, '09')
  setViewTenant({ code: '100103', name: '明珂鲜果' })
  await relaunch('/pages-finance/repay/index')
  await expectText('43,653.23')
  await tap(button('立即还款').first())
  await expectText('当前为「明珂鲜果」只读视图，办理请用该企业账号登录')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  setViewTenant({ code: '100104', name: '庆岭葱姜蒜' })
  // Waits for the other company's loan first, so that the old sum is looked for in a loaded list
  // and not on a page that is still empty.
  await expectText('安丘大姜 · 第 1 期')
  await expect.element(page.getByText('43,653.23')).not.toBeInTheDocument()
})
