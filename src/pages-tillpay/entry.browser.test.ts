/*
 * Checks the entry page, which loads the user's status and passes them on to the page for their
 * next step. The tests open it from another page, so that the length of the stack shows whether it
 * was replaced. They also cover a status that can't be loaded, and guests, who have to log in
 * first.
 */
import { beforeEach, expect, it } from 'vitest'
import type { TillpayStatus } from '@/api/tillpay'
import { currentPagePath } from '@/core/page/top-page'
import { back, pageStack, push, relaunch } from '@/platform/pages'
import { startApp } from '../../tests/app'
import { answering, connectDemo, offline, refusing } from '../../tests/demo'
import { button, expectText, tap } from '../../tests/screen'
import EntryPage from './entry.page.vue'

const ENTRY = '/pages-tillpay/entry/index'

const { signIn, user } = startApp({ 'pages-tillpay/entry/index': EntryPage })

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  demo = connectDemo()
  signIn(demo, '12')
  await relaunch('/pages/mine/index')
})

it.each<{ status: TillpayStatus; route: string }>([
  { status: { roleStatus: 'NONE', nextStep: 'HOME' }, route: '/pages-tillpay/register/role' },
  { status: { registerStatus: 1 }, route: '/pages-tillpay/register/role' },
  { status: { roleStatus: 'ACTIVE', registerStatus: 0, nextStep: 'HOME' }, route: '/pages-tillpay/register/role' },
  { status: { roleStatus: 'CARD_PENDING', nextStep: 'BANK_CARD' }, route: '/pages-tillpay/onboarding/bank' },
  { status: { roleStatus: 'ACTIVE', nextStep: 'HOME', roleType: 'BROKER' }, route: '/pages-tillpay/broker/home' },
  { status: { roleStatus: 'PENDING', nextStep: 'SOMETHING_NEW' }, route: '/pages-tillpay/onboarding/face' },
])('redirects from $status to $route', async ({ status, route }) => {
  // 'HOME' as the next step is not enough: with `roleStatus` 'NONE' or `registerStatus` 0, the
  // user still has to choose a role. The unknown step of a pending user leads to the face
  // verification.
  demo.once('app/tillpay/status', answering(status))
  await push(ENTRY)
  await expect.poll(currentPagePath).toBe(route)
  expect(pageStack()).toHaveLength(2)
})

it.each([
  { happen: offline, says: '请检查网络后重试' },
  { happen: refusing('服务维护中'), says: '服务维护中' },
])('shows "$says" if the status cannot be loaded, and tries again', async ({ happen, says }) => {
  demo.once('app/tillpay/status', happen)
  await push(ENTRY)
  await expectText(says)
  // Only the first request was set to fail. The second gets the demo's own status for this user,
  // who has yet to choose a role.
  await tap('重新加载')
  await expect.poll(currentPagePath).toBe('/pages-tillpay/register/role')
})

it('sends guests to the login page once, and lets them come back', async () => {
  user.clear()
  await push(ENTRY)
  await expect.poll(currentPagePath).toContain('/pages/login/index')
  // Coming back must not open the login page again, or guests could never leave it. They get a
  // button instead.
  await back()
  await expect.element(button('去登录')).toBeVisible()
  expect(currentPagePath()).toBe(ENTRY)
})
