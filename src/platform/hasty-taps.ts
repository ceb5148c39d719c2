const HASTY_MS = 300
/** So long it takes to see what has come in the place of a row or button. */
export const SEEING_MS = 700
/** Who then taps in the same place again means what still lies there. */
export const LONGEST_RENEWAL_MS = 2000
const NEAR_PX = 40

/** Near to no other. */
const NO_TAP = { clientX: Infinity, clientY: Infinity, timeStamp: -Infinity }

let lastTap = NO_TAP
let isOther = false
let unseenUntil = -Infinity

/**
 * To be called when something else comes to lie under the finger: a second tap at once and in the same place was meant
 * for what was there before, and meets nothing.
 */
export function skipHastyTap(): void {
  isOther = true
}

/**
 * The same when that takes longer: until `renewal` has come, and its user has had a moment to see it, a finger that stays
 * in its place meets nothing.
 */
export async function skipTapsDuring(renewal: unknown): Promise<void> {
  isOther = true
  const longest = (unseenUntil = performance.now() + LONGEST_RENEWAL_MS)
  try {
    await renewal
  } finally {
    // unless he has tapped something else meanwhile
    if (unseenUntil === longest) unseenUntil = performance.now() + SEEING_MS
  }
}

/** How long the next tap may still be meant for what the last one has put away. */
export function hastyTapsLeft(): number {
  return Math.max(0, lastTap.timeStamp + HASTY_MS - performance.now())
}

/** After the opening of another page, which keeps all taps off while it moves. */
export function forgetLastTap(): void {
  lastTap = NO_TAP
}

export function watchTaps(): void {
  document.addEventListener('click', stopHastyTap, { capture: true })
  document.addEventListener('pointercancel', forgetLastTap) // who scrolls has looked for what he taps then
}

function stopHastyTap(event: MouseEvent): void {
  if (!event.detail) return // by the keyboard, or by a script
  const { clientX, clientY, timeStamp } = event
  const isHasty =
    (timeStamp - lastTap.timeStamp < HASTY_MS || timeStamp < unseenUntil) &&
    Math.hypot(clientX - lastTap.clientX, clientY - lastTap.clientY) < NEAR_PX
  lastTap = { clientX, clientY, timeStamp }
  isOther &&= isHasty
  if (!isHasty) unseenUntil = -Infinity
  if (isOther) skipTap(event)
}

/** For the first to hear of it: nobody else does. */
export function skipTap(tap: MouseEvent): void {
  tap.stopImmediatePropagation()
  tap.preventDefault()
}
