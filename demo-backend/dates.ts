import { dayAfter, dayText, twoDigits } from '@/core/format/days'
import type { Id } from '@/core/format/id'

/** A moment as the back end writes it, "2026-12-31 04:30:00". */
export function timeText(date = new Date()): string {
  return `${dayText(date)} ${[date.getHours(), date.getMinutes(), date.getSeconds()].map(twoDigits).join(':')}`
}

/** 0 for today, negative for past days. */
export function daysUntil(day: string): number {
  return Math.round((Date.parse(day) - Date.parse(dayText())) / 86_400_000)
}

/** The number of a document, made of letters for its kind, the day and an id: "DD20261231100001". */
export function datedNumber(letters: string, id: Id, day = dayText()): string {
  return `${letters}${day.slice(0, 10).replaceAll('-', '')}${id}`
}

export function isRecord(value: unknown): value is Record<string, unknown> {
  return value?.constructor === Object
}

/**
 * Returns a copy of the records in which relative dates are replaced by real ones, so that the sample data never gets
 * old. "-2d 04:30" and "+7d" are days from today, "-35m" is minutes from now. Within a text, {-2} becomes 20261229 and
 * {+1d} becomes 2027-01-01 if today is 2026-12-31.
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
    return dayAfter(Number(days), now)
  }
}
