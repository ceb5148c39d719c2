// Auctions start and end by the back end's clock, and many phones show a wrong time.

let offset = 0

/**
 * Sets the clock by the `serverTime` of an answer, in ms. `sentAt` is when the request was sent, by the phone's clock.
 * The back end wrote its time at some moment between then and now. If the clock already agrees with that, it stays as
 * it is: a slow answer would make it less exact.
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

/** Parses a date-time of the back end as the phone's time, whatever time zone it names. NaN if there is none. */
export function parseTimeMs(time: number | string | null | undefined): number {
  if (typeof time === 'number') return time
  const [text = ''] = (time ?? '').trim().replace('T', ' ').split(/[.Z+]/)
  return new Date(text.replaceAll('-', '/')).getTime()
}
