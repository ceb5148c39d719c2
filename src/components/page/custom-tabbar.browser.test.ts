/*
 * Runs the tab bar inside the app, on tab pages that show nothing else, against the demo back end.
 * The order within a test matters: it first connects the back end and prepares special answers,
 * storage or the session, and then calls `start`, which empties the caches and relaunches the home
 * tab so that the bar has to load its data afresh. After that, the tests tap the bar and read the
 * page stack, the storage or the sheets that open.
 */
import { describe, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { h } from 'vue'
import { currentPagePath } from '@/core/page/top-page'
import { setOnboardingStatus } from '@/core/session/onboarding-status'
import { pageStack, relaunch, switchTab } from '@/platform/pages'
import { getStored, setStored } from '@/platform/storage'
import { TAB_PAGE_PATHS } from '@/routes'
import { clearPublishTenantCache } from '@/store/publish-tenants'
import { loadBootstrap, resetVisibleRoutes } from '@/store/visible-routes'
import { applications } from '../../../demo-backend/accounts/applications'
import { startApp } from '../../../tests/app'
import { answering, connectDemo, lateAnswer, offline } from '../../../tests/demo'
import { tap, wait } from '../../../tests/screen'
import CustomTabbar from './custom-tabbar.vue'

/**
 * The pages are keyed by route, without the leading slash, while the bar gets the full path:
 * '/pages/mine/index' is registered as 'pages/mine/index'.
 */
const { user, signIn } = startApp(
  Object.fromEntries(TAB_PAGE_PATHS.map((path) => [path.slice(1), () => h(CustomTabbar, { path })])),
)
await loadBootstrap() // the bar that startApp shows sends a request, which has to end before the first test

/** A fresh start on the home tab. */
async function start() {
  // Relaunching alone would leave the routes and companies of the previous test in their stores,
  // so both are emptied before the bar is shown again.
  resetVisibleRoutes()
  clearPublishTenantCache()
  await relaunch('/pages/index/index')
}

const bar = page.getByRole('navigation')
const barButton = (name: string) => bar.getByRole('button', { name })
/**
 * Reads the buttons that are there right now, without waiting. A caller has to poll it, or wait
 * for the answer first.
 */
const texts = () => [...document.querySelectorAll('nav button')].map((button) => button.textContent.trim())

const OWN = ['首页', '需求', '发布', '订单', '我的']
const MARKET = { linkUrl: '/pages-trade/market/index', text: '指数' }
/**
 * Its home tab is called 行情 rather than 首页, so the texts alone tell whether this configuration or
 * the app's own bar is shown.
 */
const CONFIGURED = { isAuto: 1, list: [{ linkUrl: '/pages/index/index', text: '行情' }, MARKET] }

describe('the configuration', () => {
  // An answer with `isAuto: 0` removes the stored configuration, yet the bar on the screen keeps
  // the stored tabs. An answer without `tabbar` leaves the storage as it was.
  it.each([
    { bootstrap: { tabbar: CONFIGURED }, stored: undefined, shown: ['行情', '指数'], storedAfter: CONFIGURED },
    {
      bootstrap: { tabbar: { ...CONFIGURED, isAuto: 0 } },
      stored: CONFIGURED,
      shown: ['行情', '指数'],
      storedAfter: '',
    },
    { bootstrap: {}, stored: CONFIGURED, shown: ['行情', '指数'], storedAfter: CONFIGURED },
    { bootstrap: {}, stored: undefined, shown: OWN, storedAfter: '' },
  ])('is updated from $bootstrap if $stored is stored', async ({ bootstrap, stored, shown, storedAfter }) => {
    const answered = vi.fn()
    connectDemo().once('app/home/bootstrap', async () => {
      // The timer fires in a later task, so `answered` is called after the answer has been
      // returned, not while it is being made.
      setTimeout(answered)
      return answering(bootstrap)()
    })
    if (stored) setStored('appTabbarConfig', stored)
    await start()
    // Where the storage is not expected to change, the next check would pass even before the
    // request was answered. So the answer is awaited first.
    await expect.poll(() => answered.mock.calls.length).toBe(1)
    await expect.poll(() => getStored('appTabbarConfig')).toEqual(storedAfter)
    expect(texts()).toEqual(shown)
  })

  it('is fetched separately if the bootstrap request fails', async () => {
    const demo = connectDemo()
    demo.once('app/home/bootstrap', offline)
    demo.once('app/home/tabbar', answering(CONFIGURED))
    await start()
    await expect.poll(texts).toEqual(['行情', '指数'])
  })
})

it('switches tabs, and opens other pages above them', async () => {
  const [home] = CONFIGURED.list
  connectDemo().once(
    'app/home/bootstrap',
    answering({ tabbar: { list: [home, { linkUrl: '/pages/mine/index', text: '我的' }, MARKET] } }),
  )
  await start()
  await tap(barButton('我的'))
  await expect.poll(currentPagePath).toBe('/pages/mine/index')
  await tap(barButton('指数'))
  // 指数 is no tab page, so it is stacked on the current tab. The home tab is gone from the stack,
  // since switching tabs has replaced it.
  await expect
    .poll(() => pageStack().map(({ route }) => route))
    .toEqual(['pages/mine/index', 'pages-trade/market/index'])
})

describe('publishing', () => {
  // Names match by substring unless `exact` is set, and 发布 is also a part of 发布商品, the name of the
  // other dialog.
  const sheet = page.getByRole('dialog', { name: '发布', exact: true })
  const companies = page.getByRole('dialog', { name: '发布商品' })

  it('asks for the company, remembers it, and opens the page', async () => {
    connectDemo('01')
    await start()
    await tap(barButton('发布'))
    await tap(sheet.getByRole('button', { name: '让采购商找到你' }))
    await tap(companies.getByText('青垄禾'))
    await tap(companies.getByRole('button', { name: '确定发布' }))
    await expect.poll(currentPagePath).toBe('/pages-trade/product/publish?tenantCode=100102')
    // The company is remembered under the kind of publication, here `supply`.
    expect(getStored('publishTenantLast')).toMatchObject({ supply: { tenantCode: '100102' } })
  })

  it('is closed by a tap on another tab, even while the user chooses a company', async () => {
    connectDemo('01')
    await start()
    await tap(barButton('发布'))
    await tap(sheet.getByRole('button', { name: '让采购商找到你' }))
    await expect.element(companies).toBeVisible()
    await tap(barButton('我的'))
    await expect.poll(currentPagePath).toBe('/pages/mine/index')
    // The sheet was opened on the home tab, so its absence proves something only once that tab is
    // shown again.
    await switchTab('/pages/index/index')
    await expect.element(companies).not.toBeInTheDocument()
  })

  it('does not ask for the company if the user has only one', async () => {
    connectDemo('02')
    await start()
    await tap(barButton('发布'))
    await tap(sheet.getByRole('button', { name: '卖方降价，价低者得' }))
    // Account 02 has a single company, so its code goes straight into the address and no company
    // dialog has to be answered.
    await expect.poll(currentPagePath).toBe('/pages-trade/auction/publish?mode=tender&tenantCode=100201')
  })

  it.each([
    { who: 'a guest', account: undefined, status: '', text: '登录后发布您的需求' },
    { who: 'a newcomer under review', account: '11', status: '0', text: '入驻审核中，通过后即可发布' },
    { who: 'a newcomer who was refused', account: '11', status: '2', text: '入驻申请未通过，查看原因并重新提交' },
    { who: 'a user without such an identity', account: '12', status: '', text: '当前身份没有可发布的类型' },
  ])("tells $who why they can't publish", async ({ account, status, text }) => {
    const demo = connectDemo()
    // The app may load the onboarding status again, so the back end must have the same one.
    for (const application of applications(demo.market)) application.applyStatus = status
    if (account) signIn(demo, account)
    else user.clear()
    setOnboardingStatus(status)
    await start()
    await tap(barButton('发布'))
    await expect.element(sheet.getByText(text)).toBeVisible()
  })

  it('leads a guest to the login page', async () => {
    connectDemo()
    await start()
    await tap(barButton('发布'))
    await tap(sheet.getByRole('button', { name: '立即登录' }))
    // The redirect is the encoded path of the home tab, from which the guest came.
    await expect.poll(currentPagePath).toBe('/pages/login/index?redirect=%2Fpages%2Findex%2Findex')
  })

  it('shows that it is loading, and opens nothing once the user has left the page', async () => {
    // Holds the answer back until `arrive` is called, so the tap on 发布 comes while the bar is
    // still loading.
    const late = lateAnswer()
    connectDemo('01').once('app/home/bootstrap', late.answer)
    await start()
    await tap(barButton('发布'))
    await expect.poll(() => document.querySelector('nav .spinner')).toBeTruthy()
    await switchTab('/pages/mine/index')
    late.arrive()
    // Gives a sheet that opens by mistake the time to appear. Without the pause, the check for its
    // absence could pass too early.
    await wait(300)
    await switchTab('/pages/index/index')
    await expect.element(sheet).not.toBeInTheDocument()
  })
})
