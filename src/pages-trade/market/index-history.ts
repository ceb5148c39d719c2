import type { MarketIndexPoint } from '@/api/market-index'
import type { ChartLine } from '@/components/display/line-chart.vue'
import { dayAfter, dayOf } from '@/core/format/days'

/** The interval between two points of the chart: a day, a week or a month. */
export type Period = 'd' | 'w' | 'm'

/** Reduces the points to one for each period: that of its last day. */
export function aggregateIndexHistory(points: readonly MarketIndexPoint[], period: Period): MarketIndexPoint[] {
  if (period === 'd') return [...points]
  const latest = new Map<string, MarketIndexPoint>()
  for (const point of points) {
    const day = dayOf(point.indexDate)
    if (day.length === 10) latest.set(period === 'm' ? day.slice(0, 7) : weekStartOf(day), point)
  }
  return [...latest.values()]
}

/** The Monday of the week. */
function weekStartOf(day: string): string {
  const date = new Date(`${day}T00:00`)
  return dayAfter(-((date.getDay() + 6) % 7), date)
}

/** The line of the chart. Its range leaves some space above and below. */
export function indexLine(points: readonly MarketIndexPoint[]): ChartLine {
  const values = points.map(({ indexValue }) => Number(indexValue) || 0)
  const [lowest, highest] = [Math.min(...values), Math.max(...values)]
  const margin = highest - lowest < 0.000001 ? 1.3 : 0.15 * (highest - lowest)
  const [low, high] = [lowest - margin, highest + margin]
  return {
    values,
    color: '#2E9E4F',
    range: [low, high],
    ticks: [high, (low + high) / 2, low].map((value) => value.toFixed(1)),
  }
}

/** Labels for both ends of the chart, and for its middle if it has at least five points. '' for all other points. */
export function indexLabels(points: readonly MarketIndexPoint[], period: Period): string[] {
  const last = points.length - 1
  const labelled = last < 4 ? [0, last] : [0, Math.floor(last / 2), last]
  return points.map(({ indexDate }, index) => {
    if (!labelled.includes(index) || !indexDate) return ''
    const text = period === 'm' ? indexDate.slice(0, 7) : indexDate.slice(indexDate.length < 10 ? 0 : 5, 10)
    return text.replace('-', '.')
  })
}
