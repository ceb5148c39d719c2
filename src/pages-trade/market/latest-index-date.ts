import type { MarketIndex } from '@/api/market-index'
import { dayOf, dayText } from '@/core/format/days'

/** The newest day among these indices; '' if none has a date. */
export function latestIndexDate(indices: readonly MarketIndex[]): string {
  const days = indices.map(({ indexDate }) => dayOf(indexDate)).filter((day) => day.length === 10)
  return days.sort().at(-1) ?? ''
}

/** The same day one year earlier. For 29 February, that is 1 March. */
export function yearBefore(day: string): string {
  const date = new Date(`${day}T00:00`)
  date.setFullYear(date.getFullYear() - 1)
  return dayText(date)
}
