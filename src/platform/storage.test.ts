import { beforeEach, expect, it } from 'vitest'
import { getStored, removeStored, setStored, storedKeys } from './storage'

beforeEach(() => localStorage.clear())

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
  localStorage.setItem('loginNav', JSON.stringify(JSON.stringify(value)))
  expect(getStored('loginNav')).toEqual(value)
})

it('reads "" where nothing lies, and a foreign text as it is', () => {
  expect(getStored('token')).toBe('')
  localStorage.setItem('token', 'a.b.c')
  expect(getStored('token')).toBe('a.b.c')
  expect(storedKeys()).toEqual(['token'])
  removeStored('token')
  expect(getStored('token')).toBe('')
})
