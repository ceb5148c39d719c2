/** The first and the last day to show in a list, such as "2026-12-31"; '' leaves that end open. */
export interface DayFilter {
  beginDate: string
  endDate: string
}

export const ANY_DAY: DayFilter = { beginDate: '', endDate: '' }

/** 2026-12-01 至 2026-12-31, 2026-12-01 起, 截至 2026-12-31 or, for a single day, 2026-12-01. '' for any day. */
export function dayRangeText({ beginDate, endDate }: DayFilter): string {
  if (!beginDate && !endDate) return ''
  if (beginDate === endDate) return beginDate
  if (!endDate) return `${beginDate} 起`
  return beginDate ? `${beginDate} 至 ${endDate}` : `截至 ${endDate}`
}
