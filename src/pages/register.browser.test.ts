/*
 * Drives the registration page in a browser against a demo back end, from the phone number and SMS
 * code to the submitted application. Each test starts signed out, with a new demo and the
 * registration page on top of the login page. fillAccount has to come before fillCompany or
 * chooseIdentity, because it leads to the second step. Tests use demo.once to disturb a single
 * request, then check the screen, the demo's data and the onboarding status.
 */
import { beforeEach, expect, it, onTestFinished } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { getOnboardingStatus, OnboardingStatus } from '@/core/session/onboarding-status'
import { push, relaunch } from '@/platform/pages'
import { goBack } from '@/utils/router'
import { applications } from '../../demo-backend/accounts/applications'
import { openPuzzles } from '../../demo-backend/accounts/captcha'
import { openPagePaths, startApp } from '../../tests/app'
import { answering, connectDemo, lostAnswer, offline } from '../../tests/demo'
import { button, expectText, expectToast, tap } from '../../tests/screen'
import RegisterPage from './register.page.vue'

const REGISTER = 'app/auth/register'

const { user, signIn } = startApp({ 'pages/register/index': RegisterPage })

/**
 * Replaced before each test, so helpers have to read it when they run, as registered does.
 */
let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  user.clear()
  demo = connectDemo()
  // The pages below the form matter: the tests check which of them remain after the form is
  // closed.
  await relaunch('/pages/index/index')
  await push('/pages/login/index')
  await push('/pages/register/index')
})

/**
 * The default phone number is the one that registered looks for. Waiting for the message makes
 * sure that the code exists before the next step.
 */
async function fillAccount(phone = '13800000040') {
  await page.getByPlaceholder('请输入手机号').fill(phone)
  await tap('获取验证码')
  await expectText('验证码已发送')
  await page.getByPlaceholder('短信验证码').fill('123456')
  await tap('下一步')
}

async function chooseIdentity(name: RegExp) {
  // The button may have either text, so the helper accepts both.
  await tap(/^(选择|修改)$/)
  await tap(name)
  await tap(/^确定/)
}

/**
 * Expects the second step to be open. The first test finds these choices in the application: 全选
 * gives the business scope "1001,1002", and 个体工商户 the subject type "2".
 */
async function fillCompany() {
  await chooseIdentity(/^商户/)
  await tap('全选')
  await tap('个体工商户')
  await page.getByPlaceholder('请输入企业全称').fill('丰屿湾四十号菜行')
  await page.getByPlaceholder('统一社会信用代码').fill('91130609MA0000340X')
  await tap(page.getByRole('checkbox'))
}

const registered = () => demo.market.people.filter(({ phonenumber }) => phonenumber === '13800000040')

it('creates one account with one application, even after a lost answer', async () => {
  await fillAccount()
  await fillCompany()
  // The back end handles this request, but the page sees a network failure. The second tap
  // therefore repeats a registration that already exists, and must end in success without a second
  // account.
  demo.once(REGISTER, lostAnswer)
  await tap('提交申请')
  await expectText('网络连接失败，请检查网络后重试')
  await tap('提交申请')
  await expectText('提交成功')

  expect(registered()).toHaveLength(1)
  const own = applications(demo.market).filter(({ userId }) => userId === registered()[0]!.userId)
  expect(own).toMatchObject([
    { applyStatus: '0', companyName: '丰屿湾四十号菜行', subjectType: '2', businessScope: '1001,1002' },
  ])
  expect(getOnboardingStatus()).toBe(OnboardingStatus.PENDING)
  await tap('去登录')
  // Polled, because the pages change some time after the tap. The registration page must be gone
  // from the stack.
  await expect.poll(openPagePaths).toEqual(['/pages/index/index', '/pages/login/index'])
})

it('accepts an SMS code that has arrived although the answer was lost', async () => {
  demo.once('app/auth/sms', lostAnswer)
  await page.getByPlaceholder('请输入手机号').fill('13800000040')
  await tap('获取验证码')
  await expectText('网络连接失败，请检查网络后重试')
  await page.getByPlaceholder('短信验证码').fill('123456')
  // The failed request must not block this step, since the user may hold a valid code.
  await tap('下一步')
  await expectText(/^验证码剩余/)
})

it('accepts an SMS code that was sent before the page was opened again', async () => {
  await page.getByPlaceholder('请输入手机号').fill('13800000040')
  await tap('获取验证码')
  await expectText('验证码已发送')
  // Discards the open page with its state. Only the stored time of sending can now show that a
  // code is still valid, so no new one is requested.
  await relaunch('/pages/register/index')
  await page.getByPlaceholder('请输入手机号').fill('13800000040')
  await page.getByPlaceholder('短信验证码').fill('123456')
  await tap('下一步')
  await fillCompany()
  await tap('提交申请')
  await expectText('提交成功')
})

it('asks the next person for a new SMS code', async () => {
  await fillAccount()
  await fillCompany()
  await tap('提交申请')
  await tap('去登录')
  await expect.poll(openPagePaths).toHaveLength(2)
  await push('/pages/register/index')
  await page.getByPlaceholder('请输入手机号').fill('13800000041')
  await page.getByPlaceholder('短信验证码').fill('123456')
  await tap('下一步')
  // The code sent to the first person would still be within its time. The finished registration
  // must end that, or this number would pass the step without a code of its own.
  await expectText('验证码已过期，请回上一步重新获取')
})

it('approves a person at once, and derives the legal form from the identity', async () => {
  await fillAccount()
  await chooseIdentity(/^经纪人/)
  await page.getByPlaceholder('请输入姓名').fill('梁四十')
  // A person has no company data to fill in, so the test enters only a name.
  await expect.element(page.getByPlaceholder('统一社会信用代码')).not.toBeInTheDocument()
  await tap(page.getByRole('checkbox'))
  await tap('提交申请')
  await expectText('入驻已通过')
  expect(getOnboardingStatus()).toBe(OnboardingStatus.APPROVED)
})

it('does not change the status of a signed-in user who registers a friend', async () => {
  signIn(demo, '01')
  await fillAccount()
  await fillCompany()
  await tap('提交申请')
  await expectText('入驻申请已提交。对方用自己的手机号登录后可补充营业执照等企业资质，审核更快通过。')
  // The new application belongs to the friend. Taking over its pending status would show the
  // signed-in user a notice about somebody else's application.
  expect(getOnboardingStatus()).toBe(OnboardingStatus.UNKNOWN)
  await tap('知道了')
  await expect.poll(openPagePaths).toEqual(['/pages/index/index'])
})

it('keeps all values when the code expires, and the back key returns to the first step', async () => {
  await fillAccount()
  await fillCompany()
  const realNow = Date.now
  // Registered before the clock is changed, so the real one comes back even if an expectation
  // fails.
  onTestFinished(() => void (Date.now = realNow))
  // The clock still runs, but 11 minutes ahead, which is longer than a code is valid. A code
  // requested from now on is timed by the same clock and is valid again.
  Date.now = () => realNow() + 11 * 60_000
  await tap('提交申请')
  await expectToast('验证码已过期，请回上一步重新获取')
  expect(registered()).toHaveLength(0)

  await tap('返回')
  await tap('获取验证码')
  await expectText('验证码已发送')
  // The code field isn't filled again: it has to keep its value, just like the company's fields in
  // the second step.
  await tap('下一步')
  await expect.element(page.getByPlaceholder('请输入企业全称')).toHaveValue('丰屿湾四十号菜行')
  await tap('提交申请')
  await expectText('提交成功')
})

it('asks before a filled form is lost', async () => {
  await page.getByPlaceholder('请输入手机号').fill('13800000040')
  await tap('返回')
  // The back button must open a question instead of leaving, since one filled field is enough to
  // lose input.
  await tap('继续编辑')
  await expect.element(page.getByPlaceholder('请输入手机号')).toHaveValue('13800000040')
})

it('sends no code to a number that has an account', async () => {
  await page.getByPlaceholder('请输入手机号').fill('13800000001')
  await tap('获取验证码')
  await expectText('该手机号已注册')
  await tap('换号注册')
  await expect.element(page.getByPlaceholder('请输入手机号')).toHaveValue('')
  await expect.element(button('获取验证码')).toBeEnabled()
})

it('says that a number is registered only after a captcha, if the back end requires one', async () => {
  // Replaces one answer, so that the page learns nothing about the number before the captcha is
  // solved.
  demo.once('app/account/phone-status', answering({ captchaRequired: true }))
  await page.getByPlaceholder('请输入手机号').fill('13800000001')
  await tap('获取验证码')
  await expectText('操作过于频繁，请拖动滑块完成拼图')
  const slider = page.getByRole('slider')
  await expect.element(slider).toBeVisible()
  // The puzzle opened last is the one on the screen.
  const gap = [...openPuzzles(demo.market).values()].at(-1)!
  slider.element().focus()
  // Presses the key once for every two units of the gap, then confirms with Enter. A gap of 121
  // takes 61 presses and ends at 122, so rounding is off by one unit at most. The slider needs the
  // focus first, as keys go to the focused element.
  await userEvent.keyboard(`{ArrowRight>${Math.round(gap / 2)}/}{Enter}`)
  await expectText('该手机号已注册')
})

it('offers a retry if the identities could not be loaded', async () => {
  demo.once('app/auth/identities', offline)
  // The page opened by beforeEach may have its identities already. It is closed and opened again,
  // so that the disturbed request is that of the new page.
  await goBack()
  await push('/pages/register/index')
  await fillAccount()
  await tap('重试')
  await chooseIdentity(/^采购商/)
  await expect.element(button('取消采购商（买方）')).toBeVisible()
})
