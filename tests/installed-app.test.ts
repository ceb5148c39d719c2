import { type Browser, chromium } from 'playwright-core'
import { afterAll, beforeAll, expect, inject, it, vi } from 'vitest'
import { createDemoBackend } from '../demo-backend/app'
import { memberOf } from '../demo-backend/tillpay/members'
import { requireChromium } from '../scripts/chromium'
import { VERSION_CODE } from '../scripts/start-page'
import { openAndroidPhone, showApp } from './android-phone'

const origin = inject('origin')
let browser: Browser

beforeAll(async () => {
  browser = await chromium.launch({ executablePath: requireChromium() })
})
afterAll(() => browser.close())

/** `offers` stand in the place of the market's answers, by their path. */
async function installApp(offers: Record<string, unknown> = {}) {
  const { market, fetch: ask } = createDemoBackend()
  const versions: (string | null)[] = []
  const secrets = new Map<string, string>()
  const plugins = {
    SecureStorage: {
      internalGetItem: ({ prefixedKey }: { prefixedKey: string }) => ({ data: secrets.get(prefixedKey) ?? null }),
      internalSetItem: ({ prefixedKey, data }: { prefixedKey: string; data: string }) =>
        void secrets.set(prefixedKey, data),
      internalRemoveItem: ({ prefixedKey }: { prefixedKey: string }) => ({ success: secrets.delete(prefixedKey) }),
    },
    App: { minimizeApp: vi.fn(), getInfo: () => ({ build: '12' }) },
    SystemBars: { setStyle: vi.fn() },
    CapacitorWechat: { initialize: vi.fn(), openMiniProgram: vi.fn() },
    LiveUpdate: {
      ready: vi.fn(),
      getCurrentBundle: vi.fn(() => ({ bundleId: null as string | null })),
      getBlockedBundles: () => ({ bundleIds: [] }),
      downloadBundle: vi.fn(),
      setNextBundle: vi.fn(),
      reload: vi.fn(),
    },
  }
  const phone = await openAndroidPhone(
    browser,
    origin,
    async (request) => {
      const { pathname, searchParams } = new URL(request.url)
      if (pathname === '/app/version/latest') versions.push(searchParams.get('versionCode'))
      const offer = offers[pathname]
      if (!offer) return ask(request)
      return typeof offer === 'string' ? new Response(offer) : Response.json({ code: 1, data: offer })
    },
    plugins,
  )
  return { ...phone, ...plugins, market, ask, versions, secrets }
}

it('pays in WeChat, is told when the user comes back, and leaves by the back key', async () => {
  const miniProgram = { wxAppId: 'wx1', userName: 'gh_1', path: 'pay?no=ZF4004' }
  const phone = await installApp({ '/app/trade/order/pay/start': { chargeNo: 'ZF4004', miniProgram } })
  const { page, tap, App, CapacitorWechat } = phone
  await phone.open('/?as=02#/pages-trade/order/detail?id=4004&view=buy')

  CapacitorWechat.openMiniProgram.mockRejectedValueOnce(new Error('WeChat is not installed'))
  await tap(['去支付 ￥4350.00', '确定'])
  await page.getByText('未能拉起微信小程序').waitFor()

  CapacitorWechat.openMiniProgram.mockReturnValueOnce(new Promise(() => {}))
  await tap(['去支付 ￥4350.00', '确定'])
  await expect.poll(() => CapacitorWechat.openMiniProgram.mock.calls.length).toBe(2)
  expect(CapacitorWechat.initialize).toHaveBeenLastCalledWith(expect.objectContaining({ appId: 'wx1' }))
  expect(CapacitorWechat.openMiniProgram).toHaveBeenLastCalledWith({ username: 'gh_1', path: 'pay?no=ZF4004', type: 0 })
  await showApp(page, false)
  await phone.ask(new Request('https://api.example.com/app/trade/pay/ZF4004', { method: 'POST' }))
  await showApp(page, true)
  await page.getByText('支付成功').waitFor()

  await phone.tell('backButton')
  await page.getByText('今日在售').waitFor()
  await phone.tell('backButton')
  await expect.poll(() => App.minimizeApp.mock.calls.length).toBe(1)
})

it('registers a farmer with his card, and forgets the numbers of both when he signs out', async () => {
  const { page, tap, fillIn, open, market, secrets } = await installApp()
  await open('/?as=12#/pages-tillpay/register/form')
  await fillIn({ '真实姓名（需与身份证一致）': '林小满', 身份证号: '130609199203154020' })
  await tap(['下一步'])
  await expect.poll(() => [...secrets.values()].join()).toContain('130609199203154020')
  await tap(['确认并注册', '模拟认证通过'])
  await fillIn({ 银行卡账号: '6211880000000000112' })
  await tap(['下一步'])
  await expect.poll(() => memberOf(market, 112)?.cards.length).toBe(1)

  await open('/#/pages/mine/index')
  await tap(['退出登录', '退出'])
  await page.waitForURL('**/pages/index/index')
  expect(secrets.size).toBe(0)
})

it('takes the result of a face verification from the app that opens it', async () => {
  const phone = await installApp()
  await phone.open('/?as=34#/pages-tillpay/onboarding/face')
  await phone.page.getByText('开始认证').waitFor()
  const result = encodeURIComponent(JSON.stringify({ code: '0000', verifyResult: 'true' }))
  await phone.tell('appUrlOpen', { url: `com.fengyuwan.market://face?partnerUserId=HTF134&res=${result}` })
  await phone.page.getByText('实名认证成功').waitFor()
  expect(memberOf(phone.market, 134)!.isVerified).toBe(true)
})

it('replaces itself by a signed package, and keeps that when it has come up', async () => {
  const bundleId = String(VERSION_CODE)
  const url = 'https://updates.example.com/new.zip'
  const update = { updateMode: 'wgt', versionCode: VERSION_CODE, wgtUrl: url, changelog: '首页更快' }
  const phone = await installApp({ '/app/version/latest': update, '/new.zip.sig': 'c2ln\nbmVk\n' })
  const { page, versions, LiveUpdate } = phone
  LiveUpdate.reload.mockImplementation(async () => {
    LiveUpdate.getCurrentBundle.mockReturnValue({ bundleId })
    LiveUpdate.ready.mockClear()
    await page.reload()
  })
  await phone.open('/?as=guest')
  await page.getByText('首页更快').waitFor()
  expect(LiveUpdate.ready).toHaveBeenCalledOnce()

  await phone.tap(['立即更新'])
  await expect.poll(() => versions).toEqual(['12', bundleId])
  expect(LiveUpdate.downloadBundle).toHaveBeenCalledWith({ bundleId, url, signature: 'c2lnbmVk' })
  expect(LiveUpdate.setNextBundle).toHaveBeenCalledWith({ bundleId })
  expect(LiveUpdate.ready).toHaveBeenCalledOnce()

  const olderThanItsNumber = `${bundleId}1`
  LiveUpdate.getCurrentBundle.mockReturnValue({ bundleId: olderThanItsNumber })
  await page.reload()
  await expect.poll(() => versions.at(-1)).toBe(olderThanItsNumber)
  expect(LiveUpdate.ready).toHaveBeenCalledOnce()
})

it('leads back to the order that was paid in another app, when the phone has closed this one meanwhile', async () => {
  const phone = await installApp({ '/app/trade/order/pay/start': { chargeNo: 'ZF4004', payInfo: {} } })
  const { page } = phone
  await phone.open('/?as=02#/pages-trade/order/detail?id=4004&view=buy')
  await phone.tap(['去支付 ￥4350.00', '确定'])
  await expect.poll(() => page.evaluate(() => localStorage.getItem('appPendingPayCharge'))).toContain('4004')

  const ofBank = 'com.fengyuwan.market://pay?result=ok'
  const ofWeChatOnAndroid = 'com.fengyuwan.market://'
  const ofWeChatOnIPhones = 'https://app.example.com/wechat/wx1/pay'
  for (const link of [ofBank, ofWeChatOnAndroid, ofWeChatOnIPhones]) {
    await phone.open('/')
    await phone.tell('appUrlOpen', { url: link })
    await page.getByText('去支付 ￥4350.00').waitFor()
  }
})

it('has a dark clock on a page with a light head, and a light one on the others', async () => {
  const phone = await installApp()
  const pagesUnderClock = () => phone.SystemBars.setStyle.mock.lastCall?.[0].style
  await phone.open('/?as=34#/pages-tillpay/onboarding/face')
  await expect.poll(pagesUnderClock).toBe('LIGHT')
  await phone.tap(['返回'])
  await expect.poll(pagesUnderClock).toBe('DARK')
})

it('leads to a page that says what to update, where the browser is too old', async () => {
  const { page, open } = await installApp()
  await page.addInitScript(() => Object.assign(Object, { hasOwn: undefined }))
  await open('/')
  await page.waitForURL('**/not-opened.html')
})
