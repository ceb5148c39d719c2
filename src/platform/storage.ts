import type { StoredKey, StoredValues } from '@/stored-keys'

// Values are kept as JSON, so that they come back with their type.

/** What lies under the key, or '' when nothing does. */
export function getStored<K extends StoredKey>(key: K): StoredValues[K] | '' {
  const value = parsed(localStorage.getItem(key) ?? '')
  // Other versions of the app keep records as JSON text.
  const isJson = typeof value === 'string' && /^[{["]/.test(value)
  return (isJson ? parsed(value) : value) as StoredValues[K] | ''
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text // written by something else than this app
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
