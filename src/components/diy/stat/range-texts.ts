import type { StatRange } from '@/api/logistics-admin'
import { dayOf } from '@/core/format/days'
import { toNumberOrNull } from '@/core/format/numbers'

/** Before all records: the back end's way to say "since the beginning". */
const BEGINNING = '2000-01-01'

/** Texts for the days that the figures cover. */
export interface RangeTexts {
  /** The last day; "—" while it is not known. */
  deadlineText: string
  /** 12-20 至 12-26; '' if unknown. */
  rangeShort: string
  /** Like `rangeShort`, but a single day includes the year. */
  rangeBar: string
}

export function rangeTextsOf(range: StatRange | null | undefined): RangeTexts {
  const text = range?.text || ''
  const [start, end] = [dayOf(range?.start), dayOf(range?.end)]
  const rangeShort = start && end ? shortRange(start, end, isEndless(range!, start)) : text
  return { deadlineText: end || text || '—', rangeShort, rangeBar: start && start === end ? end : rangeShort }
}

function isEndless({ all, days }: StatRange, start: string) {
  const count = toNumberOrNull(days)
  return Boolean(all) || count === 0 || Number(count) >= 365 || start <= BEGINNING
}

function shortRange(start: string, end: string, endless: boolean) {
  const [startYear, endYear] = [start.slice(0, 4), end.slice(0, 4)]
  if (endless) return `${startYear} 至 ${endYear}`
  if (start === end) return end.slice(5)
  return startYear === endYear ? `${start.slice(5)} 至 ${end.slice(5)}` : `${start} 至 ${end}`
}
