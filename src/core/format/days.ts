// Days are texts as the back end writes them, such as "2026-12-31", by the phone's own clock. They compare as texts.

export function dayText(date = new Date()): string {
  return `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`
}

/** That of a date-time; '' for none. */
export function dayOf(time: string | null | undefined): string {
  return (time ?? '').split(/[ T]/, 1)[0]!
}

/** So many days later; earlier, when negative. */
export function dayAfter(days: number, from = new Date()): string {
  return dayText(new Date(from.getFullYear(), from.getMonth(), from.getDate() + days))
}

export function twoDigits(number: number): string {
  return String(number).padStart(2, '0')
}
