const pad = (value: number) => String(value).padStart(2, '0')

/** A day as the back end writes it, "2026-12-31", by the local clock. */
export function dayText(date: Date): string {
  return `${date.getFullYear()}-${pad(date.getMonth() + 1)}-${pad(date.getDate())}`
}

/** A moment as the back end writes it, "2026-12-31 04:30:00". */
export function timeText(date = new Date()): string {
  return `${dayText(date)} ${pad(date.getHours())}:${pad(date.getMinutes())}:${pad(date.getSeconds())}`
}

export function isRecord(value: unknown): value is Record<string, unknown> {
  return value?.constructor === Object
}

/**
 * A copy of the records with their relative dates written out, so that the data never grows old:
 * "-2d 04:30" and "+7d" are days from today, "-35m" minutes from now, and within a text
 * {-2} becomes 20261229 and {+1d} 2027-01-01.
 */
export function resolveDates<T>(records: T, now: Date): T {
  return resolve(records) as T

  function resolve(value: unknown): unknown {
    if (typeof value === 'string') return resolveText(value)
    if (Array.isArray(value)) return value.map(resolve)
    if (!isRecord(value)) return value
    return Object.fromEntries(Object.entries(value).map(([key, field]) => [key, resolve(field)]))
  }

  function resolveText(text: string): string {
    const [, minutes] = /^([+-]\d+)m$/.exec(text) ?? []
    if (minutes) return timeText(new Date(now.getTime() + Number(minutes) * 60_000))

    const [, days, time] = /^([+-]\d+)d( \d\d:\d\d)?$/.exec(text) ?? []
    if (days) return time ? `${dayFromNow(days)}${time}:00` : dayFromNow(days)

    return text.replace(/\{([+-]?\d+)(d?)\}/g, (_, offset, dashed) =>
      dashed ? dayFromNow(offset) : dayFromNow(offset).replaceAll('-', ''),
    )
  }

  function dayFromNow(days: string): string {
    return dayText(new Date(now.getFullYear(), now.getMonth(), now.getDate() + Number(days)))
  }
}
