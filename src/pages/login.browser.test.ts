/*
 * Drives the login page and the password reset in a browser against a demo back end, and checks
 * where the user lands, what is left of the session and how many requests went out. Before each
 * test the user is cleared, the demo is connected anew and the app starts on the home tab, so the
 * expected page stacks build on that tab. `demo.once` changes the next answer for one path and
 * therefore has to come before the action that sends the request. The helpers fill in the forms
 * and solve the captcha, while `times` counts the requests recorded for a path.
 */
import { beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { nextTick } from 'vue'
import { get } from '@/core/request/request'
import { navigateToLogin, setLoginRedirect } from '@/core/session/login-navigation'
import { setOnboardingStatus } from '@/core/session/onboarding-status'
import ResetPage from '@/pages-user/account/reset-password.page.vue'
import { push, relaunch } from '@/platform/pages'
import { getStored, setStored } from '@/platform/storage'
import type { PageUrl } from '@/routes'
import { goBack, openPage } from '@/utils/router'
import { openPuzzles } from '../../demo-backend/accounts/captcha'
import { openPagePaths, startApp } from '../../tests/app'
import { after, answering, connectDemo, lostAnswer, expired, offline } from '../../tests/demo'
import { button, expectText, tab, tap } from '../../tests/screen'
import LoginPage from './login.page.vue'

/**
 * These paths have no leading slash, which is also how `requestedPaths` records them.
 */
const LOGIN = 'app/auth/login'
const PROFILE = 'app/auth/profile'
const SMS = 'app/auth/sms'
const INITIAL = 'app/account/initialPassword'
const RESET = 'app/account/reset-password'

const { user } = startApp({ 'pages/login/index': LoginPage, 'pages-user/account/reset-password': ResetPage })

let demo: ReturnType<typeof connectDemo>
let requestedPaths: string[]

beforeEach(async () => {
  user.clear()
  demo = connectDemo()
  requestedPaths = []
  // Kept before the spy takes its place: the recorder passes each call on to this function, and
  // would call itself endlessly if it used the global one.
  const { fetch } = globalThis
  vi.spyOn(globalThis, 'fetch').mockImplementation((input, init) => {
    // The origin is needed to resolve relative addresses. The query is dropped, so
    // `/app/auth/sms?scene=login` is recorded as `app/auth/sms`.
    requestedPaths.push(new URL(input instanceof Request ? input.url : input, location.origin).pathname.slice(1))
    return fetch(input, init)
  })
  // Runs after a failed test too, so that no recorder outlives its test.
  onTestFinished(() => void vi.restoreAllMocks())
  await relaunch('/pages/index/index')
})

const times = (path: string) => requestedPaths.filter((one) => one === path).length

async function fillSms(phone = '13800000001', code = '123456') {
  await page.getByPlaceholder('请输入手机号').fill(phone)
  await page.getByPlaceholder('短信验证码').fill(code)
}

/**
 * Ticks the consent box first, because the page asks for consent instead of sending the form
 * without it. Another tap would untick the box, so tests that try again on the same page only tap
 * the button.
 */
async function signInBySms(phone?: string) {
  await tap(page.getByRole('checkbox'))
  await fillSms(phone)
  await tap('登 录')
}

/** Makes the SMS code invalid, as if it had been used. */
function spendCode() {
  demo.market.about.signIn.smsCode = ''
}

/**
 * The login page opens on the SMS tab, so the fields for the password appear only after switching.
 */
async function fillPassword(password: string) {
  await tap(tab('密码登录'))
  await page.getByPlaceholder('请输入手机号或账号').fill('13800000001')
  await page.getByPlaceholder('请输入密码').fill(password)
}

/**
 * Takes the solution from the demo back end, whose last open puzzle is the one on screen. The loop
 * counts 2 for each key press: a gap of 45 takes 23 presses, which make 46, so the slider ends
 * less than 2 beyond the gap.
 */
async function solveCaptcha() {
  await expectText('拖动滑块完成拼图')
  const gap = [...openPuzzles(demo.market).values()].at(-1)!
  const slider = page.getByRole('slider').element()
  const press = (key: string) => slider.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))
  for (let x = 0; x < gap; x += 2) press('ArrowRight')
  // Vue updates the page asynchronously. Enter has to wait until the key presses have taken
  // effect.
  await nextTick()
  press('Enter')
}

describe('signing in', () => {
  it('asks for consent, and then opens the order that needed the sign-in', async () => {
    void openPage('/pages-trade/order/detail', { id: 4004 })
    await tap('去登录')
    await fillSms('138 0000 0001')
    await userEvent.keyboard('{Enter}')
    await expectText(/登录前请阅读并同意/)
    // Nothing may be sent before the user agrees. Agreeing then continues the sign-in by itself,
    // without a second submit.
    expect(times(LOGIN)).toBe(0)
    await tap('同意并继续')

    await expectText('登录成功')
    await expect.poll(openPagePaths).toEqual(['/pages/index/index', '/pages-trade/order/detail?id=4004'])
    expect(user.userInfo).toMatchObject({ nickName: '秦家旺' })
    expect(user.roles).toContain('seller')
    await goBack()
    expect(openPagePaths()).toEqual(['/pages/index/index'])
  })

  // Leaves the user on the login page after a session has ended on `address`. The profile request
  // is sent by hand just to meet the expired session, and its error is ignored because only the
  // way to the login page matters. `userId` tells whose session it was.
  async function loseSessionOn(address: PageUrl, userId: number) {
    user.setAuth({ token: `demo-${userId}-old`, userInfo: { userId } })
    await push(address)
    demo.once(PROFILE, expired)
    await get(PROFILE).catch(() => {})
    await expectText('请先登录')
    await expect.element(button('登 录')).toBeVisible()
  }

  it('returns to the page on which the session has ended, and keeps the way back from there', async () => {
    await push('/pages-trade/hall/detail?id=2001')
    await loseSessionOn('/pages-trade/order/detail?id=4004', 101)
    await signInBySms()
    // The stack holds only the order page, so the way back to the listing cannot come from the
    // stack. It has to survive the sign-in in the stored navigation, which `landAfterLogin` writes
    // again with the new page.
    await expect.poll(openPagePaths).toEqual(['/pages-trade/order/detail?id=4004'])
    await goBack()
    expect(openPagePaths()).toEqual(['/pages-trade/hall/detail?id=2001'])
  })

  // The same phone signs in as in the test above, but the ended session belonged to user 106
  // instead of 101. Neither the page nor the scanned code may pass to the next user, who lands on
  // the home page of a seller.
  it('does not open what the previous user had begun', async () => {
    await loseSessionOn('/pages-trade/order/detail?id=4002', 106)
    setStored('pendingScanRaw', 'CK6501')
    await signInBySms()
    await expect.poll(openPagePaths).toEqual(['/pages-trade/listing/manage'])
    expect([getStored('pendingScanRaw'), getStored('loginNav')]).toEqual(['', ''])
  })

  // The first target is a tab, which opens by its path alone and loses `?tab=2`. The second is no
  // page of the app: replacing and relaunching both fail, which leaves the user's home page. The
  // third is empty and leads there directly.
  it.each<{ to: string; lands: string[] }>([
    { to: '/pages/hall/purchase?tab=2', lands: ['/pages/hall/purchase'] },
    { to: '/pages-workbench/gone?id=1', lands: ['/pages-trade/listing/manage'] },
    { to: '', lands: ['/pages-trade/listing/manage'] },
  ])('with the target "$to" opens $lands', async ({ to, lands }) => {
    setLoginRedirect(to)
    await push('/pages/login/index')
    await signInBySms()
    await expect.poll(openPagePaths).toEqual(lands)
  })

  it('leaves no login page in the stack, and accepts an address that was encoded twice', async () => {
    // Encoded twice, the leading slash becomes `%252F`. Reading the query decodes it once, and
    // `rememberRedirect` recognizes the remaining `%2F` and decodes the address again.
    const redirect = encodeURIComponent(encodeURIComponent('/pages-trade/hall/detail?id=2001'))
    await push('/pages/login/index')
    await push(`/pages/login/index?redirect=${redirect}`)
    await signInBySms()
    // Both login pages lie above the home tab, so `countPastPages` returns 2 and the target
    // replaces the two of them.
    await expect.poll(openPagePaths).toEqual(['/pages/index/index', '/pages-trade/hall/detail?id=2001'])
  })

  // The target has the same address as the page that the guest saw. `countPastPages` counts that
  // page too, so it appears once in the stack instead of twice.
  it('opens the page again, in place of its guest version', async () => {
    await push('/pages-user/info/index')
    navigateToLogin()
    await signInBySms()
    await expect.poll(openPagePaths).toEqual(['/pages/index/index', '/pages-user/info/index'])
  })

  it('sends one request, however often the user submits', async () => {
    await push('/pages/login/index')
    await tap(page.getByRole('checkbox'))
    await fillSms()
    await userEvent.keyboard('{Enter}{Enter}{Enter}')
    await expectText('登录成功')
    // The form stays on screen for a moment after the success message. Submitting again in that
    // time must not send a second request.
    await userEvent.keyboard('{Enter}')
    await expect.poll(openPagePaths).toEqual(['/pages-trade/listing/manage'])
    expect(times(LOGIN)).toBe(1)
  })

  it('can be skipped, which also forgets the target page', async () => {
    await push('/pages-trade/hall/detail?id=2001')
    navigateToLogin()
    await tap('暂不登录，先逛逛 ›')
    await expect.poll(openPagePaths).toEqual(['/pages/index/index'])
    // Reads the storage directly: a removed key gives undefined, whereas a key left with an empty
    // text would fail.
    expect([localStorage.loginRedirect, localStorage.loginNav]).toEqual([undefined, undefined])
  })
})

describe('the captcha', () => {
  beforeEach(async () => {
    await push('/pages/login/index')
    await tap(page.getByRole('checkbox'))
  })

  // A refused password uses up its puzzle, so the second attempt needs a new one. `solveCaptcha`
  // finds it as the last of the open puzzles.
  it('is required for each password, and the typed values stay after a refusal', async () => {
    await fillPassword('fyw12345')
    await userEvent.keyboard('{Enter}')
    await solveCaptcha()
    await expectText('账号或密码错误')
    await expect.element(page.getByPlaceholder('请输入密码')).toHaveValue('fyw12345')

    await page.getByPlaceholder('请输入密码').fill('fyw123456')
    await tap('登 录')
    await solveCaptcha()
    await expectText('登录成功')
    await expect.poll(openPagePaths).toEqual(['/pages-trade/listing/manage'])
  })

  // The first attempt solves the puzzle but never sees its answer. The second tap has to reuse
  // that solution, which is why `app/auth/code` is requested once for two attempts.
  it('has to be solved only once if the answer is lost', async () => {
    await fillPassword('fyw123456')
    demo.once(LOGIN, lostAnswer)
    await tap('登 录')
    await solveCaptcha()
    await expectText('网络连接失败，请检查网络后重试')
    await tap('登 录')
    await expectText('登录成功')
    expect(times('app/auth/code')).toBe(1)
  })

  it('can be cancelled if it does not load', async () => {
    await fillPassword('fyw123456')
    demo.once('app/auth/code', offline)
    await tap('登 录')
    await expectText('验证码加载失败，点击重试')
    await tap('取消')
    await expect.element(page.getByRole('dialog', { name: '安全验证' })).not.toBeInTheDocument()
    await expect.element(button('登 录')).toBeEnabled()
  })

  // The demo itself still insists on a captcha, so the first sign-in is refused with a message.
  // The second attempt must go straight to the login request without asking for a puzzle again:
  // two logins, one request for a code.
  it('is skipped after the back end has switched it off', async () => {
    demo.once('app/auth/code', answering({ captchaEnabled: false }))
    await fillPassword('fyw12345')
    await tap('登 录')
    await expectText('请先完成安全验证')
    await page.getByPlaceholder('请输入密码').fill('fyw123456')
    await userEvent.keyboard('{Enter}')
    await expect.poll(() => times(LOGIN)).toBe(2)
    expect(times('app/auth/code')).toBe(1)
  })

  it('is required for a second SMS code within a minute', async () => {
    // Sent past the page, so the back end has counted a first code while the button on the page is
    // not yet counting down and can still be tapped.
    await fetch(`/${SMS}?phonenumber=13800000001&scene=login`, { method: 'POST' })
    await page.getByPlaceholder('请输入手机号').fill('13800000001')
    await tap('获取验证码')
    await solveCaptcha()
    await expectText('验证码已发送')
    await expect.element(button('60s')).toBeDisabled()
    await expect.element(page.getByPlaceholder('短信验证码')).toHaveFocus()
  })

  it('closes with the back key, but not by a tap beside it', async () => {
    await fillPassword('fyw123456')
    await tap('登 录')
    const sheet = page.getByRole('dialog', { name: '安全验证' })
    // The dialog element reaches beyond its visible panel, so a point 10 pixels from its corner
    // lies beside the panel.
    await sheet.click({ position: { x: 10, y: 10 } })
    await expect.element(sheet).toBeVisible()
    history.back()
    await expect.element(sheet).not.toBeInTheDocument()
    await expect.element(button('登 录')).toBeEnabled()
    expect(times(LOGIN)).toBe(0)
  })

  // The two answers demand a captcha in different shapes, at the top level and inside `data`, and
  // both have to be understood. After the first, the page learns that captchas are off and sends
  // the request once more. The second demand must end in a message instead of a loop, hence
  // exactly two requests.
  it('stops if the back end requires a captcha, but has switched captchas off', async () => {
    demo.once(SMS, answering({ captchaRequired: true }))
    demo.once(SMS, answering({ data: { captchaRequired: true } }))
    demo.once('app/auth/code', answering({ captchaEnabled: false }))
    await page.getByPlaceholder('请输入手机号').fill('13800000001')
    await tap('获取验证码')
    await expectText('验证码暂时无法发送，请稍后重试')
    expect(times(SMS)).toBe(2)
    await expect.element(button('获取验证码')).toBeEnabled()
  })
})

describe('a first password', () => {
  const sheet = page.getByRole('dialog', { name: '设置登录密码' })
  // Looks the person up on each call, because each test has a demo market of its own.
  const newcomer = () => demo.market.people.find(({ phonenumber }) => phonenumber === '13800000012')!

  beforeEach(async () => {
    await push('/pages/login/index')
    await signInBySms('13800000012')
    await expect.element(sheet).toBeVisible()
  })

  // The back key must leave the sheet open, as the next tap needs it. Skipping then fails on the
  // profile and leaves no session. Setting the password works at first, but the profile fails
  // again, so the last tap may only repeat the sign-in: two failed profile requests, yet a single
  // one for the password.
  it('can be set even after signing in without one has failed', async () => {
    history.back()
    demo.once(PROFILE, offline)
    await tap('稍后设置')
    await expectText('网络连接失败，请检查网络后重试')
    expect(user.isLogin).toBe(false)

    await page.getByPlaceholder('新密码（8~20 位）').fill('abcd5678')
    await page.getByPlaceholder('请再次输入新密码').fill('abcd5678')
    demo.once(PROFILE, offline)
    await userEvent.keyboard('{Enter}')
    await expect.poll(() => times(PROFILE)).toBe(2)
    await expect.element(button('设置密码')).toBeEnabled()
    await tap('设置密码')
    await expectText('密码设置成功')
    expect(times(INITIAL)).toBe(1)
    await expect.poll(openPagePaths).toEqual(['/pages/index/index'])
    expect(newcomer().password).toBe('abcd5678')
    expect(user.userInfo).toMatchObject({ nickName: '周小棠' })
  })

  // Each row lets the session end at the first request of its step: skipping starts with the
  // profile, setting a password with the password itself.
  it.each([
    { step: '稍后设置', path: PROFILE },
    { step: '设置密码', path: INITIAL },
  ])('needs a new sign-in if the session has ended before "$step"', async ({ step, path }) => {
    await page.getByPlaceholder('新密码（8~20 位）').fill('abcd5678')
    await page.getByPlaceholder('请再次输入新密码').fill('abcd5678')
    demo.once(path, expired)
    await tap(step)
    await expectText('登录已失效，请重新登录')
    await expect.element(sheet).not.toBeInTheDocument()
    expect(user.isLogin).toBe(false)
    // The phone and the code are still in the form, so one tap is enough to sign in again.
    await tap('登 录')
    await expect.element(sheet).toBeVisible()
    expect(times(LOGIN)).toBe(2)
  })

  it('can be set later', async () => {
    await tap('稍后设置')
    await expectText('登录成功')
    await expect.poll(openPagePaths).toEqual(['/pages/index/index'])
    expect(newcomer().password).toBe('')
    expect(user.isLogin).toBe(true)
  })
})

it('leaves no session if a sign-in fails halfway, not even that of the previous user', async () => {
  user.setAuth({ token: 'demo-110-000000-old', roles: ['superadmin'], userInfo: { nickName: '丁望山' } })
  await push('/pages/login/index')
  // The back end accepts the code, which is spent right after. Only the profile fails, so the
  // token has been issued but the sign-in is incomplete.
  demo.once(LOGIN, after(spendCode))
  demo.once(PROFILE, offline)
  await signInBySms()
  await expectText('网络连接失败，请检查网络后重试')
  expect([user.token, user.userInfo, user.roles]).toEqual(['', null, []])
  expect([localStorage.token, localStorage.userInfo, localStorage.roles]).toEqual([undefined, undefined, undefined])

  // Sending the spent code again would be refused. The second attempt succeeds only by going on
  // with the token from the first.
  await tap('登 录')
  await expect.poll(() => user.userInfo).toMatchObject({ nickName: '秦家旺' })
  expect(user.roles).not.toContain('superadmin')
})

describe('resetting the password', () => {
  it('returns to the login page, which accepts the new password', async () => {
    await push('/pages/login/index')
    await tap(tab('密码登录'))
    await tap('忘记密码？')
    await expect.element(page.getByPlaceholder('请输入手机号')).toBeVisible()
    await fillSms()
    await page.getByPlaceholder('新密码（8~20 位）').fill('abcd5678')
    // The two passwords differ in their last digit. The mismatch is reported before any captcha
    // appears.
    await page.getByPlaceholder('请再次输入新密码').fill('abcd5679')
    await userEvent.keyboard('{Enter}')
    await expectText('两次输入的密码不一致')
    await page.getByPlaceholder('请再次输入新密码').fill('abcd5678')
    await tap('重置密码')
    await solveCaptcha()
    await tap('去登录')

    // The login page from which the reset began is used again, so the stack holds it once.
    await expect.poll(openPagePaths).toEqual(['/pages/index/index', '/pages/login/index'])
    await tap(page.getByRole('checkbox'))
    await fillPassword('abcd5678')
    await tap('登 录')
    await solveCaptcha()
    await expectText('登录成功')
  })

  it('succeeds with the next tap after a lost answer, and so does the sign-in by SMS code', async () => {
    await push('/pages-user/account/reset-password')
    demo.once(RESET, lostAnswer)
    await fillSms()
    await page.getByPlaceholder('新密码（8~20 位）').fill('abcd5678')
    await page.getByPlaceholder('请再次输入新密码').fill('abcd5678')
    await tap('重置密码')
    await solveCaptcha()
    await expectText('网络连接失败，请检查网络后重试')
    // The back end may already have changed the password. Repeating the request has to end in
    // success, without another puzzle.
    await tap('重置密码')
    await expectText('请使用新密码登录。')
    await tap('去登录')

    // The code is spent by the time the page sees the failure, so the next tap comes with a used
    // code and must still sign the user in.
    demo.once(LOGIN, (send) => lostAnswer(send).finally(spendCode))
    await signInBySms()
    await expectText('网络连接失败，请检查网络后重试')
    await tap('登 录')
    await expectText('登录成功')
  })

  it('works while the application is under review, and returns to the contract that needed it', async () => {
    setOnboardingStatus('0')
    await push('/pages-trade/order/contract?id=4004')
    await push('/pages-user/account/reset-password?from=sign')
    await fillSms('13800000011')
    await page.getByPlaceholder('新密码（8~20 位）').fill('abcd5678')
    await page.getByPlaceholder('请再次输入新密码').fill('abcd5678')
    await tap('重置密码')
    await solveCaptcha()
    await tap('去登录')
    await expect.element(button('登 录')).toBeVisible()

    // Going back from the login page shows the finished reset again, whose button leads to the
    // contract. The contract page already in the stack is used, so no second one is added.
    history.back()
    await tap('返回签章')
    await expect.poll(openPagePaths).toEqual(['/pages/index/index', '/pages-trade/order/contract?id=4004'])
  })
})
