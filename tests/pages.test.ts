import { availableParallelism } from 'node:os'
import { type Browser, chromium } from 'playwright-core'
import { afterAll, beforeAll, expect, inject, it } from 'vitest'
import { addresses } from '../scripts/addresses'
import { requireChromium } from '../scripts/chromium'
import { openPhone, type Phone } from '../scripts/phone'

/** What fits on the narrowest phone, with large texts, fits on all others. */
const NARROWEST = 320
const LARGE_TEXTS = '--blink-settings=defaultFontSize=20'

const origin = inject('origin')
let browser: Browser

beforeAll(async () => {
  browser = await chromium.launch({ executablePath: requireChromium(), args: [LARGE_TEXTS] })
})
afterAll(() => browser.close())

const PHONES = availableParallelism()
const share = Math.ceil(addresses.length / PHONES)

/**
 * Each phone visits one part of the list. The list is sorted by account, so the app rarely has to restart for another
 * one. The cases alternate between the phones, to keep all of them busy.
 */
const cases = Array.from({ length: share }, (_, turn) => turn)
  .flatMap((turn) =>
    Array.from({ length: PHONES }, (_, index) => ({ index, address: addresses[index * share + turn] })),
  )
  .flatMap(({ index, address }) => {
    if (!address) return []
    const { url, as = 'guest', open } = address
    return [[[url, open, `as ${as}`].filter(Boolean).join(' '), address, index] as const]
  })

const phones: Promise<Phone>[] = []
const visits: Promise<string[]>[] = []

it.concurrent.for(cases)('opens %s without errors', { timeout: 120_000 }, async ([, address, index]) => {
  const phone = await (phones[index] ??= openPhone(browser, origin))
  const before = Promise.resolve(visits[index]).catch(() => {}) // a failure only counts for its own test
  visits[index] = before.then(() => phone.visit(address, NARROWEST))
  expect(await visits[index]).toEqual([])
})

it('enlarges texts with the text size of the phone, up to a limit', async () => {
  const tab = await browser.newPage({ viewport: { width: 375, height: 812 } })
  await tab.goto(origin)
  await tab.locator('.frame.shown').waitFor()
  expect(await tab.evaluate(() => parseFloat(getComputedStyle(document.body).fontSize))).toBeCloseTo(14 * 1.15)
  await tab.close()
})

it('shows the new user after a sign-in in another browser tab', async () => {
  const context = await browser.newContext()
  const [tab, other] = [await context.newPage(), await context.newPage()]
  await tab.goto(`${origin}/?as=01#/pages/mine/index`)
  await tab.getByText('秦家旺').waitFor()
  await other.goto(`${origin}/?as=02`)
  await tab.getByText('林晓禾').waitFor()
  await context.close()
})

it('removes all data of a user from the phone when they sign out', async () => {
  const context = await browser.newContext()
  const page = await context.newPage()
  const open = (url: string) => page.evaluate((hash) => void (location.hash = hash), url)
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  const contact = page.getByRole('group', { name: '联系人', exact: true }).getByRole('textbox')
  const stored = () => page.evaluate(() => JSON.stringify(localStorage))

  await page.goto(`${origin}/?as=06#/pages-logistics/merchant/order/index`)
  await page.waitForFunction(() => localStorage.getItem('logistics_identity'))
  await open('/pages-user/address/edit?usage=2')
  await contact.fill('只有她知道')
  await open('/pages/mine/index')
  await button('退出登录').click()
  expect(await stored()).toMatch(/只有她知道.*苏明珂|苏明珂.*只有她知道/)
  await button('退出').click()
  await page.waitForURL('**#/pages/index/index')
  expect(await stored()).not.toMatch(/只有她知道|苏明珂|明珂鲜果|13800000006|token|logistics/)

  await open('/pages/login/index')
  await page.getByPlaceholder('请输入手机号').fill('13800000012')
  await page.getByPlaceholder('短信验证码').fill('123456')
  await page.getByRole('checkbox').click()
  await button('登 录').click()
  await button('稍后设置').click()
  await page.waitForURL('**#/pages/index/index')
  await open('/pages-user/address/edit?usage=2')
  expect(await contact.inputValue()).toBe('')
  await open('/pages/mine/index')
  await page.getByText('周小棠').waitFor()
  await context.close()
})
