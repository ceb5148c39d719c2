import { dayAfter, dayText, twoDigits } from './days'

/** 04:30 */
export function clockText(date = new Date()): string {
  return `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`
}

/** Midnight of a day such as "2026-12-31", in the phone's time zone. */
export function dateOf(day: string): Date {
  const [year = NaN, month = 1, date = 1] = day.split('-').map(Number)
  return new Date(year, month - 1, date)
}

/** The same day a year later. 29 February becomes 1 March. */
export function yearAfter(day: string): string {
  const date = dateOf(day)
  return dayText(new Date(date.getFullYear() + 1, date.getMonth(), date.getDate()))
}

/** For the `validUntil` of an older offer or draft: returns tomorrow if `day` has passed. '' (no end) stays ''. */
export function tomorrowIfPast(day: string): string {
  return day && day < dayText() ? dayAfter(1) : day
}

/** The first and last day of a month. 0 is the current month, -1 the one before. */
export function daysOfMonth(month = 0, from = new Date()): [first: string, last: string] {
  const [year, thisMonth] = [from.getFullYear(), from.getMonth()]
  return [dayText(new Date(year, thisMonth + month, 1)), dayText(new Date(year, thisMonth + month + 1, 0))]
}

/** "2026-03" → 2026年3月 */
export function monthName(month: string): string {
  const [year, number] = month.split('-')
  return `${year}年${Number(number)}月`
}
