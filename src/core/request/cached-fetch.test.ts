/*
 * Checks that callers share one promise per key, and that a failure or `forget` makes room for a
 * new fetch.
 */
import { expect, it, vi } from 'vitest'
import { createCachedFetch } from './cached-fetch'

it('sends one request for each key, and another one after a failure', async () => {
  const fetch = vi.fn(async (key: string) => `${key} ${fetch.mock.calls.length}`)
  const { load } = createCachedFetch(fetch)
  expect(await Promise.all([load('a'), load('a'), load('b')])).toEqual(['a 1', 'a 1', 'b 2'])

  fetch.mockRejectedValueOnce('offline')
  await expect(load('c')).rejects.toBe('offline')
  // The fourth call: one for a, one for b, the failed c and this one.
  expect(await load('c')).toBe('c 4')
})

it('keeps the next load when a discarded one fails late', async () => {
  const failures: ((reason: string) => void)[] = []
  const fetch = vi.fn(() => new Promise((_, reject) => failures.push(reject)))
  const { load, forget } = createCachedFetch(fetch)
  const forgotten = load()
  forget()
  const next = load()
  failures[0]?.('late')
  await expect(forgotten).rejects.toBe('late')
  // The late failure deletes only its own entry, and the map already holds `next`.
  expect(load()).toBe(next)
})
