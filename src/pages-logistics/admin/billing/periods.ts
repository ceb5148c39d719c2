import { daysOfMonth, monthName } from '@/core/format/calendar'

export interface Period {
  /** YYYY-MM */
  value: string
  text: string
  short: string
  tag: string
}

const TAGS = ['当月账期', '上月对账', '历史归档', '历史归档']

/** The months that can be settled, the present one first. */
export function billingPeriods(now = new Date()): Period[] {
  return TAGS.map((tag, ago) => {
    const value = daysOfMonth(-ago, now)[0].slice(0, 7)
    return { value, text: monthName(value), short: `${value.replace('-0', '-')}月`, tag }
  })
}
