import { type Browser, chromium } from 'playwright-core'
import { build, preview, type PreviewServer } from 'vite'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { addresses } from '../scripts/addresses'
import { requireChromium } from '../scripts/chromium'
import { openPhone, type Phone } from '../scripts/phone'

const phones: Phone[] = []
let browser: Browser
let server: PreviewServer

// A build answers the many visits faster than the development server, which sends each file by itself.
beforeAll(async () => {
  const options = { mode: 'test', logLevel: 'warn', build: { outDir: 'node_modules/.vite/pages' } } as const
  await build(options)
  server = await preview({ ...options, preview: { port: 5300 } })
  browser = await chromium.launch({ executablePath: requireChromium() })
}, 60_000)

afterAll(async () => {
  await browser.close()
  await server.close()
})

it.concurrent.for(addresses)('$url opens as $as', async (address) => {
  const phone = phones.pop() ?? (await openPhone(browser, new URL(server.resolvedUrls!.local[0]!).origin))
  expect(await phone.visit(address)).toEqual([])
  phones.push(phone)
})
