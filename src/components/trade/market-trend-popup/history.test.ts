/*
 * Checks the table rows of a price trend: dates, prices per 斤 and the change from the day before,
 * which is the next row because the newest comes first.
 */
import { expect, it } from 'vitest'
import { trendDays } from './history'

const day = (
  quoteDate: string | null,
  mediumPrice?: number | string | null,
  lowPrice?: number,
  highPrice?: number,
) => ({
  quoteDate,
  mediumPrice,
  lowPrice,
  highPrice,
})

it('compares each price with the day before, where there is one', () => {
  const rows = [
    day('2026-05-03 08:00:00', 2.2, 2, 2.4),
    day('2026-05-02', '2.0', undefined, 2.1),
    day('5.1', 0),
    day(null),
  ]
  // A ratio of 0.5 kg is one 斤, so prices stay as they are. 2.2 after 2.0 is +10.0%. The second
  // day has no change, as the price before it is 0. Dates shorter than ten characters are kept
  // whole.
  expect(trendDays(rows, 'price', 0.5)).toEqual([
    { date: '05-03', middle: '2.20', range: '2.00/2.40', change: '+10.0%', tone: 'up' },
    { date: '05-02', middle: '2.00', range: '—/2.10', change: '--', tone: 'none' },
    { date: '5.1', middle: '—', range: '—', change: '--', tone: 'none' },
    { date: '—', middle: '—', range: '—', change: '--', tone: 'none' },
  ])
})

// 112.44 after 112.4 is +0.04%, too little to count as a rise; 110 is -2.1%. The medium price of 1
// must not show up in index mode.
it.each([
  { now: 112.44, before: 112.4, change: '持平', tone: 'flat' },
  { now: 110, before: 112.4, change: '-2.1%', tone: 'down' },
  { now: null, before: 112.4, change: '--', tone: 'none' },
])('shows an index of $now after $before as "$change"', ({ now, before, change, tone }) => {
  const rows = [now, before].map((indexValue) => ({ quoteDate: '2026-05-03', indexValue, mediumPrice: 1 }))
  expect(trendDays(rows, 'index', 0.5)[0]).toMatchObject({ change, tone, middle: now?.toFixed(2) ?? '—' })
})

// The prices are for 1 kg, which is 2 斤: 7.6 becomes 3.80.
it('converts the prices of any unit to prices per 斤', () => {
  expect(trendDays([day('2026-05-03', 7.6, 5.6, 10)], 'price', 1)[0]).toMatchObject({
    middle: '3.80',
    range: '2.80/5.00',
  })
})
