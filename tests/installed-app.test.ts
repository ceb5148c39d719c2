import { type Browser, chromium } from 'playwright-core'
import { afterAll, beforeAll, expect, inject, it, type Mock, vi } from 'vitest'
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

/** Mocks of the phone's plugins, with the answers that they give if nothing goes wrong. */
function plugins() {
  const secrets = new Map<string, string>()
  const photo = { uri: '/cache/1.jpg', webPath: 'https://localhost/goods/apple.svg' }
  return {
    secrets,
    App: { minimizeApp: vi.fn(), getInfo: () => ({ build: '12' }) },
    AppLauncher: { openUrl: vi.fn(() => ({ completed: true })) },
    Camera: {
      takePhoto: vi.fn(() => photo),
      recordVideo: vi.fn(() => photo),
      chooseFromGallery: vi.fn(() => ({ results: [photo] })),
    },
    CapacitorBarcodeScanner: { scanBarcode: vi.fn(() => ({ ScanResult: 'JC7201' })) },
    SystemBars: { setStyle: vi.fn() },
    CapacitorWechat: { initialize: vi.fn(), openMiniProgram: vi.fn() },
    Clipboard: { read: vi.fn(() => ({ value: '车牌 冀F8K7P2' })), write: vi.fn() },
    FileViewer: { openDocumentFromLocalPath: vi.fn() },
    Filesystem: {
      writeFile: vi.fn(({ path }: { path: string }) => ({ uri: `file:///cache/${path}` })),
      deleteFile: vi.fn(),
      rmdir: vi.fn(),
    },
    Geolocation: { getCurrentPosition: vi.fn(() => ({ coords: { latitude: 39.02, longitude: 115.65 } })) },
    LiveUpdate: {
      ready: vi.fn(),
      getCurrentBundle: vi.fn(() => ({ bundleId: null as string | null })),
      getBlockedBundles: () => ({ bundleIds: [] }),
      downloadBundle: vi.fn(),
      setNextBundle: vi.fn(),
      reload: vi.fn(),
    },
    Media: { createAlbum: vi.fn(), getAlbumsPath: () => ({ path: '/media' }), savePhoto: vi.fn() },
    SecureStorage: {
      internalGetItem: ({ prefixedKey }: Secret) => ({ data: secrets.get(prefixedKey) ?? null }),
      internalSetItem: ({ prefixedKey, data }: Secret) => void secrets.set(prefixedKey, data),
      internalRemoveItem: ({ prefixedKey }: Secret) => ({ success: secrets.delete(prefixedKey) }),
    },
  }
}

interface Secret {
  prefixedKey: string
  data: string
}

/** Starts a phone with the installed app. `answers` replaces answers of the sample market, by path. */
async function installApp(answers: Record<string, unknown> = {}) {
  const { market, fetch: sendToMarket } = createDemoBackend()
  /** The version number that the app has sent with each check for updates. */
  const versions: (string | null)[] = []
  const { secrets, ...mocks } = plugins()
  const phone = await openAndroidPhone(
    browser,
    origin,
    async (request) => {
      const { pathname, searchParams } = new URL(request.url)
      if (pathname === '/app/version/latest') versions.push(searchParams.get('versionCode'))
      const answer = answers[pathname]
      if (!answer) return sendToMarket(request)
      return typeof answer === 'string' ? new Response(answer) : Response.json({ code: 1, data: answer })
    },
    mocks,
  )
  return { ...phone, ...mocks, market, sendToMarket, versions, secrets }
}

type Phone = Awaited<ReturnType<typeof installApp>>

it.each<{
  does: string
  as: string
  at: string
  tap: string[]
  shows?: string
  /** The method of a plugin that has to be called once, with the argument `with`. */
  calls: (phone: Phone) => Mock
  with?: object
}>([
  {
    does: 'pastes from the clipboard',
    as: '02',
    at: '/pages-logistics/driver/booking/index',
    tap: ['粘贴车牌'],
    shows: '已粘贴 冀F8K7P2',
    calls: ({ Clipboard }) => Clipboard.read,
  },
  {
    does: 'copies to the clipboard',
    as: '04',
    at: '/pages-tillpay/broker/order/detail?id=9410',
    tap: ['查看电子回单', '确定'],
    shows: '回单地址已复制',
    calls: ({ Clipboard }) => Clipboard.write,
    with: { string: expect.stringContaining('/app/tillpay/receipt/') },
  },
  {
    does: "finds the phone's location",
    as: '04',
    at: '/pages-tillpay/broker/order/form',
    tap: ['获取当前定位'],
    shows: '保定',
    calls: ({ Geolocation }) => Geolocation.getCurrentPosition,
  },
  {
    does: 'scans a code',
    as: '08',
    at: '/pages-quality/trace',
    tap: ['扫码'],
    shows: 'JC7201',
    calls: ({ CapacitorBarcodeScanner }) => CapacitorBarcodeScanner.scanBarcode,
  },
  {
    does: 'takes a photo, and deletes the file afterwards',
    as: '01',
    at: '/pages-user/info/index',
    tap: ['选择图片', '拍照'],
    shows: '头像已更新',
    calls: ({ Filesystem }) => Filesystem.deleteFile,
    with: { path: '/cache/1.jpg' },
  },
  {
    does: 'chooses a photo from the album',
    as: '01',
    at: '/pages-user/info/index',
    tap: ['选择图片', '从手机相册选择'],
    shows: '头像已更新',
    calls: ({ Camera }) => Camera.chooseFromGallery,
  },
  {
    does: 'records a video, and deletes the file afterwards',
    as: '01',
    at: '/pages-trade/product/publish',
    tap: ['商品展示', '添加视频', '拍视频'],
    calls: ({ Filesystem }) => Filesystem.deleteFile,
    with: { path: '/cache/1.jpg' },
  },
  {
    does: 'saves a QR code to the album',
    as: '22',
    at: '/pages-quality/owner/detail?testId=7208',
    tap: ['二维码'],
    shows: '已保存到相册',
    calls: ({ Media }) => Media.savePhoto,
  },
  {
    does: 'calls a phone number',
    as: '02',
    at: '/pages-trade/order/detail?id=4004&view=buy',
    tap: ['拨打 13800000001', '拨打'],
    calls: ({ AppLauncher }) => AppLauncher.openUrl,
    with: { url: 'tel:13800000001' },
  },
])('$does', async ({ as, at, tap, shows = '', calls, with: options = expect.anything() }) => {
  const phone = await installApp()
  await phone.open(`/?as=${as}#${at}`)
  await phone.tap(tap)
  await expect.poll(() => phone.page.evaluate(textOnScreen)).toContain(shows)
  await expect.poll(() => calls(phone).mock.calls).toEqual([[options]])
})

/** Runs in the page: returns all visible texts, including those in fields. */
function textOnScreen() {
  const fields = [...document.querySelectorAll<HTMLInputElement>('input, textarea')].map(({ value }) => value)
  return [document.body.innerText, ...fields].join('\n')
}

it('opens a document in the phone’s viewer, and deletes it when the user signs out', async () => {
  const { page, tap, open, Filesystem, FileViewer } = await installApp()
  await open('/?as=06#/pages-finance/documents/index?bizType=PLEDGE&bizId=8001')
  await tap(['查看文件'])
  await expect.poll(() => FileViewer.openDocumentFromLocalPath.mock.calls).toHaveLength(1)
  const [{ path }] = Filesystem.writeFile.mock.lastCall!
  const [folder] = path.split('/')

  await open('/#/pages/mine/index')
  await tap(['退出登录', '退出'])
  await page.waitForURL('**/pages/index/index')
  expect(Filesystem.rmdir).toHaveBeenLastCalledWith({ path: folder, directory: 'CACHE', recursive: true })
})

it('pays in WeChat, shows the success when the user comes back, and closes with the back key', async () => {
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
  await phone.sendToMarket(new Request('https://api.example.com/app/trade/pay/ZF4004', { method: 'POST' }))
  await showApp(page, true)
  await page.getByText('支付成功').waitFor()

  await phone.emit('backButton')
  await page.getByText('今日在售').waitFor()
  await phone.emit('backButton')
  await expect.poll(() => App.minimizeApp.mock.calls.length).toBe(1)
})

it('registers a farmer with a bank card, and deletes all stored numbers when they sign out', async () => {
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

it('receives the result of a face verification from another app', async () => {
  const phone = await installApp()
  await phone.open('/?as=34#/pages-tillpay/onboarding/face')
  await phone.page.getByText('开始认证').waitFor()
  const result = encodeURIComponent(JSON.stringify({ code: '0000', verifyResult: 'true' }))
  await phone.emit('appUrlOpen', { url: `com.fengyuwan.market://face?partnerUserId=HTF134&res=${result}` })
  await phone.page.getByText('实名认证成功').waitFor()
  expect(memberOf(phone.market, 134)!.isVerified).toBe(true)
})

it('installs a signed update, and keeps it once its first page has opened', async () => {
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

  // Now the phone runs an old package that was published under a new version number. The app doesn't confirm it with
  // `ready`, so the phone would return to the files that were installed first.
  const newNumber = `${bundleId}1`
  LiveUpdate.getCurrentBundle.mockReturnValue({ bundleId: newNumber })
  await page.reload()
  await expect.poll(() => versions.at(-1)).toBe(newNumber)
  expect(LiveUpdate.ready).toHaveBeenCalledOnce()
})

it('returns to the order after a payment in another app, even if the phone has closed this one', async () => {
  const phone = await installApp({ '/app/trade/order/pay/start': { chargeNo: 'ZF4004', payInfo: {} } })
  const { page } = phone
  await phone.open('/?as=02#/pages-trade/order/detail?id=4004&view=buy')
  await phone.tap(['去支付 ￥4350.00', '确定'])
  await expect.poll(() => page.evaluate(() => localStorage.getItem('appPendingPayCharge'))).toContain('4004')

  const bankLink = 'com.fengyuwan.market://pay?result=ok'
  const weChatLinkOnAndroid = 'com.fengyuwan.market://'
  const weChatLinkOnIPhones = 'https://app.example.com/wechat/wx1/pay'
  for (const link of [bankLink, weChatLinkOnAndroid, weChatLinkOnIPhones]) {
    await phone.open('/')
    await phone.emit('appUrlOpen', { url: link })
    await page.getByText('去支付 ￥4350.00').waitFor()
  }
})

it('shows a dark clock on pages with a light header, and a light one on all others', async () => {
  const phone = await installApp()
  /** "LIGHT" stands for dark text on a light header. */
  const clockStyle = () => phone.SystemBars.setStyle.mock.lastCall?.[0].style
  await phone.open('/?as=34#/pages-tillpay/onboarding/face')
  await expect.poll(clockStyle).toBe('LIGHT')
  await phone.tap(['返回'])
  await expect.poll(clockStyle).toBe('DARK')
})

it('shows what to update if the browser is too old', async () => {
  const { page, open } = await installApp()
  await page.addInitScript(() => Object.assign(Object, { hasOwn: undefined }))
  await open('/')
  await page.waitForURL('**/not-opened.html')
})
