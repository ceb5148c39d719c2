import { hourText } from '@/core/format/calendar'
import { dayText, twoDigits } from '@/core/format/days'

/** One for each part of a day or time. The last number may hang on the parts before. */
interface Part {
  unit: string
  from: number
  to: (...before: string[]) => number
}

const daysIn = (year = '', month = '') => new Date(Number(year), Number(month), 0).getDate()

const KINDS = {
  day: {
    sign: '-',
    now: dayText,
    parts: [
      { unit: '年', from: 1950, to: () => 2099 },
      { unit: '月', from: 1, to: () => 12 },
      { unit: '日', from: 1, to: daysIn },
    ] as Part[],
  },
  hour: {
    sign: ':',
    now: hourText,
    parts: [
      { unit: '时', from: 0, to: () => 23 },
      { unit: '分', from: 0, to: () => 59 },
    ] as Part[],
  },
}

export type WheelKind = keyof typeof KINDS

/** Both are texts as the field's own, or '' for none. */
export interface Limits {
  first: string
  last: string
}

export interface Wheel {
  unit: string
  choices: string[]
}

/** Of "2026-12-31 00:00:00", too, only the day. None for ''. */
export function splitParts(kind: WheelKind, text: string): string[] {
  return text.match(/\d+/g)?.slice(0, KINDS[kind].parts.length) ?? []
}

/** What can be chosen beside `text`: all years, the months of its year, the days of its month, within the limits. */
export function wheelsOf(kind: WheelKind, text: string, limits: Limits): Wheel[] {
  const { sign, parts } = KINDS[kind]
  const chosen = splitParts(kind, text)

  return parts.map(({ unit, from, to }, place) => {
    const before = chosen.slice(0, place)
    const choices = Array.from({ length: to(...before) - from + 1 }, (_, index) => twoDigits(from + index))
    return { unit, choices: choices.filter((choice) => isWithin([...before, choice].join(sign), limits)) }
  })
}

/** Also for the start of a text: a year is within when one of its days is. */
function isWithin(text: string, { first, last }: Limits): boolean {
  return text >= first.slice(0, text.length) && (!last || text <= last.slice(0, text.length))
}

/** The nearest that can be chosen: the month's last day for its 31st, a limit for what lies beyond. Now, for nothing. */
export function nearest(kind: WheelKind, parts: string[], { first, last }: Limits): string {
  const { sign, now } = KINDS[kind]
  const [year, month, day] = parts
  const real = day ? [year, month, twoDigits(Math.min(Number(day), daysIn(year, month)))] : parts
  const text = real.join(sign) || now()
  if (text < first) return first
  return last && text > last ? last : text
}
