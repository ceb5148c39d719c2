const pendingWrites = new Set<Promise<unknown>>()
let count = 0

/**
 * Called by `request` for each write, so that lists and pages know when their data may be outdated. `upload` doesn't
 * call it.
 */
export function trackWrite(answer: Promise<unknown>): void {
  count++
  pendingWrites.add(answer)
  const end = () => pendingWrites.delete(answer)
  answer.then(end, end)
}

/** The number of writes sent since the app started. */
export function writeCount(): number {
  return count
}

/** Resolves when all pending writes have been answered or have failed. */
export async function untilWritesSettled(): Promise<void> {
  await Promise.allSettled(pendingWrites)
}

/** The longest time to wait for the answers to writes. Some never come. */
const LONGEST_WAIT_MS = 2000

/**
 * Refreshes data that is already on screen. If something is written while the request is running, the answer may be
 * from before that write. Then the data is fetched once more, unless `isWanted` returns false. It is never fetched a
 * third time, since a page may keep writing by itself.
 */
export async function fetchFresh<T>(fetchData: () => Promise<T>, isWanted = () => true): Promise<T> {
  const before = count
  const answer = await fetchData()
  if (count === before || !isWanted()) return answer
  await Promise.race([untilWritesSettled(), new Promise((resolve) => setTimeout(resolve, LONGEST_WAIT_MS))])
  return isWanted() ? fetchData() : answer
}
