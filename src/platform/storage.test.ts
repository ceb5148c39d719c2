/*
 * Checks that stored values keep their type and that reading and writing go on in memory when
 * `localStorage` is full or absent.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { getStored, removeStored, setStored, storedKeys } from './storage'

// Empties only `localStorage`. The map in `storage.ts` outlives a test, so a test that fills it
// must also empty it.
beforeEach(() => localStorage.clear())
afterEach(() => vi.unstubAllGlobals())

it.each([
  ['loginRedirect', '/pages/mine/index?id=007'],
  ['orgId', '0012'],
  ['appThemeIndex', 0],
  ['roles', []],
] as const)('gives %s back as it was', (key, value) => {
  setStored(key, value as never)
  expect(getStored(key)).toStrictEqual(value)
})

it.each([{ back: '/pages/mine/index' }, 'https://oss.example.com/5.png'])('reads %o also as JSON text', (value) => {
  // Encoded twice: the first parse gives a text that starts with `{` or a quote, which makes
  // `getStored` parse again.
  localStorage.setItem('loginNav', JSON.stringify(JSON.stringify(value)))
  expect(getStored('loginNav')).toEqual(value)
})

it('returns "" for a missing value, and plain text as it is', () => {
  expect(getStored('token')).toBe('')
  localStorage.setItem('token', 'a.b.c')
  expect(getStored('token')).toBe('a.b.c')
  expect(storedKeys()).toEqual(['token'])
  removeStored('token')
  expect(getStored('token')).toBe('')
})

it('works with a full storage, and leaves no old value for the next start', () => {
  setStored('token', 'former')
  const { getItem, removeItem } = localStorage
  const setItem = () => {
    throw new DOMException('', 'QuotaExceededError')
  }
  // The browser's methods must be called on the real storage, hence `bind`.
  const full = { getItem: getItem.bind(localStorage), removeItem: removeItem.bind(localStorage), setItem }
  vi.stubGlobal('localStorage', full)
  expect(setStored('token', 'new')).toBe(false)
  expect(getStored('token')).toBe('new')

  vi.unstubAllGlobals()
  // The failed write removed `former`; `new` was only in memory.
  expect(localStorage.getItem('token')).toBeNull()
  expect(setStored('token', 'newer')).toBe(true)
  expect(getStored('token')).toBe('newer')
})

it('works even if storage is forbidden', () => {
  vi.stubGlobal('localStorage', undefined)
  expect(getStored('orgId')).toBe('')
  expect(setStored('orgId', '8')).toBe(false)
  expect([getStored('orgId'), storedKeys()]).toEqual(['8', ['orgId']])
  removeStored('orgId')
  expect([getStored('orgId'), storedKeys()]).toEqual(['', []])
})
