import { type Browser, chromium } from 'playwright-core'
import { afterAll, beforeAll, expect, inject, it } from 'vitest'
import { addresses } from '../scripts/addresses'
import { requireChromium } from '../scripts/chromium'
import { openPhone, type Phone } from '../scripts/phone'

const origin = inject('origin')
const phones: Phone[] = []
let browser: Browser

beforeAll(async () => {
  browser = await chromium.launch({ executablePath: requireChromium() })
})
afterAll(() => browser.close())

const cases = addresses.map((address) => [`${address.url} as ${address.as ?? 'guest'}`, address] as const)

it.concurrent.for(cases)('%s', async ([, address]) => {
  const phone = phones.pop() ?? (await openPhone(browser, origin))
  const faults = await phone.visit(address)
  phones.push(phone)
  expect(faults).toEqual([])
})

it('a tab follows when another user signs in beside it', async () => {
  const context = await browser.newContext()
  const [tab, other] = [await context.newPage(), await context.newPage()]
  await tab.goto(`${origin}/?as=01#/pages/mine/index`)
  await tab.getByText('秦家旺').waitFor()
  await other.goto(`${origin}/?as=02`)
  await tab.getByText('林晓禾').waitFor()
  await context.close()
})
