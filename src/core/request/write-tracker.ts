const underWay = new Set<Promise<unknown>>()
let count = 0

/** Told by the request client: what has been loaded before a write may be out of date. */
export function noteWrite(answer: Promise<unknown>): void {
  count++
  underWay.add(answer)
  const end = () => underWay.delete(answer)
  answer.then(end, end)
}

/** Grows with every write that sets out. */
export function writeCount(): number {
  return count
}

/** Settles when the writes that are under way have been answered or lost. */
export async function writesAnswered(): Promise<void> {
  await Promise.allSettled(underWay)
}

/** Some writes are never answered. */
const LONGEST_MS = 2000

/**
 * For what is shown already: an answer that was under way when a write set out may tell of the time before it, and is
 * asked for again, unless it is no longer wanted. Only once, since a page may go on writing by itself.
 */
export async function askAcrossWrites<T>(ask: () => Promise<T>, isWanted = () => true): Promise<T> {
  const before = count
  const answer = await ask()
  if (count === before || !isWanted()) return answer
  await Promise.race([writesAnswered(), new Promise((resolve) => setTimeout(resolve, LONGEST_MS))])
  return isWanted() ? ask() : answer
}
