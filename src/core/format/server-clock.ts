// The back end's clock. Auctions start and end by it, and many phones show a wrong time.

/** The back end's time minus the phone's, in ms. */
let offset = 0

/**
 * Sets the clock by the `serverTime` of an answer, in ms. `sentAt` is the time of the request, by the phone's clock.
 * The back end has written its time at some moment between then and now. If the clock already agrees with that, it is
 * not changed: a slow answer would only make it less exact.
 */
export function syncServerClock(serverTime: number | string | null | undefined, sentAt = Date.now()): void {
  const time = Number(serverTime)
  if (!(time > 0 && time < Infinity)) return
  const [min, max] = [time - Date.now(), time - sentAt]
  if (offset < min || offset > max) offset = (min + max) / 2
}

export function serverNow(): number {
  return Date.now() + offset
}

/**
 * Parses a date-time of the back end, in ms. A time zone in the text is ignored: the phone's is used. NaN if there is
 * no time.
 */
export function parseTimeMs(time: number | string | null | undefined): number {
  if (typeof time === 'number') return time
  const [text = ''] = (time ?? '').trim().replace('T', ' ').split(/[.Z+]/)
  return new Date(text.replaceAll('-', '/')).getTime()
}
