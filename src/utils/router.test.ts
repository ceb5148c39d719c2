/*
 * Checks the navigation helpers against a simulated stack of pages. A test sets `addresses` to the
 * pages that are open and, if needed, `refused` to a move that fails, calls a helper, and compares
 * the recorded `moves`. The stored token and the remembered sign-in are real storage, so they also
 * decide the outcome: a guest may be asked to sign in, and going back may lead to where a sign-in
 * began. The simulated stack doesn't change by itself after a move.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { readLoginNav, writeLoginNav } from '@/core/session/login-navigation'
import { setStored } from '@/platform/storage'
import type { PageUrl } from '@/routes'
import {
  backToOrHome,
  buildPageUrl,
  goBack,
  loginRouteFor,
  openPage,
  redirectPage,
  returnOrRedirect,
  takePageParams,
} from './router'

/**
 * The moves that were requested, in order, including those that failed.
 */
const moves: [name: string, to?: unknown][] = []
/**
 * The open pages from bottom to top, so the last one is the current page.
 */
let addresses: string[] = []
/**
 * The name of the move that fails, such as "replace". With '' they all succeed.
 */
let refused = ''

// The factory runs before the variables above are set. That works because it only returns
// functions, which read them when a helper calls them. It also lets a test assign a new stack
// later.
vi.mock('@/platform/pages', () => {
  const move = (name: string) => async (to: string) => {
    // Recorded before the failure, so that a test can see the failed attempt as well as the move
    // that follows it.
    moves.push([name, to])
    if (refused === name) throw { errMsg: `${name}:fail` }
  }
  return {
    // As on the platform, `route` has neither the first slash nor the query:
    // "/pages-trade/order/detail?id=5" gives "pages-trade/order/detail".
    pageStack: () => addresses.map((fullPath) => ({ fullPath, route: fullPath.slice(1).replace(/\?.*/, '') })),
    ...Object.fromEntries(['push', 'replace', 'switchTab', 'back'].map((name) => [name, move(name)])),
  }
})
/**
 * Unlike the variables above, `modal` is read as soon as the factory runs, so it has to be hoisted
 * with it.
 */
const modal = vi.hoisted(() => vi.fn())
vi.mock('@/core/ui/feedback', () => ({ modal }))

const HOME = '/pages/index/index'
const DETAIL = '/pages-trade/order/detail?id=5'

beforeEach(() => {
  localStorage.clear()
  moves.length = 0
  addresses = [HOME]
  refused = ''
  // The user declines the dialog unless a test says otherwise.
  modal.mockReset().mockResolvedValue({ confirm: false })
})

// Empty texts, null and undefined are left out, but 0 and false are real values and stay. A path
// that already has a query is continued with "&".
it.each<[string, Parameters<typeof buildPageUrl>[1], string]>([
  ['/a', undefined, '/a'],
  ['/a', { empty: '', none: null, absent: undefined }, '/a'],
  ['/a', { zero: 0, no: false, name: '黄瓜 & 葱' }, `/a?zero=0&no=false&name=${encodeURIComponent('黄瓜 & 葱')}`],
  ['/a?b=1', { empty: '', zero: 0 }, '/a?b=1&zero=0'],
])('buildPageUrl(%s, %o) is %s', (path, params, url) => {
  expect(buildPageUrl(path, params)).toBe(url)
})

// The path has to match as a whole: "/pages-trade/orders" and an order path inside a query get no
// prompt, while outer spaces and missing or extra slashes don't matter. For bookings the parameter
// `direction` must be exactly 2, at any position, so "direction=20" and "mydirection=2" fall back
// to the entry text.
it.each([
  ['/pages-trade/order/detail?id=5', '登录后即可查看订单'],
  ['/pages-trade/orders', undefined],
  ['/pages-trade/hall/detail?from=/pages-trade/order', undefined],
  [' pages-message/index/index/ ', '登录后即可查看消息与待办'],
  ['/pages-logistics/driver/hall/index', '登录后即可使用物流 / 仓储功能'],
  ['/pages-logistics/driver/booking/index?direction=2', '登录后即可预约出场'],
  ['/pages-logistics/driver/booking/index?a=1&direction=2&b=2', '登录后即可预约出场'],
  ['/pages-logistics/driver/booking/index?direction=20', '登录后即可预约入场'],
  ['/pages-logistics/driver/booking/index?mydirection=2', '登录后即可预约入场'],
  ['', undefined],
])('the sign-in prompt of "%s" is %s', (address, tip) => {
  expect(loginRouteFor(address)?.tip).toBe(tip)
})

describe('opening a page', () => {
  it('asks a guest to sign in first, and remembers where to go on', async () => {
    modal.mockResolvedValue({ confirm: true })
    await openPage('/pages-trade/order/detail', { id: 5, view: 'buy' })
    expect(modal).toHaveBeenCalledWith(expect.objectContaining({ title: '需要登录', content: '登录后即可查看订单' }))
    // The target is encoded as a whole. Otherwise its "&view=buy" would become a parameter of the
    // login page.
    const target = encodeURIComponent('/pages-trade/order/detail?id=5&view=buy')
    await vi.waitFor(() => expect(moves).toEqual([['push', `/pages/login/index?redirect=${target}`]]))
    // The page where the guest was is kept, so that going back after the sign-in can return there.
    expect(readLoginNav().back).toBe(HOME)
  })

  // The switch to a tab page carries no query, so the parameters wait in a store. Those in the
  // address and those in the object are merged, and taking them empties the store, so a later
  // visit doesn't apply them again.
  it.each([openPage, redirectPage])('hands the parameters of a tab page over once: %o', async (open) => {
    await open('/pages/hall/purchase?view=company', { hall: 'demand' })
    expect(moves).toEqual([['switchTab', '/pages/hall/purchase']])
    expect(takePageParams('/pages/hall/purchase')).toEqual({ view: 'company', hall: 'demand' })
    expect(takePageParams('/pages/hall/purchase')).toBeNull()
  })

  it('reports a failed replacement only to callers that pass a callback', async () => {
    refused = 'replace'
    const onFail = vi.fn()
    // This call has to resolve although the move fails, or the test would stop here.
    await redirectPage('/pages-trade/hall/detail', { id: 1 })
    await redirectPage('/pages-trade/hall/detail', { id: 1 }, onFail)
    expect(onFail).toHaveBeenCalledExactlyOnceWith({ errMsg: 'replace:fail' })
  })
})

// If the target is right below the form, going back is enough, and its query "?tab=1" doesn't
// count in the comparison. Otherwise the form is replaced, or the app switches to the tab.
it.each<{ below: string[]; url: PageUrl; move: [string, unknown] }>([
  { below: [HOME, '/pages-trade/listing/manage?tab=1'], url: '/pages-trade/listing/manage', move: ['back', 1] },
  { below: [HOME], url: '/pages-trade/listing/manage?tab=2', move: ['replace', '/pages-trade/listing/manage?tab=2'] },
  { below: [HOME], url: '/pages/task/index', move: ['switchTab', '/pages/task/index'] },
])('returns from a form above $below to $url with $move', async ({ below, url, move }) => {
  setStored('token', 'abc')
  addresses = [...below, '/pages-trade/product/publish']
  await returnOrRedirect(url, { saved: 1 })
  expect(moves).toEqual([move])
  // Parameters are stored under the path without its query, whichever move was made.
  expect(takePageParams(url.replace(/\?.*/, ''))).toEqual({ saved: 1 })
})

describe('going back', () => {
  const LOGIN = '/pages/login/index?redirect=x'
  const NOT_FOUND = '/pages/not-found/index'
  // A sign-in began at `back` and then opened `land`. `land` has no query, yet it matches DETAIL
  // with "?id=5", so only paths are compared.
  const landed = { back: '/pages-trade/hall/detail?id=1', land: '/pages-trade/order/detail' }

  // `nav` is the remembered sign-in and `minutes` its age. `keeps` tells whether it is still
  // remembered afterwards: it stays when the user merely goes back a page, or when the current
  // page is not the one the sign-in opened. A `count` beyond the stack is reduced: with two pages,
  // 5 becomes 1.
  it.each<{
    case: string
    stack: string[]
    guest?: boolean
    count?: number
    nav?: { back: string; land: string; minutes: number }
    refuse?: string
    moves: [string, unknown][]
    keeps?: boolean
  }>([
    { case: 'one page', stack: [HOME, DETAIL], moves: [['back', 1]] },
    { case: 'several pages', stack: [HOME, DETAIL, DETAIL], count: 2, moves: [['back', 2]] },
    { case: 'more pages than there are', stack: [HOME, DETAIL], count: 5, moves: [['back', 1]] },
    {
      case: 'one page, though a sign-in has opened this one',
      stack: [HOME, DETAIL],
      nav: { ...landed, minutes: 10 },
      moves: [['back', 1]],
      keeps: true,
    },
    { case: 'never to the login page after signing in', stack: [HOME, LOGIN, DETAIL], moves: [['switchTab', HOME]] },
    {
      case: 'to the login page from a page that a guest has opened there',
      stack: [HOME, LOGIN, '/pages-user/doc/agreement?code=privacy_policy'],
      guest: true,
      moves: [['back', 1]],
    },
    { case: 'never to the not-found page', stack: [NOT_FOUND, DETAIL], moves: [['switchTab', HOME]] },
    { case: 'home from the only page', stack: [DETAIL], moves: [['switchTab', HOME]] },
    { case: 'home if no page is open', stack: [], moves: [['switchTab', HOME]] },
    {
      case: 'to where the sign-in began',
      stack: [DETAIL],
      nav: { ...landed, minutes: 10 },
      moves: [['replace', landed.back]],
    },
    {
      case: 'to where the sign-in began, over the login page',
      stack: [HOME, LOGIN, DETAIL],
      nav: { ...landed, minutes: 10 },
      moves: [['replace', landed.back]],
    },
    {
      case: 'to a tab page where the sign-in began',
      stack: [DETAIL],
      nav: { ...landed, back: '/pages/mine/index?a=1', minutes: 10 },
      moves: [['switchTab', '/pages/mine/index']],
    },
    {
      case: 'to the home page if the page where the sign-in began fails to open',
      stack: [DETAIL],
      nav: { ...landed, minutes: 10 },
      refuse: 'replace',
      moves: [
        ['replace', landed.back],
        ['switchTab', HOME],
      ],
    },
    {
      case: 'home if the sign-in began more than half an hour ago',
      stack: [DETAIL],
      nav: { ...landed, minutes: 31 },
      moves: [['switchTab', HOME]],
    },
    {
      case: 'home from another page than the sign-in opened',
      stack: ['/pages-trade/hall/detail?id=2'],
      nav: { ...landed, minutes: 10 },
      moves: [['switchTab', HOME]],
      keeps: true,
    },
    {
      case: 'home from the page where the sign-in began and ended',
      stack: [DETAIL],
      nav: { back: '/pages-trade/order/detail?id=6', land: '/pages-trade/order/detail', minutes: 10 },
      moves: [['switchTab', HOME]],
    },
    {
      case: 'home if the sign-in has not opened a page yet',
      stack: [DETAIL],
      nav: { ...landed, land: '', minutes: 10 },
      moves: [['switchTab', HOME]],
      keeps: true,
    },
  ])('$case', async ({ stack, guest, count, nav, refuse = '', moves: expected, keeps = false }) => {
    // The token decides whether the login page below may be shown again: a guest can return to it,
    // a signed-in user can't.
    if (!guest) setStored('token', 'abc')
    addresses = stack
    refused = refuse
    // The age is turned into a time in the past: 10 minutes are 600,000 ms ago and still count, 31
    // minutes are over the limit of half an hour.
    if (nav) writeLoginNav({ back: nav.back, land: nav.land, ts: Date.now() - nav.minutes * 60_000 })
    await goBack(count)
    expect(moves).toEqual(expected)
    // `back` is '' when no sign-in is remembered, which is also the case in rows without `nav`.
    expect(readLoginNav().back !== '').toBe(keeps)
  })

  // Both calls see the same stack. The merchant search lies right below, and its query is ignored,
  // so the first goes back. The vehicle search isn't open, so the second goes home.
  it('from a detail page leads to its search page or home', async () => {
    addresses = [HOME, '/pages-archive/merchant/search?q=a', '/pages-archive/merchant/detail']
    await backToOrHome('/pages-archive/merchant/search')
    await backToOrHome('/pages-archive/vehicle/search')
    expect(moves).toEqual([
      ['back', 1],
      ['switchTab', HOME],
    ])
  })
})
