import type { StoredKey } from '@/stored-keys'

// Browsers write `localStorage` to the disk up to a minute late. What has to outlive a phone that dies has a copy in a
// database, which takes it at once. The one that was changed last counts: either may have missed something.

const LASTING: readonly StoredKey[] = [
  'formDrafts',
  'publishedDrafts',
  'draftAttempts',
  'warehouse_scan_pending',
  'appPendingPayCharge',
]
/** Some phones never answer. */
const LONGEST_MS = 500

interface Copy {
  key: StoredKey
  /** null: removed. */
  text: string | null
  changedAt: number
}

/** When any of them was last changed, as `localStorage` knows it. */
const LAST_CHANGE: StoredKey = 'lastingChange'
const lastChange = () => Number(localStorage.getItem(LAST_CHANGE))

/** Opened anew each time: a phone may cut the connection while the app is not on screen. */
function ask<T>(use: (copies: IDBObjectStore) => IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    const opening = indexedDB.open('lasting', 1)
    opening.onupgradeneeded = () => opening.result.createObjectStore('copies', { keyPath: 'key' })
    opening.onerror = reject
    opening.onsuccess = () => {
      const change = opening.result.transaction('copies', 'readwrite', { durability: 'strict' })
      const request = use(change.objectStore('copies'))
      request.onsuccess = () => resolve(request.result)
      request.onerror = reject
      opening.result.close() // once that is done
    }
  })
}

/** For `storage.ts`, with each change. */
export async function copyLasting(key: StoredKey, text: string | null): Promise<void> {
  if (!LASTING.includes(key)) return
  const changedAt = Math.max(Date.now(), lastChange() + 1) // a clock may be set back
  try {
    localStorage.setItem(LAST_CHANGE, String(changedAt))
  } catch {
    // full: then the copy is the newer one
  }
  await ask((copies) => copies.put({ key, text, changedAt } satisfies Copy))
}

async function bringBack(): Promise<void> {
  const copies: Copy[] = await ask((copies) => copies.getAll())
  const known = lastChange()
  const newer = copies.filter(({ changedAt }) => changedAt > known)
  for (const { key, text, changedAt } of newer) {
    if (text === null) localStorage.removeItem(key)
    else localStorage.setItem(key, text)
    localStorage.setItem(LAST_CHANGE, String(Math.max(changedAt, lastChange())))
  }
}

/** For the start of the app: settles when what the last one has missed is back. */
export async function bringBackLasting(): Promise<void> {
  const limit = new Promise((resolve) => setTimeout(resolve, LONGEST_MS))
  await Promise.race([bringBack().catch(() => {}), limit])
}
