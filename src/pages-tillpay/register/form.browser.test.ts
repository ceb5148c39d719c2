/*
 * Walks through the role, form and confirmation pages of the registration in a browser against the
 * demo back end. Values typed for one role must not appear under the other, must survive the way
 * back from the confirmation, and must be gone after registering. Users who come too early or are
 * already registered have to be sent on.
 */
import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { currentPagePath } from '@/core/page/top-page'
import { pageStack, push, relaunch } from '@/platform/pages'
import { loadLocalDraft } from '@/store/tillpay-drafts'
import { memberOf } from '../../../demo-backend/tillpay/members'
import { startApp } from '../../../tests/app'
import { connectDemo, lostAnswer } from '../../../tests/demo'
import { button, expectText, field, tap } from '../../../tests/screen'
import ConfirmPage from './confirm.page.vue'
import FormPage from './form.page.vue'
import RolePage from './role.page.vue'

const FORM = '/pages-tillpay/register/form'
const CONFIRM = '/pages-tillpay/register/confirm'

const { signIn } = startApp({
  'pages-tillpay/register/role': RolePage,
  'pages-tillpay/register/form': FormPage,
  'pages-tillpay/register/confirm': ConfirmPage,
})

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  demo = connectDemo()
  signIn(demo, '12')
  await relaunch('/pages/mine/index')
})

async function registerAs(role: RegExp) {
  await push('/pages-tillpay/register/role')
  await tap(role)
  await tap('开始注册')
}

it('keeps the typed values of each role, and removes them after the registration', async () => {
  await registerAs(/^农户/)
  await field(/^真实姓名/).fill('林小满')
  await tap('上一步')
  await expect.element(button(/^农户/)).toHaveAttribute('aria-pressed', 'true')
  await tap(/^经纪人/)
  await tap('开始注册')
  await expect.element(field(/^真实姓名/)).toHaveValue('')

  await field(/^真实姓名/).fill('林大满')
  // This number has 15 digits, but the rule wants 17 digits followed by a digit or X.
  await field('身份证号').fill('130609920315402')
  await tap('下一步')
  await expect.element(page.getByRole('alert')).toHaveTextContent('身份证号格式不正确')
  // The leading space and the small x are accepted, and the confirmation shows the number without
  // the one and with a capital X.
  await field('身份证号').fill(' 13060919920315402x')
  await tap('下一步')
  await expectText('13060919920315402X')
  await tap('返回修改')
  await expect.element(field(/^真实姓名/)).toHaveValue('林大满')
  await tap('下一步')

  // The answer to the registration gets lost. The user must still reach the next page, because the
  // back end has the new member by then.
  demo.once('app/tillpay/broker/register', lostAnswer)
  await tap('确认并注册')
  await expect.poll(currentPagePath).toBe('/pages-tillpay/onboarding/face')
  expect(memberOf(demo.market, 112)).toMatchObject({ roleType: 'BROKER', realName: '林大满' })
  expect(await loadLocalDraft('register', 'BROKER')).toBeNull()
  expect(await loadLocalDraft('register', 'FARMER')).toBeNull()
  // The registration pages have left the stack, so going back can't lead into them again.
  expect(pageStack()).toHaveLength(2)
})

it('opens the form first if there is nothing to confirm yet', async () => {
  await push(CONFIRM)
  await expect.poll(currentPagePath).toBe(FORM)
})

it.each([FORM, CONFIRM] as const)('redirects registered users from %s', async (address) => {
  signIn(demo, '31')
  await push(address)
  await expect.poll(currentPagePath).toBe('/pages-tillpay/entry/index')
})
