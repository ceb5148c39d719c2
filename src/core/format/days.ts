// Days are texts such as "2026-12-31", as the back end writes them, and can be compared as texts. "Today" comes from
// the phone's clock.

export function dayText(date = new Date()): string {
  return `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`
}

/** The day of a date-time such as "2026-12-31 04:30:00"; '' for none. */
export function dayOf(time: string | null | undefined): string {
  return (time ?? '').split(/[ T]/, 1)[0]!
}

/** The day that is `days` after `from`, or before it if negative. */
export function dayAfter(days: number, from = new Date()): string {
  return dayText(new Date(from.getFullYear(), from.getMonth(), from.getDate() + days))
}

export function twoDigits(number: number): string {
  return String(number).padStart(2, '0')
}
