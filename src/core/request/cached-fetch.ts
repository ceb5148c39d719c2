export interface CachedFetch<K, T> {
  load(key: K): Promise<T>
  forget(): void
}

/**
 * Fetches once for each key, and gives all callers the same answer until `forget` is called. After a failure, the next
 * call fetches again.
 */
export function createCachedFetch<T, K = void>(fetch: (key: K) => Promise<T>): CachedFetch<K, T> {
  const loads = new Map<K, Promise<T>>()

  function load(key: K) {
    const shared = loads.get(key)
    if (shared) return shared
    const started = fetch(key)
    loads.set(key, started)
    started.catch(() => {
      if (loads.get(key) === started) loads.delete(key)
    })
    return started
  }

  return { load, forget: () => loads.clear() }
}
