import type { StoredKey } from '@/stored-keys'

// Browsers write `localStorage` to the disk up to a minute late. Values that must not be lost when the phone dies are
// copied to a database, which writes at once. After a restart the newer of the two counts, since either may have missed
// a change.

const BACKED_UP_KEYS: readonly StoredKey[] = [
  'formDrafts',
  'publishedDrafts',
  'publishedKeys',
  'unsavedDrafts',
  'draftAttempts', // no longer written, but its copy has to go, too
  'warehouse_scan_pending',
  'appPendingPayCharge',
]
/** How long to wait for the database. On some phones it never answers. */
const LONGEST_MS = 500

interface Copy {
  key: StoredKey
  /** null if the value was removed. */
  text: string | null
  changedAt: number
}

/**
 * The key in `localStorage` for the time of the last change to any of the `BACKED_UP_KEYS`, in ms. A copy with a later
 * `changedAt` is newer than the value in `localStorage`.
 */
const LAST_CHANGE: StoredKey = 'lastingChange'
const lastChange = () => Number(localStorage.getItem(LAST_CHANGE))

/** Opens the database for each request, because phones may close the connection while the app is in the background. */
function query<T>(send: (copies: IDBObjectStore) => IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    const opening = indexedDB.open('lasting', 1)
    opening.onupgradeneeded = () => opening.result.createObjectStore('copies', { keyPath: 'key' })
    opening.onerror = reject
    opening.onsuccess = () => {
      const change = opening.result.transaction('copies', 'readwrite', { durability: 'strict' })
      const request = send(change.objectStore('copies'))
      request.onsuccess = () => resolve(request.result)
      request.onerror = reject
      opening.result.close() // takes effect after the request
    }
  })
}

/** Copies a changed value if its key is in `BACKED_UP_KEYS`. `text` is null if the value was removed. */
export async function backUp(key: StoredKey, text: string | null): Promise<void> {
  if (!BACKED_UP_KEYS.includes(key)) return
  const changedAt = Math.max(Date.now(), lastChange() + 1) // later than the last change, even if the clock was set back
  try {
    localStorage.setItem(LAST_CHANGE, String(changedAt))
  } catch {
    // Storage is full. `LAST_CHANGE` keeps its old time, so the next start takes the copy in the database.
  }
  await query((copies) => copies.put({ key, text, changedAt } satisfies Copy))
}

async function restore(): Promise<void> {
  const copies: Copy[] = await query((copies) => copies.getAll())
  const localChange = lastChange()
  const newer = copies.filter(({ changedAt }) => changedAt > localChange)
  for (const { key, text, changedAt } of newer) {
    if (text === null) localStorage.removeItem(key)
    else localStorage.setItem(key, text)
    localStorage.setItem(LAST_CHANGE, String(Math.max(changedAt, lastChange())))
  }
}

/** Restores the changes that `localStorage` has lost. Call this when the app starts. Takes half a second at most. */
export async function restoreBackup(): Promise<void> {
  const limit = new Promise((resolve) => setTimeout(resolve, LONGEST_MS))
  await Promise.race([restore().catch(() => {}), limit])
}
