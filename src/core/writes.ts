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
