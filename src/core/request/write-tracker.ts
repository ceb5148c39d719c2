const pendingWrites = new Set<Promise<unknown>>()
let count = 0

/** Called by the request client with each write. Whatever was loaded before may now be outdated. */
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

/** Some writes are never answered: stop waiting after this. */
const LONGEST_MS = 2000

/**
 * Refreshes data that is already on screen. If something is written while the request is running, the answer may be
 * from before that write. So the data is fetched once more, unless `isWanted` returns false. Not more than once, since
 * a page may keep writing by itself.
 */
export async function fetchFresh<T>(fetchData: () => Promise<T>, isWanted = () => true): Promise<T> {
  const before = count
  const answer = await fetchData()
  if (count === before || !isWanted()) return answer
  await Promise.race([untilWritesSettled(), new Promise((resolve) => setTimeout(resolve, LONGEST_MS))])
  return isWanted() ? fetchData() : answer
}
