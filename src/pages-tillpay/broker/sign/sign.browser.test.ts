/*
 * Checks the page where a broker accepts or refuses the invitation of a company. Each test starts
 * on another page as the same invited broker, then opens the sign page. Most of them disturb one
 * step, by a failed request, a lost answer or a change in the demo's data, and compare what the
 * page shows with the `signStatus` that the back end holds.
 */
import { beforeEach, expect, it } from 'vitest'
import { currentPagePath } from '@/core/page/top-page'
import { pageStack, push, relaunch } from '@/platform/pages'
import { memberOf } from '../../../../demo-backend/tillpay/members'
import { startApp } from '../../../../tests/app'
import { answering, connectDemo, lostAnswer, offline } from '../../../../tests/demo'
import { button, dialogButton, expectText, tap } from '../../../../tests/screen'
import SignPage from '../sign.page.vue'

const SIGN = '/pages-tillpay/broker/sign'
const HOME = '/pages-tillpay/broker/home'
const STATUS = 'app/tillpay/status'

const { signIn } = startApp({ 'pages-tillpay/broker/sign': SignPage })

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  demo = connectDemo()
  signIn(demo, '36')
  await relaunch('/pages/mine/index')
})

/**
 * Reads the state afresh on each call: 1 is invited, 2 signed and 4 refused.
 */
const signStatus = () => memberOf(demo.market, 136)!.signStatus

it('does not sign if the terms have changed since the broker saw them', async () => {
  demo.once(STATUS, offline)
  await push(SIGN)
  await expect.element(button('重试')).toBeVisible()
  await expect.element(button('确认协议并签约')).not.toBeInTheDocument()

  const invitation = { nextStep: 'BROKER_SIGN', signStatus: 1, merchantName: '保定青垄禾农产品有限公司' }
  // Only this answer says 1%, while the demo itself has 1.5%. The page shows the old rate, and the
  // tap on 确认协议并签约 meets the new one. The state must still be 1 until the broker has seen the
  // difference and confirmed again.
  demo.once(STATUS, answering({ ...invitation, commissionRate: 0.01 }))
  await tap('重试')
  await tap('确认协议并签约')
  await expectText('佣金比例：1% → 1.5%')
  expect(signStatus()).toBe(1)

  await tap('知道了')
  await tap('确认协议并签约')
  await expect.poll(currentPagePath).toBe(HOME)
  expect(signStatus()).toBe(2)
})

it('continues after a lost answer if the broker has signed', async () => {
  await push(SIGN)
  // The back end carries out the request, but the page gets no answer. It has to find out that the
  // broker has signed instead of reporting a failure.
  demo.once('app/tillpay/broker/sign', lostAnswer)
  await tap('确认协议并签约')
  await expect.poll(currentPagePath).toBe(HOME)
  expect(signStatus()).toBe(2)
})

it('shows a refusal whose answer was lost, and no longer offers to sign', async () => {
  await push(SIGN)
  demo.once('app/tillpay/broker/refuse-sign', lostAnswer)
  await tap('拒绝签约')
  await tap(dialogButton('拒绝签约'))
  await expectText('已拒绝签约，等待企业重新邀请')
  expect(signStatus()).toBe(4)
  await expect.element(button('确认协议并签约')).not.toBeInTheDocument()
})

it('does not refuse if the invitation is from another company by now', async () => {
  await push(SIGN)
  await tap('拒绝签约')
  // The invitation changes while the dialog is open. The broker meant to refuse the company shown
  // before, so nothing is sent for the new one.
  memberOf(demo.market, 136)!.merchantTenantCode = '100101'
  await tap(dialogButton('拒绝签约'))
  await expectText(/^挂靠商户：保定青垄禾农产品有限公司 → /)
  expect(signStatus()).toBe(1)
})

it('stays on the page after a refusal, and goes back to the bank card', async () => {
  await push(SIGN)
  await tap('拒绝签约')
  await expectText('确认拒绝当前企业的签约邀请吗？')
  await tap(dialogButton('拒绝签约'))
  await expectText('已拒绝签约，等待企业重新邀请')
  expect(currentPagePath()).toBe(SIGN)
  await tap('返回')
  await expect.poll(currentPagePath).toBe('/pages-tillpay/onboarding/bank')
})

it.each([
  { nextStep: 'HOME', route: HOME },
  { nextStep: 'BANK_CARD', route: '/pages-tillpay/onboarding/bank' },
  { nextStep: 'FACE_AUTH', route: '/pages-tillpay/onboarding/face' },
])('redirects to the page for $nextStep', async ({ nextStep, route }) => {
  demo.once(STATUS, answering({ roleType: 'BROKER', nextStep }))
  await push(SIGN)
  await expect.poll(currentPagePath).toBe(route)
  // The stack holds the start page and the target. The sign page was replaced, so going back
  // doesn't lead to it and redirect again.
  expect(pageStack()).toHaveLength(2)
})
