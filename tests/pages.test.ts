import { rm } from 'node:fs/promises'
import { type Browser, chromium } from 'playwright-core'
import { build, preview, type PreviewServer } from 'vite'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { addresses } from '../scripts/addresses'
import { requireChromium } from '../scripts/chromium'
import { openPhone, type Phone } from '../scripts/phone'

/** Of this run only: another may be under way. */
const outDir = `node_modules/.vite/pages-${process.pid}`

const phones: Phone[] = []
let browser: Browser
let server: PreviewServer

// A build answers the many visits faster than the development server, which sends each file by itself.
beforeAll(async () => {
  const options = { mode: 'test', logLevel: 'warn', build: { outDir } } as const
  await build(options)
  server = await preview({ ...options, preview: { port: 5300 } })
  browser = await chromium.launch({ executablePath: requireChromium() })
}, 120_000)

afterAll(async () => {
  await browser.close()
  await server.close()
  await rm(outDir, { recursive: true })
})

const origin = () => new URL(server.resolvedUrls!.local[0]!).origin

const cases = addresses.map((address) => [`${address.url} as ${address.as ?? 'guest'}`, address] as const)

it.concurrent.for(cases)('%s', async ([, address]) => {
  const phone = phones.pop() ?? (await openPhone(browser, origin()))
  const faults = await phone.visit(address)
  phones.push(phone)
  expect(faults).toEqual([])
})

it('a tab follows when another user signs in beside it', async () => {
  const context = await browser.newContext()
  const [tab, other] = [await context.newPage(), await context.newPage()]
  await tab.goto(`${origin()}/?as=01#/pages/mine/index`)
  await tab.getByText('秦家旺').waitFor()
  await other.goto(`${origin()}/?as=02`)
  await tab.getByText('林晓禾').waitFor()
  await context.close()
})
