/*
 * Runs `prepareFirstPage` and `launch` with parts of the platform mocked, and plays the platform's
 * role by calling the listeners that `launch` has handed over, such as
 * `mocks.onAppShow.mock.calls[0]![0]`. Storage and events are the real modules, so results are
 * read from there. Timers are faked, and a test advances them itself to let background work
 * proceed.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { emit, off, on } from '@/platform/events'
import { getStored, setStored } from '@/platform/storage'
import { launch, prepareFirstPage } from './launch'

const mocks = vi.hoisted(() => ({
  relaunch: vi.fn(),
  onAppShow: vi.fn(),
  onNetworkChange: vi.fn(),
  request: vi.fn(),
  toast: vi.fn(),
}))
vi.mock('@/platform/pages', () => ({ ...mocks, pageStack: () => [] }))
vi.mock('@/platform/app-lifecycle', () => mocks)
vi.mock('@/platform/system', () => mocks)
vi.mock('@/platform/http', () => mocks)
vi.mock('@/core/ui/feedback', () => mocks)
vi.mock('./load-page', () => ({}))

/**
 * Never settles, so the work that `launch` puts off until the first page is complete stays out of
 * these tests.
 */
const untilLater = new Promise<void>(() => {})
const accountRequests = () =>
  mocks.request.mock.calls.map(([{ url }]) => url).filter((url) => url.startsWith('/app/auth/'))

beforeEach(() => {
  localStorage.clear()
  // Drops implementations too, so the answer of `request` has to be set after this line.
  vi.resetAllMocks()
  vi.useFakeTimers()
  setActivePinia(createPinia())
  mocks.request.mockImplementation(async ({ url }) => ({
    statusCode: 200,
    data: { code: 1, data: url.includes('onboarding') ? { tenantType: '2' } : { roles: 'buyer' } },
    header: {},
  }))
})
afterEach(() => {
  vi.useRealTimers()
})

it('clears the remains of a session without a token, and requests no profile', async () => {
  setStored('userInfo', { userId: 1 })
  setStored('roles', [])
  prepareFirstPage()
  expect([getStored('userInfo'), getStored('roles')]).toEqual(['', ''])
  launch(untilLater)
  await vi.advanceTimersByTimeAsync(0)
  expect(accountRequests()).toEqual([])
})

it('refreshes a stored session, and ends it when the back end calls it expired', async () => {
  setStored('token', 'abc')
  prepareFirstPage()
  launch(untilLater)
  await vi.advanceTimersByTimeAsync(0)
  // The fake clock does not drive dynamic imports, so they are awaited on their own. The second
  // advance runs what was waiting for them.
  await vi.dynamicImportSettled()
  await vi.advanceTimersByTimeAsync(0)
  expect(accountRequests()).toEqual(['/app/auth/profile', '/app/auth/onboarding-status'])
  expect([getStored('roles'), getStored('onboardingStatus')]).toEqual([['buyer'], '0'])

  // `prepareFirstPage` has tied the store's `clear` to this event. The token is checked right
  // after it, without waiting.
  emit('fyw:auth:expired')
  expect(getStored('token')).toBe('')
})

// In the last row the link falls back to '', which does not start with `https:` and so passes
// `isFromPaymentApp`. It is the missing `startsApp` that keeps the order closed there.
it.each([
  { link: 'com.fengyuwan.market://pay', startsApp: true, orderId: 88, opens: [['/pages-trade/order/detail?id=88']] },
  { link: 'com.fengyuwan.market://pay', startsApp: true, orderId: undefined, opens: [] },
  { link: 'com.fengyuwan.market://pay', startsApp: false, orderId: 88, opens: [] },
  { link: 'https://app.example.com/notice', startsApp: true, orderId: 88, opens: [] },
  { link: undefined, startsApp: undefined, orderId: 88, opens: [] },
])(
  'opens order $orderId after a payment only if an app link starts the app: $link, $startsApp',
  async ({ orderId, opens, ...how }) => {
    launch(untilLater)
    mocks.onAppShow.mock.calls[0]![0](how)
    // Stored after the app is shown, like a payment that has to be restored from a backup first.
    if (orderId) setStored('appPendingPayCharge', { chargeNo: 'C1', orderId })
    // Just the delay in `reopenPaidOrder`, which reads the charge when its timer fires.
    await vi.advanceTimersByTimeAsync(300)
    expect(mocks.relaunch.mock.calls).toEqual(opens)
  },
)

it.each([
  ['a record', { partnerUserId: 'u1', res: { code: 0 } }, true],
  ['JSON text', JSON.stringify({ partnerUserId: 'u1', res: { code: 0 } }), true],
  ['a record with JSON text in it', { partnerUserId: 'u1', res: '{"code":0}' }, true],
  ['a record without a result', { partnerUserId: 'u1' }, false],
  ['other text', 'paid', false],
  ['nothing', undefined, false],
])('checks the result of a face verification: %s', async (_, extraData, taken) => {
  const listener = vi.fn()
  on('tpy-face-callback', listener)
  launch(untilLater)
  mocks.onAppShow.mock.calls[0]![0]({ referrerInfo: { extraData } })
  await vi.dynamicImportSettled()
  // The event bus outlives a test, so this listener would otherwise hear the later rows too.
  off('tpy-face-callback', listener)

  const result = { partnerUserId: 'u1', res: { code: 0 } }
  expect(listener.mock.calls).toEqual(taken ? [[result]] : [])
  expect(getStored('tpyFaceCallback')).toEqual(taken ? result : '')
})

it('shows a message each time the connection drops', () => {
  launch(untilLater)
  const [notify] = mocks.onNetworkChange.mock.calls[0]!
  for (const isConnected of [false, true, false]) notify({ isConnected })
  expect(mocks.toast.mock.calls).toEqual([['网络已断开'], ['网络已断开']])
})
