/*
 * Checks that the theme index from the back end reaches storage, `themeColor` and the CSS
 * variables on `html`. The store reads the stored index while it is being created, so each test
 * starts with a new Pinia and fills the storage before its first `useAppStore()`.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { getStored, setStored } from '@/platform/storage'
import { answering, connectDemo, offline } from '../../tests/demo'
import { themeColor, useAppStore } from './app'
import { resetBootstrapCache } from './visible-routes'

const html = document.documentElement
const variable = (name: string) => html.style.getPropertyValue(name)

beforeEach(() => {
  localStorage.clear()
  // The variables are painted on `html`, which outlives a test. A leftover colour would break the
  // cases that expect ''.
  html.removeAttribute('style')
  resetBootstrapCache()
  setActivePinia(createPinia())
})

it('applies the theme of the last start at once', () => {
  // 0 is a valid index. Only '' means that none is stored, so `applyCached` paints here.
  setStored('appThemeIndex', 0)
  useAppStore().applyCached()
  expect([variable('--fyw-primary'), variable('--fyw-primary-bg')]).toEqual(['#FE5C2D', 'rgba(254,92,45,0.08)'])
})

it.each([
  { bootstrap: { theme: { theme: '3' } }, stored: 3, primary: '#2F6BFF' },
  { bootstrap: { theme: { theme: 9 } }, stored: 9, primary: '#1B7548' },
  { bootstrap: { theme: { theme: '' } }, stored: '', primary: '#1B7548' },
  { bootstrap: {}, stored: '', primary: '#1B7548' },
])('reads the theme from $bootstrap', async ({ bootstrap, stored, primary }) => {
  const { once } = connectDemo()
  once('app/home/bootstrap', answering(bootstrap))
  await useAppStore().loadTheme()
  expect(getStored('appThemeIndex')).toBe(stored)
  expect(themeColor()).toBe(primary)
  // Without an index nothing is painted, while `themeColor` still answers from the palette for ''.
  // Index 9 gives the same green, but paints it.
  expect(variable('--fyw-primary')).toBe(stored === '' ? '' : primary)
})

it('fetches the theme separately if the bootstrap request fails', async () => {
  const { once } = connectDemo()
  once('app/home/bootstrap', offline)
  once('app/home/theme', answering({ theme: 7 }))
  await useAppStore().loadTheme()
  expect(themeColor()).toBe('#E2231A')
})
