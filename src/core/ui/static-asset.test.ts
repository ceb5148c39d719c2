/*
 * Checks how a picture's path is joined to the base.
 */
import { beforeEach, expect, it, vi } from 'vitest'

// The base is read once, when the module loads, so each case needs a fresh module, imported after
// its variable is stubbed.
beforeEach(() => {
  vi.resetModules()
  vi.unstubAllEnvs()
})

it.each([
  { base: '', path: 'home/nav/veg.png', address: '/static/home/nav/veg.png' },
  {
    base: 'https://cdn.example.com/app/',
    path: '/home/nav/veg.png',
    address: 'https://cdn.example.com/app/home/nav/veg.png',
  },
  { base: 'https://cdn.example.com', path: '', address: '' },
])('finds "$path" at "$address"', async ({ base, path, address }) => {
  vi.stubEnv('VITE_STATIC_BASE', base)
  const { staticAssetUrl } = await import('./static-asset')
  expect(staticAssetUrl(path)).toBe(address)
})
