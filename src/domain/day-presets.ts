import { daysOfMonth } from '@/core/format/calendar'
import { dayAfter, dayText } from '@/core/format/days'

// The shortcuts that a `day-range-field` offers. There are two for 本月: the whole month, or until today.

export const ANY_DAYS = { label: '不限', days: () => ['', ''] as const }
export const TODAY = { label: '今天', days: () => [dayText(), dayText()] as const }
export const LAST_7_DAYS = { label: '近 7 天', days: () => [dayAfter(-6), dayText()] as const }
export const WHOLE_MONTH = { label: '本月', days: () => daysOfMonth() }
export const MONTH_UNTIL_TODAY = { label: '本月', days: () => [daysOfMonth()[0], dayText()] as const }
export const LAST_MONTH = { label: '上月', days: () => daysOfMonth(-1) }
