/*
 * Exercises the request functions and `upload` from the call down to what reaches the platform,
 * and back up to the toast, dialog or login page that results. Only the platform's http,
 * transfers, messages and pages modules are mocked; session, storage and onboarding status run for
 * real. A test prepares answers on the http mock, makes its calls and then reads what was recorded
 * through `sent`, `keys` and `shown`. Timers are fake, so a retry or the redirect to the login
 * page happens only when a test advances the clock.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { readStoredToken } from '@/core/session/current-user'
import { dataEpoch } from '@/core/session/data-epoch'
import { readLoginNav } from '@/core/session/login-navigation'
import { setOnboardingStatusFetcher, getOnboardingStatus } from '@/core/session/onboarding-status'
import { on } from '@/platform/events'
import type { HttpResponse, HttpRequest } from '@/platform/http'
import { setStored } from '@/platform/storage'
import { createErrand } from './errand'
import {
  del,
  failureOf,
  get,
  isAnswerLost,
  nullIfRefused,
  post,
  put,
  inlineErrorText,
  refusalText,
  sessionHeaders,
} from './request'
import { upload } from './upload'

/**
 * Vitest moves `vi.mock` above the imports, so the objects that its factories return have to come
 * from `vi.hoisted` to exist by then.
 */
const http = vi.hoisted(() => ({ request: vi.fn(), upload: vi.fn() }))
const messages = vi.hoisted(() => ({
  toast: vi.fn(),
  showLoading: vi.fn(),
  hideLoading: vi.fn(),
  showProgress: vi.fn(),
  systemModal: vi.fn(),
}))
const pages = vi.hoisted(() => ({ pageStack: vi.fn(), relaunch: vi.fn(), push: vi.fn() }))
// The same object replaces both modules: `http.request` records the requests and `http.upload` the
// file transfers.
vi.mock('@/platform/http', () => http)
vi.mock('@/platform/transfers', () => http)
vi.mock('@/platform/messages', () => messages)
vi.mock('@/platform/pages', () => pages)

/**
 * Titles of the toasts so far, in order. Comparing the whole list also catches a toast too many.
 */
const shown = () => messages.toast.mock.calls.map(([{ title }]) => title)
const sent = () => http.request.mock.calls.map(([options]) => options as HttpRequest)
/**
 * One entry per request sent, undefined where it had no key. The size of a Set of them is the
 * number of different keys.
 */
const keys = () => sent().map(({ header }) => header?.['Idempotency-Key'])
/**
 * `statusCode` is the HTTP status; the `code` inside `data` is the back end's own verdict. They
 * are independent: EXPIRED arrives with status 200 and code 401.
 */
const answer = (data: unknown, statusCode = 200): HttpResponse => ({ statusCode, data, header: {} })
const OK = answer({ code: 1, data: 'done' })
const EXPIRED = answer({ code: 401, msg: '认证失败，无法访问系统资源' })
const IN_REVIEW = answer({ code: 0, msg: '企业资质审核中' })

/**
 * The last address is the page the user is on.
 */
function openPages(...addresses: string[]) {
  pages.pageStack.mockReturnValue(addresses.map((fullPath) => ({ fullPath })))
}

/** Holds back the answer to the next request. Returns the function that gives it. */
function nextAnswer() {
  // A Promise runs its callback at once, so `give` is set before it is returned. The `!` tells
  // TypeScript so.
  let give!: (answer: HttpResponse) => void
  // Prepared answers are used up in order: calling this twice serves the next two requests, and
  // later ones get the default answer again.
  http.request.mockReturnValueOnce(new Promise((resolve) => (give = resolve)))
  return give
}

// Each test starts with a signed-in user, no stored company or onboarding status, two open pages,
// a back end that accepts everything and a dialog that gets cancelled. The mocks are set up here,
// not once, because `afterEach` resets them.
beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  setStored('token', 'session-1')
  openPages('/pages/task/index', '/pages-trade/order/detail?id=5')
  http.request.mockResolvedValue(OK)
  pages.relaunch.mockResolvedValue(undefined)
  messages.systemModal.mockResolvedValue({ confirm: false, cancel: true })
})

afterEach(async () => {
  // Leftover timers must run out while the mocks still have their answers. Otherwise a late toast
  // or redirect of this test could be counted in the next one.
  await vi.runAllTimersAsync()
  vi.resetAllMocks()
})

describe('a request', () => {
  it('carries the session, and a query without its empty fields', async () => {
    // Stored with quotes around it, yet the header expected below has none: the token has to be
    // unwrapped when it is read.
    setStored('token', '"session-1"')
    setStored('orgId', '8')
    setStored('clientId', 'my-client')
    await get('/app/trade/order/list', { page: 1, keyword: '', status: null, view: undefined })
    expect(sent()[0]).toMatchObject({
      url: '/app/trade/order/list',
      method: 'GET',
      data: { page: 1, keyword: '' },
      header: { Authorization: 'Bearer session-1', clientid: 'my-client', 'X-Org-Id': '8', 'X-Client': 'app' },
      timeout: 30_000,
    })
    // `toMatchObject` ignores surplus fields, so the absence of `status` needs its own check. The
    // empty string of `keyword` stays, because only null and undefined are dropped.
    expect(sent()[0]?.data).not.toHaveProperty('status')
    expect(keys()).toEqual([undefined])
  })

  it("keeps the body and the caller's idempotency key, but not the caller's token", async () => {
    // `send` spreads the caller's headers after the generated key but before the identity headers.
    // That is why the caller wins for the key and loses for Authorization.
    const header = { 'Idempotency-Key': 'own', Authorization: 'Bearer other' }
    // Empty fields are dropped for GET only. In a body, null can mean that a field is to be
    // cleared, so `zip` must arrive.
    await put('app/shop/address', { zip: null }, { header, timeout: 5000, errand: null })
    expect(sent()[0]).toMatchObject({
      data: { zip: null },
      header: { 'Idempotency-Key': 'own', Authorization: 'Bearer session-1' },
      timeout: 5000,
    })
  })

  // Only the origin counts. Text before an @ is user information and not the host, a leading //
  // names another host, and an address that can't be parsed gets no headers at all.
  it.each([
    ['/app/quality/report.pdf', true],
    ['https://market.example/app/invoice.pdf', true],
    ['https://market.example.evil.example/app/invoice.pdf', false],
    ['https://market.example@evil.example/', false],
    ['//evil.example/app/invoice.pdf', false],
    ['http://', false],
  ])('sends the session to %s: %s', (url, isOwn) => {
    // Relative addresses are resolved against the current page, so the test needs a known one.
    vi.stubGlobal('location', { href: 'https://market.example/#/pages/index/index' })
    expect('Authorization' in sessionHeaders(url)).toBe(isOwn)
    // Resetting the mocks in `afterEach` doesn't bring back a replaced global.
    vi.unstubAllGlobals()
  })
})

describe('the result of a request', () => {
  it('is the data, or the whole envelope', async () => {
    // Code 200 counts as a success just like the 1 in OK. This envelope has no `data`, so
    // unwrapping it gives undefined.
    const envelope = { code: 200, rows: [1], total: 1 }
    http.request.mockResolvedValue(answer(envelope))
    expect(await get('app/list', {}, { unwrap: false })).toEqual(envelope)
    expect(await get('app/list')).toBeUndefined()
  })

  // The first five replies have status 200 and an object as body, so the envelope decides on the
  // message. The others are stopped earlier, by their status or because the body is no object, and
  // the text names the status or a busy server.
  it.each([
    { reply: answer({ code: 0, msg: '库存不足' }), says: '库存不足' },
    { reply: answer({ code: 500 }), says: '操作失败' },
    { reply: answer({ code: -2 }), says: '无权限' },
    { reply: answer({ code: 403, msg: '仅限本企业' }), says: '仅限本企业' },
    { reply: answer([]), says: '操作失败' },
    { reply: answer('<html>', 502), says: '服务器繁忙，请稍后重试' },
    { reply: answer({ code: 1 }, 404), says: '请求失败（404），请稍后重试' },
    { reply: answer({ code: 401 }, 401), says: '请求失败（401），请稍后重试' },
    { reply: answer('hello'), says: '请求失败（200），请稍后重试' },
    { reply: answer(null), says: '请求失败（200），请稍后重试' },
  ])('is an error after status $reply.statusCode with $reply.data: "$says"', async ({ reply, says }) => {
    http.request.mockResolvedValue(reply)
    await expect(post('app/trade/order/quote', {}, { errand: null })).rejects.toBeDefined()
    expect(shown()).toEqual([says])
    // The same failure with `showError: false` still rejects but adds nothing to the list, which
    // keeps its single entry.
    await expect(post('app/trade/order/quote', {}, { showError: false, errand: null })).rejects.toBeDefined()
    expect(shown()).toEqual([says])
    // Holds even for the reply with status 401 and code 401: the status is checked before the
    // envelope, and only an envelope that arrives with status 200 can end the session.
    expect(readStoredToken()).toBe('session-1')
  })

  // 超时 alone marks a technical error, unless 取消 or 关闭 follows within six characters. In
  // 订单超时未支付，已取消 there are five characters between 超时 and 取消, so it is a refusal, while 请求已超时 is
  // not. 请求过多 matches neither word list, so in that row the code decides.
  it.each([
    { error: { code: 500, msg: '订单已删除' }, isRefusal: true, reason: '订单已删除' },
    { error: { code: 403 }, isRefusal: true, reason: '无权限' },
    { error: { code: 500, msg: '系统繁忙，请稍后再试' }, isRefusal: false, reason: '系统繁忙，请稍后再试' },
    { error: { code: 90001, msg: '请求过多' }, isRefusal: false, reason: '请求过多' },
    { error: { code: 500, msg: '请求已超时' }, isRefusal: false, reason: '请求已超时' },
    { error: { code: 500, msg: '订单超时未支付，已取消' }, isRefusal: true, reason: '订单超时未支付，已取消' },
    { error: { code: 500, msg: null }, isRefusal: false, reason: '' },
    { error: { code: 401, msg: '认证失败，无法访问系统资源' }, isRefusal: false, reason: '' },
    { error: answer({ code: 503, msg: 'Service Unavailable' }, 503), isRefusal: false, reason: '' },
    { error: { errMsg: 'request:fail' }, isRefusal: false, reason: '' },
  ])('counts as a refusal after $error: $isRefusal', ({ error, ...failure }) => {
    // `failure` holds the rest of the row, `isRefusal` and `reason`, which is exactly what
    // `failureOf` returns.
    expect(failureOf(error)).toEqual(failure)
  })

  it.each([
    { who: 'a page that shows the reason', load: () => get('app/order').catch(inlineErrorText), says: [] },
    { who: 'a page that works without the data', load: () => get('app/order').catch(nullIfRefused), says: [] },
    { who: 'any other page', load: () => get('app/order').catch(() => {}), says: ['订单已删除'] },
  ])('is shown as a toast after a refusal, unless the page handles it: $who', async ({ load, says }) => {
    http.request.mockResolvedValue(answer({ code: 500, msg: '订单已删除' }))
    await load()
    // The handlers mute the toast only after the call has rejected. Running out the timers shows
    // that an empty list means suppressed and not just late.
    await vi.runAllTimersAsync()
    expect(shown()).toEqual(says)
  })

  // An aborted request still rejects, but without a message.
  it.each([
    { errMsg: 'request:fail timeout', says: ['网络较慢，请求超时，请稍后重试'] },
    { errMsg: 'request:fail', says: ['网络连接失败，请检查网络后重试'] },
    { errMsg: 'request:fail abort', says: [] },
  ])('is an error after $errMsg: $says', async ({ errMsg, says }) => {
    http.request.mockRejectedValue({ errMsg })
    await expect(get('app/home', {}, { loading: true, errand: null })).rejects.toEqual({ errMsg })
    expect(shown()).toEqual(says)
    // The indicator has to go after a failure too; `whileLoading` hides it in its `finally`.
    expect(messages.hideLoading).toHaveBeenCalledOnce()
  })
})

describe('an expired session', () => {
  const ends = vi.fn()
  // Registered once for the whole group. The counts still start at zero in each test, because
  // `afterEach` resets `ends` too.
  on('fyw:auth:expired', ends)

  it('shows one message and one login page for two answers, and leads back afterwards', async () => {
    http.request.mockResolvedValue(EXPIRED)
    // The epoch lives in a module and keeps its value between tests, so only its change can be
    // checked.
    const epoch = dataEpoch.value
    await Promise.allSettled([get('app/a'), get('app/b')])
    expect(readStoredToken()).toBe('')
    expect(ends).toHaveBeenCalledOnce()
    expect(dataEpoch.value).toBe(epoch + 1)
    expect(shown()).toEqual(['请先登录'])
    // Going back from the login page leads to the first open page, while signing in leads to the
    // page on top, passed as `redirect`.
    expect(readLoginNav().back).toBe('/pages/task/index')
    expect(pages.relaunch).not.toHaveBeenCalled()

    // The redirect waits 800 ms after the toast; the check above makes sure that it doesn't come
    // at once.
    await vi.advanceTimersByTimeAsync(800)
    // The address has a query of its own, so it must be encoded to fit into one parameter.
    const redirect = encodeURIComponent('/pages-trade/order/detail?id=5')
    expect(pages.relaunch.mock.calls).toEqual([[`/pages/login/index?redirect=${redirect}`]])
  })

  it('is reported by the second answer if the first request was silent', async () => {
    // Both requests leave with session-1 before either is answered.
    const [first, second] = [nextAnswer(), nextAnswer()]
    const calls = Promise.allSettled([get('app/a', {}, { showError: false }), get('app/b')])
    first(EXPIRED)
    await vi.advanceTimersByTimeAsync(5000)
    // The silent answer has already ended the session, but the user hasn't been told.
    expect([readStoredToken(), shown()]).toEqual(['', []])

    // The token is gone by now, so the message can't depend on this answer being the one that ends
    // the session.
    second(EXPIRED)
    await calls
    expect(shown()).toEqual(['请先登录'])
    expect(ends).toHaveBeenCalledOnce()
  })

  it.each([EXPIRED, IN_REVIEW])('does not end the next session by a late answer: $data.msg', async (late) => {
    const give = nextAnswer()
    const call = post('app/trade/quote', {}, { showError: true, errand: null })
    // Someone signs in again while the request is still running. The answer belongs to session-1
    // and must not touch session-2, its onboarding status or the open page.
    setStored('token', 'session-2')
    give(late)
    await expect(call).rejects.toBe(late.data)
    expect(readStoredToken()).toBe('session-2')
    expect(getOnboardingStatus()).toBe('')
    expect(messages.systemModal).not.toHaveBeenCalled()
    expect(pages.relaunch).not.toHaveBeenCalled()
  })

  it('hides the loading indicator of a request that still runs', async () => {
    // This answer is never given, so the `finally` of the first request never runs. The second
    // request shows no indicator, so the one call of `hideLoading` must come from ending the
    // session.
    void nextAnswer()
    void post('app/trade/quote', {}, { loading: true, errand: null })
    http.request.mockResolvedValue(EXPIRED)
    await get('app/a').catch(() => {})
    expect(messages.hideLoading).toHaveBeenCalledOnce()
  })

  it('opens the login page for a guest without reloading data', async () => {
    setStored('token', '')
    http.request.mockResolvedValue(EXPIRED)
    // A guest has no session that could end, so the epoch must stay the same although the login
    // page opens.
    const epoch = dataEpoch.value
    await expect(get('app/a')).rejects.toBe(EXPIRED.data)
    await vi.advanceTimersByTimeAsync(800)
    expect([shown(), dataEpoch.value, pages.relaunch.mock.calls.length]).toEqual([['请先登录'], epoch, 1])
  })

  it.each([
    { msg: '认证失败，无法访问系统资源', says: '操作失败，请稍后重试' },
    { msg: '密码错误', says: '密码错误' },
  ])('is not assumed on the login page: "$says"', async ({ msg, says }) => {
    // On the login page a failed sign-in is no expired session: the message about authentication
    // is replaced by a general one, and the token stays.
    openPages('/pages/login/index?redirect=%2F')
    http.request.mockResolvedValue(answer({ code: -1, msg }))
    await expect(post('app/auth/login', {}, { errand: null })).rejects.toBeDefined()
    expect([shown(), readStoredToken()]).toEqual([[says], 'session-1'])
  })
})

describe('while the onboarding is under review', () => {
  // Made by the app itself, as `audit` tells; no answer of the back end is involved.
  const refusal = { code: 0, msg: '入驻申请审核中，暂不能进行该操作', audit: true }

  it.each([
    { what: 'a write', call: () => post('app/trade/quote', {}, { errand: null }), isSent: false, notices: 1 },
    {
      what: 'a silent write',
      // `showError: false` silences the dialog as well, but the write is still refused.
      call: () => del('app/trade/cert/1', {}, { showError: false, errand: null }),
      isSent: false,
      notices: 0,
    },
    { what: 'an upload', call: () => upload('app/common/oss/upload', 'a.jpg'), isSent: false, notices: 1 },
    { what: 'a read', call: () => get('app/trade/quote'), isSent: true, notices: 0 },
    { what: 'a read by POST', call: () => post('app/trade/ids', {}, { readOnly: true }), isSent: true, notices: 0 },
    { what: 'a sign-out', call: () => post('/app/auth/logout', {}, { errand: null }), isSent: true, notices: 0 },
    {
      what: 'a write that is allowed',
      // `skipAuditCheck` is for the writes that must work during the review.
      call: () => post('app/trade/merchant-cert', {}, { skipAuditCheck: true, errand: null }),
      isSent: true,
      notices: 0,
    },
  ])('sends $what: $isSent, number of notices: $notices', async ({ call, isSent, notices }) => {
    setStored('onboardingStatus', '0')
    // Turns a rejection into a value, so that one comparison covers both outcomes.
    const result = await call().catch((error) => error)
    await vi.runAllTimersAsync()
    expect(result).toEqual(isSent ? 'done' : refusal)
    expect(http.request).toHaveBeenCalledTimes(isSent ? 1 : 0)
    expect(http.upload).not.toHaveBeenCalled()
    expect(messages.systemModal).toHaveBeenCalledTimes(notices)
  })

  it('stops further writes after a refusal that mentions a review, and fetches the real status once', async () => {
    // Stores nothing, so the new fetch doesn't contradict the assumption that a review is running.
    const fetchStatus = vi.fn(async () => {})
    setOnboardingStatusFetcher(fetchStatus)
    http.request.mockResolvedValue(IN_REVIEW)
    await expect(get('app/a')).rejects.toBeDefined()
    await vi.advanceTimersByTimeAsync(0)
    // A refused read shows the toast but leaves the status alone; only the writes below set it to
    // '0'.
    expect([shown(), getOnboardingStatus()]).toEqual([['企业资质审核中'], ''])

    await Promise.allSettled([post('app/a', {}, { errand: null }), post('app/b', {}, { errand: null })])
    await vi.runAllTimersAsync()
    expect(getOnboardingStatus()).toBe('0')
    expect(messages.systemModal).toHaveBeenCalledOnce()
    expect(fetchStatus).toHaveBeenCalledOnce()

    // From here on, the fetch reports an approval. `skipAuditCheck` gets the write past the stored
    // '0', so that it is really sent and refused by the back end.
    setOnboardingStatusFetcher(async () => setStored('onboardingStatus', '1'))
    await post('app/a', {}, { skipAuditCheck: true, errand: null }).catch(() => {})
    await vi.runAllTimersAsync()
    expect(shown()).toHaveLength(2) // one more toast and no dialog: the onboarding has been approved meanwhile
    expect(messages.systemModal).toHaveBeenCalledOnce()
  })
})

describe('nothing is done twice', () => {
  const order = { listingId: 7, qty: 50 }
  const timeout = { errMsg: 'request:fail timeout' }

  const path = 'app/trade/order/quote'

  // What matters is whether the body has a `code`. Without one, a proxy may have answered and the
  // write may have been done, so the key stays. With one, the back end has decided, and the next
  // attempt is a new write.
  it.each([
    { between: 'a time-out', first: () => Promise.reject(timeout), isSame: true },
    { between: 'a lost connection', first: () => Promise.reject({ errMsg: 'request:fail' }), isSame: true },
    { between: 'the error page of a proxy', first: async () => answer('<html>', 502), isSame: true },
    { between: 'the error record of a proxy', first: async () => answer({ error: 'timeout' }, 504), isSame: true },
    { between: 'a refusal', first: async () => answer({ code: 0, msg: '库存不足' }), isSame: false },
    { between: 'an error of the back end', first: async () => answer({ code: 500 }, 500), isSame: false },
  ])('after $between the same errand has the same key: $isSame', async ({ first, isSame }) => {
    const errand = createErrand()
    // A function and not a finished promise, so that the rejection arises only once the request is
    // made and somebody handles it.
    http.request.mockImplementationOnce(first)
    await post(path, order, { errand }).catch(() => {})
    await post(path, order, { errand })
    const [one, two] = keys()
    // The prefix is followed by a random UUID of version 4: the third group starts with 4, the
    // fourth with 8, 9, a or b.
    expect(one).toMatch(/^idem-[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/)
    expect(two === one).toBe(isSame)
  })

  it('keeps the key after a refusal while an earlier attempt is unanswered', async () => {
    const errand = createErrand()
    // Time-out, refusal, then the default success. The refusal answers only the second attempt;
    // the first may still have been carried out, and a new key would allow it to happen twice.
    http.request.mockRejectedValueOnce(timeout).mockResolvedValueOnce(answer({ code: 0, msg: '库存不足' }))
    for (let tap = 0; tap < 3; tap++) await post(path, order, { errand }).catch(() => {})
    expect(new Set(keys()).size).toBe(1)
  })

  it('creates a new key for another errand, body, path or method, and for each call without an errand', async () => {
    // Every call times out, which by itself would keep the key. So each new key is due to the
    // difference between the calls.
    http.request.mockRejectedValue(timeout)
    const errand = createErrand()
    const calls = [
      () => post(path, order, { errand }),
      () => post(path, { ...order, qty: 51 }, { errand }),
      () => post('app/trade/order/other', order, { errand }),
      () => put(path, order, { errand }),
      () => post(path, order, { errand: createErrand() }),
      () => post(path, order, { errand: null }),
      () => post(path, order, { errand: null }),
    ]
    for (const call of calls) await call().catch(() => {})
    expect(new Set(keys()).size).toBe(calls.length)
  })

  it('repeats a write with the values of the first attempt, but no write that was answered', async () => {
    const errand = createErrand({ sameValues: true })
    const send = async (time: string) => {
      const id = await post('app/order', { time }, { errand })
      return [id, await post('app/order/submit', { time }, { errand })]
    }
    // The order gets its answer, 7, and the submit times out. On the second run the order isn't
    // sent again but returns the stored 7, and the submit goes out with 04:10 instead of 04:11.
    // That makes three requests with two keys.
    http.request.mockResolvedValueOnce(answer({ code: 1, data: 7 })).mockRejectedValueOnce(timeout)
    await send('04:10').catch(() => {})
    expect(await send('04:11')).toEqual([7, 'done'])
    expect(sent().map(({ url, data }) => [url, data])).toEqual([
      ['/app/order', { time: '04:10' }],
      ['/app/order/submit', { time: '04:10' }],
      ['/app/order/submit', { time: '04:10' }],
    ])
    expect(new Set(keys()).size).toBe(2)
  })

  it('sends no key with a read', async () => {
    await post('app/scan/resolve', {}, { readOnly: true })
    expect(keys()).toEqual([undefined])
  })

  it('retries after 1 and 2 seconds if the caller wants it, with the same key and one message', async () => {
    http.request.mockRejectedValue(timeout)
    // The `catch` is attached at once; otherwise the rejection would go unhandled while the clock
    // is advanced.
    const call = post('app/trade/quote', order, { retry: 2, errand: null }).catch((error) => error)
    const attempts: number[] = []
    // The attempts are due at 0, 1000 and 3000 ms. Each wait is checked 1 ms before its end and at
    // its end; the last minute shows that no fourth attempt follows.
    for (const ms of [0, 999, 1, 1999, 1, 60_000]) {
      await vi.advanceTimersByTimeAsync(ms)
      attempts.push(sent().length)
    }
    expect(attempts).toEqual([1, 1, 2, 2, 3, 3])
    // Even with `errand: null`, one errand is created per call and handed on to its retries.
    expect(new Set(keys()).size).toBe(1)
    expect(shown()).toHaveLength(1)
    expect(await call).toEqual(timeout)
  })

  it('does not try again for another user or company', async () => {
    http.request.mockRejectedValue(timeout)
    const call = post('app/trade/quote', order, { retry: 2, errand: null }).catch((error) => error)
    // Changes the company while the retry is waiting. The session is compared after the wait, so
    // the first failure is passed on.
    setStored('orgId', '9')
    await vi.runAllTimersAsync()
    expect(await call).toEqual(timeout)
    expect(sent()).toHaveLength(1)
  })

  // An answer counts as lost if the platform reports a failure or the body has no `code`. An error
  // in the app's own code is neither, so it must not suggest that a write might have succeeded.
  it.each([
    { error: { errMsg: 'request:fail timeout' }, lost: true, says: '保存失败' },
    { error: answer('<html>', 502), lost: true, says: '保存失败' },
    { error: answer({ code: 500, msg: '系统繁忙' }, 500), lost: false, says: '系统繁忙' },
    { error: { code: 0, msg: '库存不足' }, lost: false, says: '库存不足' },
    { error: { code: 0, msg: null, data: null }, lost: false, says: '保存失败' },
    { error: new TypeError('x is undefined'), lost: false, says: '保存失败' },
    { error: undefined, lost: false, says: '保存失败' },
  ])('tells by $error whether the answer was lost: $lost, "$says"', ({ error, lost, says }) => {
    expect([isAnswerLost(error), refusalText(error, '保存失败')]).toEqual([lost, says])
  })
})

describe('uploads', () => {
  it('send the file under its field with neither key nor content type', async () => {
    // Status 201 is fine here: unlike `request`, `upload` judges by the body alone.
    http.upload.mockResolvedValue(answer({ code: 1, data: { ossId: 3 } }, 201))
    expect(await upload('app/common/oss/upload', 'a.jpg', { formData: { kind: 'cert' } })).toEqual({ ossId: 3 })
    const [options] = http.upload.mock.calls[0]!
    expect(options).toMatchObject({ filePath: 'a.jpg', name: 'file', formData: { kind: 'cert' }, timeout: 60_000 })
    // The exact list proves that nothing else is sent. X-Org-Id is missing because no company is
    // stored.
    expect(Object.keys(options.header)).toEqual(['Authorization', 'clientid', 'X-Client'])
    expect(messages.showLoading).toHaveBeenCalledWith('上传中')
  })

  it.each([
    { result: Promise.resolve(answer('<html>', 413)), says: '上传响应异常' },
    { result: Promise.resolve(answer(null)), says: '操作失败' },
    { result: Promise.resolve(answer({ code: 0, msg: '文件过大' })), says: '文件过大' },
  ])('fail with "$says"', async ({ result, says }) => {
    http.upload.mockReturnValue(result)
    // For the body null, the call rejects with null itself, which this check accepts.
    await expect(upload('app/common/oss/upload', 'a.jpg')).rejects.not.toBeUndefined()
    expect(shown()).toEqual([says])
  })
})
