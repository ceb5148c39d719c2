const HASTY_MS = 300
/** So long it takes to see that the next row has moved up. */
const SEEING_MS = 700
const NEAR_PX = 40

const LONG_AGO = { clientX: 0, clientY: 0, timeStamp: -Infinity }

let lastTap = LONG_AGO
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
  unseenUntil = Infinity
  try {
    await renewal
  } finally {
    // unless he has tapped elsewhere meanwhile
    if (unseenUntil === Infinity) unseenUntil = performance.now() + SEEING_MS
  }
}

/** How long the next tap may still be meant for what the last one has put away. */
export function hastyTapsLeft(): number {
  return Math.max(0, lastTap.timeStamp + HASTY_MS - performance.now())
}

/** After the opening of another page, which keeps all taps off while it moves. */
export function forgetLastTap(): void {
  lastTap = LONG_AGO
}

export function watchTaps(): void {
  document.addEventListener('click', stopHastyTap, { capture: true })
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
  if (!isOther) return
  event.stopImmediatePropagation()
  event.preventDefault()
}
