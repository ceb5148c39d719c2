/*
 * Drives the gesture page by keyboard in a browser, with a new demo back end for each test. The
 * tests set a gesture, meet a lock, switch the gesture off and recover from a failed load. Saving
 * and switching off both leave the page, so a test opens it again to see which state was stored.
 */
import { beforeEach, expect, it } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { pageStack, push, relaunch } from '@/platform/pages'
import { startApp } from '../../../tests/app'
import { answering, connectDemo, lostAnswer, offline } from '../../../tests/demo'
import { button, expectText, expectToast, tap } from '../../../tests/screen'
import GesturePage from './gesture.page.vue'

const GESTURE = '/pages-user/security/gesture'
const STATE = 'app/trade/sign/pattern/mine'
const SAVE = 'app/trade/sign/pattern'

const { signIn } = startApp({ 'pages-user/security/gesture': GesturePage })

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  demo = connectDemo()
  signIn(demo, '02')
  await relaunch('/pages/index/index')
})

const password = page.getByPlaceholder('请输入登录密码（验证本人）')
const pad = page.getByRole('application')
/**
 * The setup leaves one page in the stack and each test pushes the gesture page on top, so a length
 * of 1 means that it has closed.
 */
const isLeft = () => expect.poll(() => pageStack()).toHaveLength(1)

/**
 * Types the dots as digits into the focused pad, and Enter ends the stroke: '1235' connects four
 * dots.
 */
async function draw(dots: string) {
  await expect.element(pad).toBeVisible()
  ;(pad.element() as HTMLElement).focus()
  await userEvent.keyboard(`${dots}{Enter}`)
}

it('saves a gesture that was drawn twice in the same way', async () => {
  await push(GESTURE)
  await draw('123')
  await expectText('手势至少连接 4 个点')
  await draw('1236')
  await expectText('与第一次保持一致')
  await draw('1235')
  await expectText('两次手势不一致，请重新绘制')
  // The mismatch has discarded the first drawing as well, so this one counts as a new first
  // drawing and has to be repeated.
  await draw('1235')
  await expectText('与第一次保持一致')

  await tap('保存手势')
  await expectToast('请输入登录密码')
  await password.fill(' fyw123456 ')
  await tap('保存手势')
  await expectToast('请再画一次确认手势')
  await draw('1235')
  await expectText('两次一致 ✓ 可以保存了')
  // The gesture is stored although its answer gets lost, which the button's new label below
  // reveals. Saving once more must still succeed.
  demo.once(SAVE, lostAnswer)
  await tap('保存手势')
  await expectText('网络连接失败，请检查网络后重试')
  await tap('保存新手势')
  await isLeft()
  await push(GESTURE)
  await expectText('4 点')
})

it('shows that a wrong password has locked the gesture, and keeps the drawing', async () => {
  await push(GESTURE)
  await draw('12369')
  await draw('12369')
  await password.fill('fyw')
  // Set after the page has loaded, so that the lock is reported when the state is read again after
  // the wrong password.
  demo.once(STATE, answering({ configured: true, locked: true, lockUntil: '2027-01-01T05:10:45', patternLen: '5' }))
  await tap('保存手势')
  await expectText('2027-01-01 05:10 后解锁')
  await expect.element(button('保存新手势')).toBeDisabled()
  await expectText('两次一致 ✓ 可以保存了')
})

it('switches the gesture off with the password, after a question', async () => {
  // Replaces user 02 of the setup, since there must be a gesture to switch off.
  signIn(demo, '01')
  await push(GESTURE)
  const off = button('关闭手势（签署时改回输登录密码）')
  await password.fill('  ')
  await tap(off)
  await expectText('请先输入登录密码')
  await password.fill('fyw123456')
  await tap(off)
  await tap('确认关闭')
  await expectText('已关闭手势')
  await isLeft()
  await push(GESTURE)
  await expectText('未设置')
})

it('offers a retry if the state could not be loaded', async () => {
  demo.once(STATE, offline)
  await push(GESTURE)
  await tap('重试')
  await expectText('未设置')
})
