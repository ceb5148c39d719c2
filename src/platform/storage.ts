import type { StoredKey, StoredValues } from '@/stored-keys'
import { copyLasting } from './storage-backup'

// Values are kept as JSON, so that they come back with their type. Storage may be full, or forbidden altogether: that
// fails nobody, and what it does not take lasts as long as the page.

const unkept = new Map<string, string>()

/** What lies under the key, or '' when nothing does. */
export function getStored<K extends StoredKey>(key: K): StoredValues[K] | '' {
  const value = parsed(unkept.get(key) ?? tried(() => localStorage.getItem(key)) ?? '')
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

/** False when the value will be gone after the next start. */
export function setStored<K extends StoredKey>(key: K, value: StoredValues[K]): boolean {
  const text = JSON.stringify(value)
  unkept.delete(key)
  try {
    localStorage.setItem(key, text)
    return true
  } catch {
    removeStored(key) // the next start must not take the former value for the present one
    unkept.set(key, text)
    return false
  } finally {
    copyLasting(key, text).catch(() => {}) // the phone has no database, or no room there either
  }
}

export function removeStored(key: StoredKey): void {
  unkept.delete(key)
  tried(() => localStorage.removeItem(key))
  copyLasting(key, null).catch(() => {})
}

export function storedKeys(): string[] {
  return [...unkept.keys(), ...(tried(() => Object.keys(localStorage)) ?? [])]
}

function tried<T>(use: () => T): T | undefined {
  try {
    return use()
  } catch {
    return undefined
  }
}
