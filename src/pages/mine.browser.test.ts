/*
 * Mounts the whole app once and checks its mine tab against a demo back end that is connected anew
 * for each test. Users sign in by having a session put into the store, not through the login page,
 * and `open` then relaunches the app on the tab. The app and the store are shared by all tests, so
 * each one starts from the home tab with the user cleared. The tests cover signing out, the
 * counters, and what the tab shows for different accounts, after failed requests and after a
 * return from another page.
 */
import { createPinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { createApp } from 'vue'
import App from '@/app/App.vue'
import { currentPagePath } from '@/core/page/top-page'
import { isLoggedIn } from '@/core/session/current-user'
import { on } from '@/platform/events'
import { back, push, relaunch } from '@/platform/pages'
import { getStored } from '@/platform/storage'
import { useUserStore } from '@/store/user'
import { admit, applications } from '../../demo-backend/accounts/applications'
import { storedSession } from '../../demo-backend/sign-in-as'
import { answering, connectDemo, expired, lateAnswer, offline } from '../../tests/demo'
import { pages } from '../../tests/load-page'
import { expectText, tap, wait } from '../../tests/screen'
import MinePage from './mine.page.vue'
import '@/app/styles/variables.css'
import '@/app/styles/base.css'
import '@/app/styles/elements.css'

const PAGE = 'app/home/page'
const ORDERS = 'app/trade/order/count'
const PURCHASES = 'app/trade/purchase/count'

pages['pages/mine/index'] = MinePage
createApp(App)
  .use(createPinia())
  .mount(document.body.appendChild(document.createElement('div')))

/**
 * Works outside a component only because the app above has installed Pinia, so this line has to
 * stay below it.
 */
const user = useUserStore()
on('fyw:auth:expired', user.clear)

let demo: ReturnType<typeof connectDemo>

beforeEach(async () => {
  // Leaves the mine tab before the user and the back end change under it.
  await relaunch('/pages/index/index')
  user.clear()
  demo = connectDemo()
})

function signIn(account: string) {
  user.setAuth(storedSession(demo.market, account, location.origin) as Parameters<typeof user.setAuth>[0])
}

/**
 * Without an account the tab opens for a guest.
 */
async function open(account?: string) {
  if (account) signIn(account)
  await relaunch('/pages/mine/index')
}

/**
 * A button's number and label run together: 3 orders with the label 待确认 read as 3待确认. A counter
 * without a number shows its label alone.
 */
const texts = () => [...document.querySelectorAll('main button')].map((one) => one.textContent.trim())

describe('signing out', () => {
  it('asks first', async () => {
    await open('01')
    await tap('退出登录')
    await expectText('确认退出登录？')
    await tap('取消')
    expect(isLoggedIn()).toBe(true)
    expect(currentPagePath()).toBe('/pages/mine/index')
  })

  // The session on the device must end whatever the back end says, even if it cannot be reached.
  it.each([
    { answer: 'an answer', happen: answering(null) },
    { answer: 'no network', happen: offline },
    { answer: 'a session that has ended already', happen: expired },
  ])('opens the home tab with $answer, and clears the session', async ({ happen }) => {
    await open('01')
    demo.once('app/auth/logout', happen)
    await tap('退出登录')
    await tap('退出')
    await expect.poll(currentPagePath).toBe('/pages/index/index')
    expect([getStored('token'), getStored('userInfo'), user.isLogin]).toEqual(['', '', false])
    // The app shows this message before it opens the login page. Here it must stay on the home tab.
    expect(page.getByText('请先登录').elements()).toEqual([])
  })
})

describe('counters', () => {
  it('of one user never appear for the next, even if they load late', async () => {
    // Holds back the first answer for each counter until `arrive` is called. These go to account
    // 02, while the requests of account 28 are answered as usual.
    const late = [ORDERS, PURCHASES].map((path) => {
      const { answer, arrive } = lateAnswer()
      demo.once(path, answer)
      return arrive
    })
    await open('02')
    await expect.poll(texts).toContain('待成交')

    user.clear()
    signIn('28')
    await expect.poll(texts).toEqual(expect.arrayContaining(['1待收货', '采购需求1我发布的采购']))
    late.forEach((arrive) => arrive())
    // There is no change to wait for, so the test gives the late answers time to do harm and then
    // expects the same numbers as before.
    await wait(200)
    expect(texts()).toEqual(expect.arrayContaining(['待成交', '1待收货', '采购需求1我发布的采购']))
  })

  it('show a seller how many orders wait for confirmation', async () => {
    await open('01')
    await expect.poll(texts).toContain('3待确认')
  })

  it('are refreshed when the tab is shown again', async () => {
    await open('02')
    await expect.poll(texts).toContain('采购需求3我发布的采购')
    // Changes the demand behind the app's back. With this status it no longer counts, so the
    // number drops from 3 to 2 on return.
    demo.market.demands.find(({ id }) => id === 3001)!.status = 4
    await push('/pages-user/info/index')
    await wait(600)
    await back()
    await expect.poll(texts).toContain('采购需求2我发布的采购')
  })
})

describe('the mine tab', () => {
  it('keeps its content if it cannot be refreshed', async () => {
    await open('02')
    await expect.poll(texts).toContain('3待支付')
    await push('/pages-user/info/index')
    await wait(600)
    // One function cuts off all three requests. Its three calls prove that the tab has tried to
    // refresh, so the content checked afterwards is really the old one.
    const cut = vi.fn(offline)
    for (const path of [ORDERS, PURCHASES, 'app/auth/tenants']) demo.once(path, cut)
    await back()
    await expect.poll(() => cut.mock.calls.length).toBe(3)
    await expectText('石家庄禾汀鲜配供应链有限公司')
    expect(texts()).toEqual(expect.arrayContaining(['3待支付', '采购需求3我发布的采购']))
  })

  it('still appears if a row of its design is incomplete', async () => {
    // A missing link, a missing row, and a number in place of a text. The sign-out button has to
    // appear as well, so a bad row must not take the rest of the tab with it.
    const rows = [{ text: '没有链接', linkUrl: null }, null, { text: 315, linkUrl: '/pages/task/index', tag: null }]
    demo.once(PAGE, answering({ items: [{ type: 'linkList', params: { title: null, items: rows }, style: null }] }))
    await open('02')
    for (const text of ['没有链接', '315', '退出登录']) await expectText(text)
  })

  it.each([
    { account: '01', has: ['禾田付', '我的档案', '企业切换'], lacks: ['登录 / 注册'] },
    { account: '02', has: ['禾田付', '我的工单'], lacks: ['我的档案', '企业切换', '销售订单'] },
    { account: '07', has: ['禾田付', '仓储中心'], lacks: ['我的档案'] },
    { account: '11', has: ['入驻审核中，通过后即可发布、报价与下单 ›'], lacks: ['我的档案'] },
    { account: '12', has: ['商户中心', '子账号管理', '入驻后即可发布、报价与下单 ›'], lacks: ['我的档案'] },
    { account: undefined, has: ['登录后查看企业信息', '登录 / 注册'], lacks: ['禾田付', '退出登录'] },
  ])('of the account $account shows $has', async ({ account, has, lacks }) => {
    await open(account)
    for (const text of has) await expectText(text)
    // Comes after the expected texts have appeared, since a tab that is still loading would lack
    // these texts anyway. Only a whole text counts as a match.
    for (const text of lacks) expect(page.getByText(text, { exact: true }).elements()).toEqual([])
  })

  it('offers a retry if it could not be loaded, and still shows the counters', async () => {
    // Only the design of the tab fails. The counters have requests of their own and must not
    // depend on it.
    demo.once(PAGE, offline)
    await open('02')
    await expectText('内容加载失败，请稍后重试')
    await expect.poll(texts).toContain('3待支付')
    await tap('重试')
    await expectText('我的工单')
    await expectText('退出登录')
  })

  it('loads by itself when the user comes back', async () => {
    demo.once(PAGE, offline)
    await open('02')
    await expectText('内容加载失败，请稍后重试')
    await push('/pages-user/info/index')
    // The failure applied to one request only, so the one sent on return succeeds without a tap on
    // the retry button.
    await back()
    await expectText('退出登录')
  })

  it('becomes that of a merchant once the application is approved', async () => {
    await open('11')
    await expectText('入驻审核中，通过后即可发布、报价与下单 ›')
    admit(
      demo.market,
      applications(demo.market).find(({ applyId }) => applyId === 1011)!,
    )
    await push('/pages-user/info/index')
    await back()
    await expectText('丰屿湾安禾鲜菜行')
    // Matches part of a text too, so it would also find the longer notice that was on screen
    // before.
    expect(page.getByText('入驻审核中').elements()).toEqual([])
  })

  it('changes for a user who has signed in on another page, and sends each request once', async () => {
    await open('01')
    await expectText('丰屿湾秦记蔬菜商行')
    await push('/pages/login/index')
    const fetch = vi.spyOn(globalThis, 'fetch')
    const requestedUrls = () => fetch.mock.calls.map(([url]) => String(url))
    user.clear()
    signIn('02')
    await wait(200)
    // The tab is hidden behind the login page and must not load anything for the new user yet.
    expect(requestedUrls()).toEqual([])
    await back()
    await expectText('石家庄禾汀鲜配供应链有限公司')
    await expect.poll(texts).toContain('3待支付')
    expect(page.getByText('企业切换').elements()).toEqual([])
    // A set drops duplicates, so the two lists are equal only if no address was requested twice.
    expect(requestedUrls()).toEqual([...new Set(requestedUrls())])
  })
})
