const STILL_MS = 300
const LOOK_MS = 50
const LONGEST_MS = 10_000

let running = 0
let lastEnd = -Infinity

/** Marks work that the user waits for: pages that open, and what they ask for. */
export async function awaited<T>(work: Promise<T>): Promise<T> {
  running++
  try {
    return await work
  } finally {
    running--
    lastEnd = performance.now()
  }
}

/**
 * Settles when nobody has waited for anything for a moment: the network is free for what may be wanted next. A long
 * upload, or a file that never comes, holds it up for ten seconds only.
 */
export async function untilQuiet(): Promise<void> {
  const end = performance.now() + LONGEST_MS
  const isBusy = () => running || performance.now() - lastEnd < STILL_MS
  while (isBusy() && performance.now() < end) await new Promise((resolve) => setTimeout(resolve, LOOK_MS))
}
