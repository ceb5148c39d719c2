/** What a list is narrowed to; '' for any day. */
export interface DayFilter {
  beginDate: string
  endDate: string
}

export const ANY_DAY: DayFilter = { beginDate: '', endDate: '' }

/** 2026-12-01 至 2026-12-31, or what else is known of it. */
export function dayRangeText({ beginDate, endDate }: DayFilter): string {
  if (!beginDate && !endDate) return ''
  if (beginDate === endDate) return beginDate
  if (!endDate) return `${beginDate} 起`
  return beginDate ? `${beginDate} 至 ${endDate}` : `截至 ${endDate}`
}
