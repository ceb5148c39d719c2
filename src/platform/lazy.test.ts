/*
 * Takes one function made by `lazily` through two lost connections, a missing file and a success,
 * with stubs for the page's location, links and `fetch`. The steps share that function, so their
 * order matters.
 */
import { expect, it, vi } from 'vitest'
import { lazily } from './lazy'

const reload = vi.fn()
vi.stubGlobal('location', { reload })
vi.stubGlobal('document', { querySelectorAll: () => [{ href: '/assets/shared.js' }] })

it('asks again after a lost connection, and reloads when a release has taken the files away', async () => {
  const fetch = vi.fn().mockRejectedValue(new TypeError())
  vi.stubGlobal('fetch', fetch)
  const load = vi.fn().mockRejectedValue(new TypeError('Failed to fetch'))
  const loadSheet = lazily(load)
  await expect(loadSheet()).rejects.toThrow()
  expect(fetch).not.toHaveBeenCalled()
  await expect(loadSheet()).rejects.toThrow()
  expect(fetch).toHaveBeenCalledWith('/assets/shared.js')
  expect(reload).not.toHaveBeenCalled()

  // This answer has a status and no headers, so the reload rests on the 404 alone.
  fetch.mockResolvedValue({ status: 404 })
  await expect(loadSheet()).rejects.toThrow()
  expect(reload).toHaveBeenCalledOnce()

  load.mockResolvedValue('the sheet')
  expect(await loadSheet()).toBe('the sheet')
})
