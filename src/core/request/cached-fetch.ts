export interface SharedLoad<K, T> {
  load(key: K): Promise<T>
  forget(): void
}

/** One request for all who ask for the same thing. A failed one is forgotten, so that the next call asks again. */
export function createSharedLoad<T, K = void>(fetch: (key: K) => Promise<T>): SharedLoad<K, T> {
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
