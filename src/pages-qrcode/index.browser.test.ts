/*
 * Opens the landing page for scanned codes with various queries and checks where the user ends up:
 * on the page that belongs to the code, on the start page, or still on the landing page with a
 * status message. The code reaches the page through its own query or through the mocked
 * `launchQuery`, which is empty unless a test sets it.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { currentPagePath } from '@/core/page/top-page'
import { relaunch } from '@/platform/pages'
import type { PageUrl } from '@/routes'
import { startApp } from '../../tests/app'
import { connectDemo, offline } from '../../tests/demo'
import { tap } from '../../tests/screen'
import QrLanding from './index.page.vue'

/**
 * `vi.mock` is moved above the imports, so the mock that its factory uses has to be created there
 * too.
 */
const launchQuery = vi.hoisted(() => vi.fn())
// Replaces `launchQuery` alone. The rest of the module stays real, since the app that is started
// here may need it.
vi.mock('@/platform/app-lifecycle', async (original) => ({ ...(await original<object>()), launchQuery }))
startApp({ 'pages-qrcode/index': QrLanding })

beforeEach(() => launchQuery.mockReturnValue({}))

/**
 * `URLSearchParams` writes a space as +, which `decodeURIComponent` would leave as a plus. A real
 * plus in a value is already %2B by then, so the replacement doesn't touch it.
 */
const land = (query: Record<string, string>) =>
  relaunch(`/pages-qrcode/index?${new URLSearchParams(query)}`.replaceAll('+', '%20') as PageUrl)
const opened = () => expect.poll(currentPagePath)

it("opens the page of a scanned link, from the query of the page or of the app's launch", async () => {
  const { market } = connectDemo('01')
  const { id, bizNo } = market.orders[0]!
  const parts = { type: 'trade.order', token: `no-${bizNo}` }
  const q = `https://m.example.com/q/${parts.type}/${parts.token}`

  // The same code in two forms: as a full link in `q`, and as separate `type` and `token`.
  for (const query of [{ q }, parts]) {
    await land(query)
    await opened().toBe(`/pages-trade/order/detail?id=${id}`)
    // Holds for one call. After that, `launchQuery` returns the empty query from `beforeEach`
    // again.
    launchQuery.mockReturnValueOnce(query)
    await land({})
    await opened().toBe(`/pages-trade/order/detail?id=${id}`)
  }
})

// The colon in the code has to arrive encoded, as %3A. An empty `q` counts as no code and leads to
// the start page.
it.each([
  { q: 'FYWQC:12', page: '/pages-quality/trace?code=FYWQC%3A12' },
  { q: '', page: '/pages/index/index' },
])('opens $page for "$q"', async ({ q, page }) => {
  connectDemo('01')
  await land({ q })
  await opened().toBe(page)
})

it.each([
  { q: 'hello', status: '未识别该码' },
  { q: 'https://m.example.com/q/trade.order/no-such-order', status: '未找到该码对应的记录' },
])('says "$status" for "$q"', async ({ q, status }) => {
  connectDemo('01')
  await land({ q })
  await expect.element(page.getByRole('status')).toHaveTextContent(status)
})

it('lets a guest decline to sign in', async () => {
  connectDemo()
  await land({ q: 'SY250618001' })
  await tap('再看看')
  await expect.element(page.getByRole('status')).toHaveTextContent('登录后即可扫码溯源')
})

it('shows a message without a network', async () => {
  const { once } = connectDemo('01')
  once('app/scan/decrypt', offline)
  await land({ type: 'trade.order', token: 'no-123456' })
  await expect.element(page.getByRole('status')).toHaveTextContent('该码已失效，请重新获取')
})
