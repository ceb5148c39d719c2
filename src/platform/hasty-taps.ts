/** When the content under the finger changes, a second tap within this time and `NEAR_PX` of the first is ignored. */
const HASTY_MS = 300
/** The time that users need to notice what has replaced a row or button. */
export const SEEING_MS = 700
/** During a refresh, taps in the same place are ignored for this long at most. */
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
 * Like `skipHastyTap`, for content that is being refreshed: ignores taps in the same place until `refresh` has settled,
 * and for a moment after that. A long refresh only blocks them for `LONGEST_REFRESH_MS`.
 */
export async function skipTapsDuring(refresh: unknown): Promise<void> {
  hasChanged = true
  const limit = (unseenUntil = performance.now() + LONGEST_REFRESH_MS)
  try {
    await refresh
  } finally {
    // If a tap elsewhere or another refresh has changed `unseenUntil` meanwhile, the new value stays.
    if (unseenUntil === limit) unseenUntil = performance.now() + SEEING_MS
  }
}

/** For how many more ms a second tap in the same place counts as hasty. */
export function hastyMsLeft(): number {
  return Math.max(0, lastTap.timeStamp + HASTY_MS - performance.now())
}

/**
 * Forgets where the user tapped last, so that the next tap counts. Called when the user scrolls, and after a change of
 * pages, during which all taps were ignored.
 */
export function forgetLastTap(): void {
  lastTap = NO_TAP
}

export function watchTaps(): void {
  document.addEventListener('click', stopHastyTap, { capture: true })
  document.addEventListener('pointercancel', forgetLastTap) // the user scrolls, and will look before the next tap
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

/** Cancels a tap: no further listener gets it. So call this in the listener that runs first. */
export function skipTap(tap: MouseEvent): void {
  tap.stopImmediatePropagation()
  tap.preventDefault()
}
