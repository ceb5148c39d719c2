import type { StoredKey, StoredValues } from '@/stored-keys'

// Values are kept as JSON, so that they come back with their type.

/** What lies under the key, or '' when nothing does. */
export function getStored<K extends StoredKey>(key: K): StoredValues[K] | '' {
  const text = localStorage.getItem(key)
  if (text === null) return ''
  try {
    return JSON.parse(text) as StoredValues[K]
  } catch {
    return text as StoredValues[K] // written by something else than this app
  }
}

export function setStored<K extends StoredKey>(key: K, value: StoredValues[K]): void {
  localStorage.setItem(key, JSON.stringify(value))
}

export function removeStored(key: StoredKey): void {
  localStorage.removeItem(key)
}

export function storedKeys(): string[] {
  return Object.keys(localStorage)
}
