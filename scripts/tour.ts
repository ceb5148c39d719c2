import { mkdir, rm } from 'node:fs/promises'
import { parseArgs } from 'node:util'
import { chromium } from 'playwright-core'
import { createServer } from 'vite'
import type { PageUrl } from '@/routes'
import type { Tour } from '../demo-backend/app'
import { addresses, missingPages } from './addresses'
import { serveBuild } from './built-app'
import { requireChineseFont, requireChromium } from './chromium'
import { openIPhone } from './iphone'
import { openPhone } from './phone'

const USAGE = `npm run tour -- [options] [addresses]

Opens pages on the sample market, reports what goes wrong there, and writes screenshots to tour/.
"pages-trade/order" opens all addresses that begin with this; without one, all pages are opened.

  --as 01           as this sample account; --as guest: signed out
  --width 320,430   in these widths instead of 375
  --fail app/trade  requests to paths that begin with this fail
  --webkit          in the engine of iPhones; needs Linux with webkit2gtk-driver and xvfb
  --missing         lists the pages that are not built yet`

const PHONES = 4

const { values: options, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    as: { type: 'string' },
    width: { type: 'string', default: '375' },
    fail: { type: 'string' },
    webkit: { type: 'boolean' },
    missing: { type: 'boolean' },
    help: { type: 'boolean' },
  },
})

if (options.help) console.log(USAGE)
else if (options.missing) console.log([...missingPages, `${missingPages.length} pages are missing.`].join('\n'))
else await tour()

async function tour() {
  requireChineseFont()
  const [app, browser] = await Promise.all([
    serveBuild().catch(serveSources),
    options.webkit ? undefined : chromium.launch({ executablePath: requireChromium() }),
  ])
  const chosen = positionals.length ? positionals.flatMap(addressesFrom) : asAccount(addresses)
  const visits = chosen.flatMap((address) => options.width.split(',').map((width) => ({ address, width })))

  async function walk() {
    const phone = browser
      ? await openPhone(browser, app.origin, options.fail)
      : await openIPhone(app.origin, options.fail)
    for (let next = visits.shift(); next; next = visits.shift()) {
      const picture = `tour/${pictureName(next.address, next.width)}.png`
      const errors = await phone.visit(next.address, Number(next.width))
      await phone.takePicture(picture)
      console.log([picture, ...errors].join('\n  ✗ '))
      if (errors.length) process.exitCode = 1
    }
    await phone.close()
  }

  await mkdir('tour', { recursive: true })
  await Promise.all(Array.from({ length: Math.min(PHONES, visits.length) }, walk))
  await browser?.close()
  await app.close()
}

function addressesFrom(text: string): readonly Tour[] {
  const url = `/${text.replace(/^\//, '')}` as PageUrl
  const listed = addresses.filter((address) => address.url.startsWith(url))
  return asAccount(listed.length ? listed : [{ url, as: '01' }])
}

/**
 * With `--as`, returns the addresses that are listed for this account. If there are none, returns all of them, to be
 * opened as this account.
 */
function asAccount(list: readonly Tour[]): readonly Tour[] {
  if (!options.as) return list
  const as = options.as === 'guest' ? undefined : options.as
  const own = list.filter((address) => address.as === as)
  return own.length ? own : list.map((address) => ({ ...address, as }))
}

function pictureName({ url, as = 'guest', open }: Tour, width: string): string {
  const sheet = open ? [open.replaceAll('/', '-')] : []
  const engine = options.webkit ? ['webkit'] : []
  return [url.slice(1).replace(/[^\w-]+/g, '-'), ...sheet, as, width, ...engine].join('.')
}

/** Serves the source files instead of a build, for when the build fails. */
async function serveSources(): ReturnType<typeof serveBuild> {
  const cacheDir = `node_modules/.vite/tour-${process.pid}` // one for each run: several may run at once
  const server = await createServer({
    cacheDir,
    logLevel: 'warn',
    server: { port: 5200, hmr: false, watch: null },
  })
  await server.listen()
  return {
    origin: new URL(server.resolvedUrls!.local[0]!).origin,
    async close() {
      await server.close()
      await rm(cacheDir, { recursive: true, force: true })
    },
  }
}
