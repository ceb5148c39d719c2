import { dayAfter, dayText } from '@/core/format/days'

export const REPORT_PERIODS = [
  { value: '7d', label: '近7天', days: 7 },
  { value: '30d', label: '近30天', days: 30 },
  { value: '90d', label: '近90天', days: 90 },
  { value: 'all', label: '全部', days: null },
] as const

export type ReportPeriod = (typeof REPORT_PERIODS)[number]['value']

/**
 * The first and the last day of a period that ends today, {} for all time. With "included", 近7天 has seven days. With
 * "extra", it has today and the seven days before.
 */
export function reportDays(
  period: ReportPeriod | undefined,
  today: 'included' | 'extra',
  now = new Date(),
): { startTime?: string; endTime?: string } {
  const days = REPORT_PERIODS.find(({ value }) => value === period)?.days
  if (!days) return {}
  return { startTime: dayAfter(today === 'included' ? 1 - days : -days, now), endTime: dayText(now) }
}
