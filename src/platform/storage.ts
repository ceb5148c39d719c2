import type { StoredKey, StoredValues } from '@/stored-keys'
import { backUp } from './storage-backup'

// Values are stored as JSON, so that they keep their type. If storage is full or forbidden, nothing fails: the values
// stay in memory until the app is closed.

/** Values that could not be stored. */
const memory = new Map<string, string>()

/** The stored value, or '' if there is none. */
export function getStored<K extends StoredKey>(key: K): StoredValues[K] | '' {
  const value = parsed(memory.get(key) ?? tried(() => localStorage.getItem(key)) ?? '')
  // Other versions of the app store objects as a JSON text inside the JSON.
  const isJson = typeof value === 'string' && /^[{["]/.test(value)
  return (isJson ? parsed(value) : value) as StoredValues[K] | ''
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text // '' if nothing is stored, or a text that this app has not written
  }
}

/** Returns false if `localStorage` does not take the value: it may then be lost when the app is closed. */
export function setStored<K extends StoredKey>(key: K, value: StoredValues[K]): boolean {
  const text = JSON.stringify(value)
  memory.delete(key)
  try {
    localStorage.setItem(key, text)
    return true
  } catch {
    removeStored(key) // else the next start would read the previous value
    memory.set(key, text)
    return false
  } finally {
    backUp(key, text).catch(() => {}) // without a database, or without room in it, there is no backup
  }
}

export function removeStored(key: StoredKey): void {
  memory.delete(key)
  tried(() => localStorage.removeItem(key))
  backUp(key, null).catch(() => {})
}

export function storedKeys(): string[] {
  return [...memory.keys(), ...(tried(() => Object.keys(localStorage)) ?? [])]
}

function tried<T>(use: () => T): T | undefined {
  try {
    return use()
  } catch {
    return undefined
  }
}
