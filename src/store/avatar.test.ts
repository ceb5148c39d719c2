/*
 * Checks which address is shown for a user: a given web address comes first, then the one stored
 * under the user's id, then ''. The fetch tests use the ids 7, 8 and 9, because the cached fetch
 * belongs to the module and clearing the storage does not empty it.
 */
import { beforeEach, expect, it } from 'vitest'
import { emit } from '@/platform/events'
import { answering, connectDemo, serverError } from '../../tests/demo'
import { cacheAvatarUrl, fetchAvatarUrl, resolveAvatarUrl } from './avatar'

const URL_5 = 'https://oss.example.com/5.png'

beforeEach(() => {
  localStorage.clear()
  cacheAvatarUrl(5, ` ${URL_5} `)
  // This has no http or https prefix, so nothing is stored and user 6 ends up with ''.
  cacheAvatarUrl(6, 'javascript:alert(1)')
})

it.each([
  { address: 'http://oss.example.com/new.png', userId: 5, url: 'http://oss.example.com/new.png' },
  { address: '/profile/avatar.png', userId: 5, url: URL_5 },
  { address: undefined, userId: '5', url: URL_5 },
  { address: '', userId: 6, url: '' },
  { address: '', userId: undefined, url: '' },
])('shows "$url" for user $userId with "$address"', ({ address, userId, url }) => {
  expect(resolveAvatarUrl(address, userId)).toBe(url)
})

it('caches the avatar from the back end, and shows none after a failure', async () => {
  const { once } = connectDemo()
  once('app/auth/avatar', answering('https://oss.example.com/7.png'))
  expect(await fetchAvatarUrl(7)).toBe('https://oss.example.com/7.png')
  expect(resolveAvatarUrl('', 7)).toBe('https://oss.example.com/7.png')

  once('app/auth/avatar', serverError)
  expect(await fetchAvatarUrl(8)).toBe('')
})

it('fetches the avatar again after a new sign-in, as the cache was cleared', async () => {
  const { once } = connectDemo()
  once('app/auth/avatar', answering(URL_5))
  await fetchAvatarUrl(9)
  localStorage.clear()
  // The event makes the cached fetch forget user 9. Without it, the second call would return the
  // remembered address and leave the cleared storage empty.
  emit('fyw:auth:change', { isLogin: true })
  once('app/auth/avatar', answering(URL_5))
  await fetchAvatarUrl(9)
  expect(resolveAvatarUrl('', 9)).toBe(URL_5)
})
