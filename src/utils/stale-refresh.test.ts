/*
 * Checks that each of three triggers makes a tab page reload once, and that a failed reload isn't
 * repeated.
 */
import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { bumpDataEpoch } from '@/core/session'
import { emit } from '@/platform/events'
import { setStored } from '@/platform/storage'
import { useStaleRefresh } from './stale-refresh'

vi.mock('@/platform/pages', () => ({}))
vi.mock('@/core/ui', () => ({}))

it.each([
  ['a change of the session', () => emit('fyw:auth:change', { isLogin: false })],
  ['a token that another page wrote', () => setStored('token', 'other')],
  ['a new data epoch', () => bumpDataEpoch()],
])('after %s everything is loaded anew, once', async (_, change) => {
  const refresh = vi.fn().mockRejectedValueOnce(new Error('offline'))
  // The composable registers a cleanup with `onScopeDispose`, so it runs inside a scope, as it
  // would in a component.
  const { refreshIfStale } = effectScope().run(() => useStaleRefresh(refresh))!
  expect(await refreshIfStale()).toBe(false)
  change()
  await expect(refreshIfStale()).rejects.toThrow('offline')
  // False although the reload failed: the state was marked as fresh before `refresh` ran.
  expect(await refreshIfStale()).toBe(false)
  expect(refresh).toHaveBeenCalledOnce()
})
