const STILL_MS = 300
const LOOK_MS = 50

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

/** Settles when nobody has waited for anything for a moment: the network is free for what may be wanted next. */
export async function untilQuiet(): Promise<void> {
  while (running || performance.now() - lastEnd < STILL_MS) await new Promise((resolve) => setTimeout(resolve, LOOK_MS))
}
