/*
 * Checks the page for the face verification, whose result comes from outside the page.
 * `deliverResult` stores and announces such a result. The page sends it to the back end and moves
 * on to the bank card. The tests look at the stored copy to see whether it is kept for another
 * attempt or cleared.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { currentPagePath } from '@/core/page/top-page'
import { emit } from '@/platform/events'
import { push, relaunch } from '@/platform/pages'
import { getStored, setStored } from '@/platform/storage'
import { memberOf } from '../../../demo-backend/tillpay/members'
import { startApp } from '../../../tests/app'
import { connectDemo, lateAnswer, offline, refusing } from '../../../tests/demo'
import { expectText, tap } from '../../../tests/screen'
import FacePage from './face.page.vue'

const FACE = '/pages-tillpay/onboarding/face'
const BANK = '/pages-tillpay/onboarding/bank'
/**
 * `partnerUserId` has to match the signed-in user, or `resultOf` returns null.
 */
const PASSED = { partnerUserId: 'HTF134', res: { code: '0000', verifyResult: 'true', requestId: 'R1' } }
const RESULT = 'app/tillpay/face/result'

const { signIn } = startApp({ 'pages-tillpay/onboarding/face': FacePage })

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  demo = connectDemo()
  signIn(demo, '34')
  await relaunch('/pages/mine/index')
})

const start = () => tap('开始认证')
const isVerified = () => memberOf(demo.market, 134)!.isVerified

/** Delivers the result of a face verification, as the app does when it returns to the foreground. */
function deliverResult(result: typeof PASSED) {
  // Stored first, so that whoever hears the event already finds the result in the storage.
  setStored('tpyFaceCallback', result)
  emit('tpy-face-callback', result)
  document.dispatchEvent(new Event('visibilitychange'))
}

it.each([
  { trouble: 'was lost', happen: offline },
  { trouble: 'came at a busy time', happen: refusing('系统繁忙，请稍后重试') },
  { trouble: 'met an error', happen: refusing('系统异常') },
  {
    trouble: 'met an overloaded server',
    // Fails by its HTTP status as well as by the code in its body.
    happen: async () => Response.json({ code: 500, msg: '系统繁忙' }, { status: 503 }),
  },
])('sends a result once, and again on a tap if the request $trouble', async ({ happen }) => {
  await push(FACE)
  await start()
  await expectText('人脸认证请在微信小程序中完成')
  const lost = vi.fn(happen)
  // The same mock serves the first two requests, so its number of calls tells automatic attempts
  // from those on a tap.
  demo.once(RESULT, lost)
  demo.once(RESULT, lost)
  deliverResult(PASSED)
  await expect.element(page.getByRole('alert')).toHaveTextContent(/认证结果尚未确认|系统/)
  // The result was announced both by the event and by the return to the foreground, yet it may be
  // sent only once.
  expect(lost).toHaveBeenCalledOnce()
  // The result must survive the failure, or the user would have to repeat the verification.
  expect(getStored('tpyFaceCallback')).toEqual(PASSED)

  await start()
  await expect.poll(() => lost.mock.calls.length).toBe(2)
  // The third request gets the demo's own answer. Only then is the stored result cleared.
  await start()
  await expect.poll(currentPagePath).toBe(BANK)
  expect(getStored('tpyFaceCallback')).toBe('')
})

it("accepts a result that arrives before the user's data has loaded", async () => {
  // Until the context arrives, the page doesn't know the user's `partnerUserId` and can't tell
  // whose result it is.
  const context = lateAnswer()
  demo.once('app/tillpay/face/context', context.answer)
  await push(FACE)
  deliverResult(PASSED)
  context.arrive()
  await expect.poll(currentPagePath).toBe(BANK)
})

it('shows why a verification has failed, and ignores the result of another user', async () => {
  await push(FACE)
  const foreign = { ...PASSED, partnerUserId: 'HTF131' }
  deliverResult(foreign)
  await start()
  await expectText('人脸认证请在微信小程序中完成')
  // The result of another user is neither used nor deleted, and the user can still start a
  // verification.
  expect(getStored('tpyFaceCallback')).toEqual(foreign)
  const refused = { code: '1001', verifyResult: 'false', requestId: 'R2', errMsg: '未检测到活体' }
  deliverResult({ ...PASSED, res: refused })
  await expect.element(page.getByRole('alert')).toHaveTextContent('未检测到活体')
  // A failed verification is final, so its result is cleared and not sent again on the next tap.
  expect(getStored('tpyFaceCallback')).toBe('')
  expect(isVerified()).toBe(false)
})

it('does not ask verified users to repeat the verification', async () => {
  // This user is already verified and gets 下一步 instead of 开始认证.
  signIn(demo, '31')
  await push(FACE)
  await tap('下一步')
  await expect.poll(currentPagePath).toBe(BANK)
})

it('lets users leave the registration', async () => {
  await push(FACE)
  await tap('返回')
  await expect.poll(currentPagePath).toBe('/pages/mine/index')
})
