/*
 * Runs scanned text through the functions that open a page or fill in a field, and compares the
 * opened pages and shown messages with the expected ones. Scanner, feedback, navigation and `post`
 * are mocks, with `post` standing in for the back end. Parsing, page lookup and the sorting of
 * errors stay real.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { getStored } from '@/platform/storage'
import { routeAnyScannedCode, routeScannedCode, scanAndRoute, scanForCode } from './scan'

/**
 * Hoisted because vitest moves `vi.mock` above the imports, and the factories need this object by
 * then. One object serves all four modules; each importer picks the names it uses.
 */
const mocks = vi.hoisted(() => ({
  canScan: vi.fn(),
  scan: vi.fn(),
  post: vi.fn(),
  openPage: vi.fn(),
  toast: vi.fn(),
  loading: vi.fn(),
  hideLoading: vi.fn(),
}))
vi.mock('@/platform/scanner', () => mocks)
// Keeps the real module and replaces just the names in `mocks`, so `failureOf` and
// `isUnauthorized` still judge the rejected values below.
vi.mock('@/core/request/request', async (original) => ({ ...(await original<object>()), ...mocks }))
vi.mock('@/core/ui/feedback', () => mocks)
vi.mock('./router', () => mocks)

/**
 * The token has exactly six characters, the fewest that a link path may have.
 */
const link = (type: string) => `https://market.example/q/${type}/abcdef`

/** The pages that were opened, then the messages that were shown. */
const outcome = () => [
  ...mocks.openPage.mock.calls.map(([page]) => page),
  ...mocks.toast.mock.calls.map(([text]) => text),
]

// The reset also drops return values, so `canScan` must be set after it; otherwise scans would end
// with the message about an unsupported environment.
beforeEach(() => {
  localStorage.clear()
  vi.resetAllMocks()
  vi.useFakeTimers()
  mocks.canScan.mockReturnValue(true)
})
afterEach(() => {
  vi.useRealTimers()
})

describe('a scanned text leads', () => {
  it.each<{ case: string; text: string; accept?: string[]; answer?: object | null; failure?: object; ends: string[] }>([
    {
      case: 'to the route that the back end names',
      text: link('trade.order'),
      answer: { route: 'pages-trade/order/detail?id=7', type: 'merchant.detail', code: 'MC000001' },
      ends: ['/pages-trade/order/detail?id=7'],
    },
    {
      case: 'to the page of the type',
      text: 'MC123456',
      answer: { type: 'merchant.detail', code: 'MC123456' },
      ends: ['/pages-archive/merchant/detail?tenantCode=MC123456'],
    },
    {
      case: 'to the search page if its type has no page of its own',
      text: link('quality.device'),
      answer: { type: 'quality.device', code: '7' },
      ends: ['/pages-quality/trace', '未识别该码'],
    },
    {
      case: 'to the search page if the back end does not know a plain code',
      text: 'MC123456',
      answer: null,
      ends: ['/pages-quality/trace', '未找到该码对应的记录'],
    },
    {
      case: 'to the search page if the back end refuses it',
      text: link('vehicle.archive'),
      failure: { code: 0, msg: '该码已失效' },
      ends: ['/pages-archive/vehicle/search', '该码已失效'],
    },
    {
      case: 'nowhere without a network',
      text: link('quality.trace'),
      failure: { errMsg: 'fail' },
      ends: ['网络异常，请重试'],
    },
    { case: 'nowhere if it is not a code of this market', text: 'hello', ends: ['未识别该码'] },
    {
      case: 'nowhere when the page wants another type',
      text: link('vehicle.archive'),
      accept: ['quality.trace', 'warehouse.*'],
      ends: ['这不是当前页面需要的二维码，请确认后重试'],
    },
  ])('$case', async ({ text, accept, answer, failure, ends }) => {
    // For "hello" and for an unwanted type the answer doesn't matter, as the code returns before
    // it asks the back end.
    if (failure) mocks.post.mockRejectedValue(failure)
    else mocks.post.mockResolvedValue(answer)
    await routeScannedCode(text, accept)
    // The search page opens 800 ms after its message, so the timers must run before the outcome is
    // read. `outcome` still lists the page first.
    await vi.runAllTimersAsync()
    expect(outcome()).toEqual(ends)
    // Each loading indicator must be hidden again, even if the request fails. Both counts are 0
    // where nothing was asked.
    expect(mocks.hideLoading).toHaveBeenCalledTimes(mocks.loading.mock.calls.length)
  })

  it('to the sign-in first, and is stored for afterwards', async () => {
    mocks.post.mockRejectedValue({ code: 401, msg: '请先登录' })
    await routeScannedCode(` ${link('quality.trace')}`)
    // The stored text is the trimmed one, without the leading space of the scan.
    expect(getStored('pendingScanRaw')).toBe(link('quality.trace'))
    expect(outcome()).toEqual([])
  })

  it('to the callback of the caller if it leads nowhere else', async () => {
    mocks.post.mockRejectedValue({ code: 0, msg: '该码已失效' })
    const onOther = vi.fn()
    // "hello" fails at parsing, the link below at the back end. In both cases the callback
    // replaces the message and the search page.
    await routeScannedCode('hello', null, onOther)
    await routeScannedCode(link('quality.trace'), null, onOther)
    expect(onOther.mock.calls).toEqual([['hello'], [link('quality.trace')]])
    expect(outcome()).toEqual([])
  })
})

describe('scanning for a code', () => {
  // Only the link asks the back end, and `objectNo` stands in for the missing `code`. "FYWQC:88"
  // is parsed to 88, whereas "2024-7" has no known format and is passed on as scanned, trimmed.
  it.each([
    [link('quality.test'), { objectNo: 'JC1' }, 'JC1'],
    ['FYWQC:88', undefined, '88'],
    ['MC123456', undefined, 'MC123456'], // a plain code of another type is taken as it is
    [' 2024-7 ', undefined, '2024-7'],
  ])('turns %s with the answer %o into "%s"', async (text, answer, code) => {
    mocks.scan.mockResolvedValue(text)
    mocks.post.mockResolvedValue(answer)
    const onCode = vi.fn()
    await scanForCode(onCode)
    expect(onCode).toHaveBeenCalledExactlyOnceWith(code)
  })

  it('finds nothing if the answer to a link has no code', async () => {
    mocks.scan.mockResolvedValue(link('quality.test'))
    mocks.post.mockResolvedValue({})
    const onCode = vi.fn()
    await scanForCode(onCode)
    expect(onCode).not.toHaveBeenCalled()
    expect(outcome()).toEqual(['没识别到二维码内容'])
  })

  it('opens a link to something else only if the caller allows it', async () => {
    mocks.scan.mockResolvedValue(link('merchant.archive'))
    mocks.post.mockResolvedValue({ type: 'merchant.archive', code: 'MC000001' })
    const onCode = vi.fn()
    await scanForCode(onCode)
    expect(outcome()).toEqual(['这不是检测/溯源二维码，请到对应入口扫码'])
    // The first scan's message is still recorded, but pages come first in `outcome`, so index 0 is
    // the page opened by this second scan.
    await scanForCode(onCode, { onForeign: routeAnyScannedCode })
    await vi.waitFor(() => expect(outcome()[0]).toBe('/pages-archive/merchant/detail?tenantCode=MC000001'))
    expect(onCode).not.toHaveBeenCalled()
  })
})

// The first matching pattern decides: a cancelled scan shows nothing, and a bare "scan:fail"
// reaches the last pattern, which matches everything.
it.each([
  ['scan:fail cancel', []],
  ['scan:fail permission denied', ['未获得相机权限，请到系统设置里开启']],
  ['scan:fail not supported', ['当前应用缺少扫码能力，请升级到最新版本']],
  ['scan:fail', ['扫码失败，请重试']],
])('after the scanner error "%s", shows %o', async (errMsg, texts) => {
  mocks.scan.mockRejectedValue({ errMsg })
  await scanAndRoute()
  expect(outcome()).toEqual(texts)
})
