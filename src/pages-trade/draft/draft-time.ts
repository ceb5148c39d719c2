import { hourText } from '@/core/format/calendar'
import { dayText } from '@/core/format/days'
import { parseTimeMs } from '@/core/format/server-clock'

/** 09:05 today, else 03-03 18:40. What can't be read stays as it is. */
export function draftTimeText(time: string | null | undefined): string {
  const date = new Date(parseTimeMs(time))
  if (Number.isNaN(date.getTime())) return time ?? ''
  const day = dayText(date)
  return day === dayText() ? hourText(date) : `${day.slice(5)} ${hourText(date)}`
}
