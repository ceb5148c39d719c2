// Auctions start and end by the back end's clock, and phones go wrong.

let offset = 0

/**
 * Takes the `serverTime` of an answer, in ms. It was written at some moment since `askedAt`, by the phone's clock: a late
 * answer changes nothing that is known better.
 */
export function syncServerClock(serverTime: number | string | null | undefined, askedAt = Date.now()): void {
  const time = Number(serverTime)
  if (!(time > 0 && time < Infinity)) return
  const [least, most] = [time - Date.now(), time - askedAt]
  if (offset < least || offset > most) offset = (least + most) / 2
}

export function serverNow(): number {
  return Date.now() + offset
}

/** The back end's date-times name no time zone: they are the phone's. NaN for what is none. */
export function parseTimeMs(time: number | string | null | undefined): number {
  if (typeof time === 'number') return time
  const [text = ''] = (time ?? '').trim().replace('T', ' ').split(/[.Z+]/)
  return new Date(text.replaceAll('-', '/')).getTime()
}
