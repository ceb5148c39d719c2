import { expect, it } from 'vitest'
import { latestIndexDate, yearBefore } from './latest-index-date'

it('finds the newest day of the indices', () => {
  const days = ['2026-12-30', '2026-12-31 08:00:00', undefined, '2027']
  expect(latestIndexDate(days.map((indexDate) => ({ marketType: 1, indexDate })))).toBe('2026-12-31')
  expect(latestIndexDate([])).toBe('')
})

it.each([
  ['2026-12-31', '2025-12-31'],
  ['2028-02-29', '2027-03-01'],
])('goes back a year from %s to %s', (day, before) => {
  expect(yearBefore(day)).toBe(before)
})
