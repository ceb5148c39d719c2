import { daysOfMonth, clockText } from '@/core/format/calendar'
import { dayAfter, dayText, twoDigits } from '@/core/format/days'
import type { Numeric } from '@/core/format/numbers'
import { fenToYuanGrouped } from './tillpay'

// The periods for the transactions of an account.

export const FLOW_PERIODS = [
  { value: 'all', label: '全部' },
  { value: '7', label: '7天' },
  { value: 'month', label: '本月' },
  { value: '90', label: '3个月' },
  { value: 'custom', label: '自定义' },
] as const

/**
 * `begin` and `end` are only used if `period` is "custom". Farmers choose days, brokers choose times such as
 * "2026-12-31 04:30". '' leaves that end open.
 */
export interface FlowRange {
  period: (typeof FLOW_PERIODS)[number]['value']
  begin: string
  end: string
}

export const ALL_FLOWS: FlowRange = { period: 'all', begin: '', end: '' }

/** The start and end of a period. 7天 and 3个月 begin at midnight for "day", at the current time of day for "minute". */
export function flowTimes(
  { period, begin, end }: FlowRange,
  by: 'day' | 'minute',
  now = new Date(),
): { startTime?: string; endTime?: string } {
  if (period === 'all') return {}
  const isByDay = by === 'day'
  if (period === 'custom') {
    const [first, last] = isByDay ? [' 00:00:00', ' 23:59:59'] : [':00', ':00']
    return { startTime: begin ? begin + first : undefined, endTime: end ? end + last : undefined }
  }
  const endTime = `${dayText(now)} ${clockText(now)}:${isByDay ? twoDigits(now.getSeconds()) : '00'}`
  if (period === 'month') return { startTime: `${daysOfMonth(0, now)[0]} 00:00:00`, endTime }
  const firstDay = dayAfter(1 - Number(period), now)
  return { startTime: `${firstDay} ${isByDay ? '00:00' : clockText(now)}:00`, endTime }
}

/** 123456 fen read 1,234.56, and a missing amount reads 0.00 */
export function flowAmountText(fen: Numeric): string {
  return fenToYuanGrouped(fen).slice(1) || '0.00'
}
