import { expect, it } from 'vitest'
import { aggregateIndexHistory, indexLabels, indexLine, type Period } from './index-history'

const pointsOf = (...days: string[]) => days.map((indexDate, index) => ({ indexDate, indexValue: 100 + index }))

it.each<[Period, string[]]>([
  ['d', ['2025-12-30', '2025-12-31 00:00:00', '2026-01-01', '2026-01-04', '2026-01-05', '']],
  ['w', ['2026-01-04', '2026-01-05']],
  ['m', ['2025-12-31 00:00:00', '2026-01-05']],
])('takes the last day of each period: %s', (period, days) => {
  const points = pointsOf('2025-12-30', '2025-12-31 00:00:00', '2026-01-01', '2026-01-04', '2026-01-05', '')
  expect(aggregateIndexHistory(points, period).map(({ indexDate }) => indexDate)).toEqual(days)
})

it('leaves space above and below the line, even if it is flat', () => {
  expect(indexLine([{ indexValue: '110' }, { indexValue: 100 }])).toMatchObject({
    values: [110, 100],
    range: [98.5, 111.5],
    ticks: ['111.5', '105.0', '98.5'],
  })
  expect(indexLine([{ indexValue: 100 }, { indexValue: 100 }]).ticks).toEqual(['101.3', '100.0', '98.7'])
})

it('labels both ends, and the middle if there is room', () => {
  const days = ['2025-03-14', '2025-03-15', '2025-03-16', '2025-03-17', '2025-03-18', '2025-03-19']
  expect(indexLabels(pointsOf(...days), 'd')).toEqual(['03.14', '', '03.16', '', '', '03.19'])
  expect(indexLabels(pointsOf(...days.slice(0, 4)), 'm')).toEqual(['2025.03', '', '', '2025.03'])
  expect(indexLabels([...pointsOf('3-14'), { indexDate: null as never }], 'w')).toEqual(['3.14', ''])
})
