import { dayAfter, dayText } from '@/core/days'

/** What storage reports cover. */
export const REPORT_PERIODS = [
  { key: '7d', text: '近7天', days: 7 },
  { key: '30d', text: '近30天', days: 30 },
  { key: '90d', text: '近90天', days: 90 },
  { key: 'all', text: '全部', days: null },
] as const

export type ReportPeriod = (typeof REPORT_PERIODS)[number]['key']

/** Until today, which is one of the days or comes on top of them. Nothing for all time. */
export function reportDays(
  period: ReportPeriod | undefined,
  today: 'included' | 'extra',
  now = new Date(),
): { startTime?: string; endTime?: string } {
  const days = REPORT_PERIODS.find(({ key }) => key === period)?.days
  if (!days) return {}
  return { startTime: dayAfter(today === 'included' ? 1 - days : -days, now), endTime: dayText(now) }
}
