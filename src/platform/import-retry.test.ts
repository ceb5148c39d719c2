/*
 * Drives one wrapped import through a series of failures and a final success, while stubs stand in
 * for the page's location, its links and `fetch`. The wrapper remembers whether its last attempt
 * failed, so the steps build on each other and must keep their order.
 */
import { expect, it, vi } from 'vitest'
import { withImportRetry } from './import-retry'

const reload = vi.fn()
vi.stubGlobal('location', { reload })
vi.stubGlobal('document', { querySelectorAll: () => [{ href: '/assets/shared.js' }] })

const PAGE = { headers: { 'Content-Type': 'text/html' } }

it.each([
  ['the old files are missing', new Response('', { status: 404 })],
  ['the server sends its start page instead', new Response('', PAGE)],
])('retries an import after a lost connection, and reloads the app after a release: %s', async (_, answer) => {
  reload.mockClear()
  const fetch = vi.fn().mockRejectedValue(new TypeError())
  vi.stubGlobal('fetch', fetch)
  const load = vi.fn().mockRejectedValue(new TypeError('Failed to fetch'))
  const loadSheet = withImportRetry(load)
  await expect(loadSheet()).rejects.toThrow()
  // A first failure is only remembered. Files are fetched again from the second call on.
  expect(fetch).not.toHaveBeenCalled()
  await expect(loadSheet()).rejects.toThrow()
  expect(fetch).toHaveBeenCalledWith('/assets/shared.js')
  expect(reload).not.toHaveBeenCalled()

  // An HTML page with status 502 must not count as a release: HTML matters only when the answer is
  // ok.
  fetch.mockResolvedValue(new Response('', { ...PAGE, status: 502 }))
  await expect(loadSheet()).rejects.toThrow()
  expect(reload).not.toHaveBeenCalled()

  fetch.mockResolvedValue(answer)
  await expect(loadSheet()).rejects.toThrow()
  expect(reload).toHaveBeenCalledOnce()

  load.mockResolvedValue('the sheet')
  expect(await loadSheet()).toBe('the sheet')
})
