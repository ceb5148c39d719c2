const HASTY_MS = 300
/** The time that users need to notice what has replaced a row or button. */
export const SEEING_MS = 700
/** After this time, another tap in the same place counts even if the refresh is still running. */
export const LONGEST_REFRESH_MS = 2000
const NEAR_PX = 40

/** So far away and long ago that no tap is near it. */
const NO_TAP = { clientX: Infinity, clientY: Infinity, timeStamp: -Infinity }

let lastTap = NO_TAP
/** Whether something else has appeared where the user tapped last. */
let hasChanged = false
/** When the user will have seen the change, by `performance.now()`. Taps in the same place are ignored until then. */
let unseenUntil = -Infinity

/**
 * Call this when something else appears under the user's finger. A quick second tap in the same place was meant for
 * what was there before, and is ignored.
 */
export function skipHastyTap(): void {
  hasChanged = true
}

/**
 * Like `skipHastyTap`, for content that is still being refreshed. Taps in the same place are ignored until `refresh`
 * has settled and the user has had a moment to see the result. If that takes longer than `LONGEST_REFRESH_MS`, taps
 * count again meanwhile.
 */
export async function skipTapsDuring(refresh: unknown): Promise<void> {
  hasChanged = true
  const limit = (unseenUntil = performance.now() + LONGEST_REFRESH_MS)
  try {
    await refresh
  } finally {
    // unless the user has tapped somewhere else meanwhile
    if (unseenUntil === limit) unseenUntil = performance.now() + SEEING_MS
  }
}

/** How many ms are left in which another tap may still be meant for what the last one has closed. */
export function hastyTapsLeft(): number {
  return Math.max(0, lastTap.timeStamp + HASTY_MS - performance.now())
}

/** Call this after a move to another page: the move itself has blocked all hasty taps. */
export function forgetLastTap(): void {
  lastTap = NO_TAP
}

export function watchTaps(): void {
  document.addEventListener('click', stopHastyTap, { capture: true })
  document.addEventListener('pointercancel', forgetLastTap) // after scrolling, users look before they tap
}

function stopHastyTap(event: MouseEvent): void {
  if (!event.detail) return // from the keyboard or a script
  const { clientX, clientY, timeStamp } = event
  const isHasty =
    (timeStamp - lastTap.timeStamp < HASTY_MS || timeStamp < unseenUntil) &&
    Math.hypot(clientX - lastTap.clientX, clientY - lastTap.clientY) < NEAR_PX
  lastTap = { clientX, clientY, timeStamp }
  hasChanged &&= isHasty
  if (!isHasty) unseenUntil = -Infinity
  if (hasChanged) skipTap(event)
}

/** Cancels a tap. Call this in the first listener that gets the tap: no other one will. */
export function skipTap(tap: MouseEvent): void {
  tap.stopImmediatePropagation()
  tap.preventDefault()
}
