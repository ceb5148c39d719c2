import { clockText } from '@/core/format/calendar'
import { dayText, twoDigits } from '@/core/format/days'

/**
 * A part of a day or time, such as the month, with its lowest and highest number. The highest one may depend on the
 * parts before it: the days of a month.
 */
interface Part {
  unit: string
  from: number
  to: (...before: string[]) => number
}

const daysIn = (year = '', month = '') => new Date(Number(year), Number(month), 0).getDate()

const KINDS = {
  day: {
    separator: '-',
    now: dayText,
    parts: [
      { unit: '年', from: 1950, to: () => 2099 },
      { unit: '月', from: 1, to: () => 12 },
      { unit: '日', from: 1, to: daysIn },
    ] as Part[],
  },
  hour: {
    separator: ':',
    now: clockText,
    parts: [
      { unit: '时', from: 0, to: () => 23 },
      { unit: '分', from: 0, to: () => 59 },
    ] as Part[],
  },
}

export type WheelKind = keyof typeof KINDS

/** The first and the last value that can be chosen, written like the value itself; '' for no limit. */
export interface Limits {
  first: string
  last: string
}

export interface Wheel {
  unit: string
  choices: string[]
}

/** ["2026", "12", "31"] for "2026-12-31", also if a time follows. [] for ''. */
export function splitParts(kind: WheelKind, text: string): string[] {
  return text.match(/\d+/g)?.slice(0, KINDS[kind].parts.length) ?? []
}

/**
 * The choices on each wheel while `text` is chosen, within the limits. For a day: all years, the months of its year, the
 * days of its month.
 */
export function wheelsOf(kind: WheelKind, text: string, limits: Limits): Wheel[] {
  const { separator, parts } = KINDS[kind]
  const chosen = splitParts(kind, text)

  return parts.map(({ unit, from, to }, index) => {
    const before = chosen.slice(0, index)
    const choices = Array.from({ length: to(...before) - from + 1 }, (_, offset) => twoDigits(from + offset))
    return { unit, choices: choices.filter((choice) => isWithin([...before, choice].join(separator), limits)) }
  })
}

/** `text` may be a prefix such as "2026" or "2026-12": it is within the limits if any day in it is. */
function isWithin(text: string, { first, last }: Limits): boolean {
  return text >= first.slice(0, text.length) && (!last || text <= last.slice(0, text.length))
}

/**
 * The nearest value that can be chosen. 31 April becomes 30 April, and a value beyond a limit becomes that limit. Today
 * or now if `parts` is empty.
 */
export function nearest(kind: WheelKind, parts: string[], { first, last }: Limits): string {
  const { separator, now } = KINDS[kind]
  const [year, month, day] = parts
  const existing = day ? [year, month, twoDigits(Math.min(Number(day), daysIn(year, month)))] : parts
  const text = existing.join(separator) || now()
  if (text < first) return first
  return last && text > last ? last : text
}
