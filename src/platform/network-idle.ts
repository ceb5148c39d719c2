const IDLE_MS = 300
const POLL_MS = 50
const LONGEST_MS = 10_000

let running = 0
let lastEnd = -Infinity

/** Marks work that the user is waiting for, such as a page that opens or a request. `untilIdle` waits for it. */
export async function trackLoading<T>(work: Promise<T>): Promise<T> {
  running++
  try {
    return await work
  } finally {
    running--
    lastEnd = performance.now()
  }
}

/**
 * Resolves when the user has not waited for anything for 300 ms, so that the network is free for what they may need
 * next. Waits ten seconds at most.
 */
export async function untilIdle(): Promise<void> {
  const end = performance.now() + LONGEST_MS
  const isBusy = () => running || performance.now() - lastEnd < IDLE_MS
  while (isBusy() && performance.now() < end) await new Promise((resolve) => setTimeout(resolve, POLL_MS))
}
