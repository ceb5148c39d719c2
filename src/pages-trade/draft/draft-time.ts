import { clockText } from '@/core/format/calendar'
import { dayText } from '@/core/format/days'
import { parseTimeMs } from '@/core/format/server-clock'

/** 09:05 if it is today, otherwise 03-03 18:40. An invalid time stays as it is. */
export function draftTimeText(time: string | null | undefined): string {
  const date = new Date(parseTimeMs(time))
  if (Number.isNaN(date.getTime())) return time ?? ''
  const day = dayText(date)
  return day === dayText() ? clockText(date) : `${day.slice(5)} ${clockText(date)}`
}
