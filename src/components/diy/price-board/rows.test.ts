/*
 * Checks the pure functions behind the price board: how a raw row is normalised, and how its unit,
 * price per 斤, change and date are derived.
 */
import { expect, it } from 'vitest'
import { boardDateText, priceChangeValue, priceRowRatio, priceRowSubline, priceRowUnit, toPriceBoardRow } from './rows'

// 43 for a 箱 with ratio 10 is 43 / 10 × 0.5 = 2.15 per 斤. Rows that are per 斤 already show no
// conversion, nor does a price of 0. Without a unit, the ratio decides: if there is one, the
// prices are not per 斤.
it.each([
  { row: { unit: '公斤', price: 5, grade: '一级' }, subline: '一级 · ≈2.50 元/斤', unit: '元/公斤', ratio: 1 },
  { row: { unit: '公斤', price: 5, unitRatio: 1 }, subline: '≈2.50 元/斤', unit: '元/公斤', ratio: 1 },
  { row: { unit: '箱', price: 43, unitRatio: '10' }, subline: '≈2.15 元/斤', unit: '元/箱', ratio: '10' },
  { row: { unit: ' 斤 ', price: 5, grade: '特级' }, subline: '特级', unit: '', ratio: 0.5 },
  { row: { price: 5 }, subline: '', unit: '', ratio: 0.5 },
  { row: { price: 5, unitRatio: 1 }, subline: '≈2.50 元/斤', unit: '', ratio: 1 },
  { row: toPriceBoardRow({ price: 5 }), subline: '', unit: '', ratio: 0.5 },
  { row: { unit: '公斤', price: 0 }, subline: '', unit: '元/公斤', ratio: 1 },
])('shows "$subline" for $row, and finds the unit of its prices', ({ row, subline, unit, ratio }) => {
  expect([priceRowSubline(row), priceRowUnit(row), priceRowRatio(row)]).toEqual([subline, unit, ratio])
})

it('reads fields under both of their names', () => {
  const prices = { low: 1, medium: 2, high: 3 }
  const others = { lowPrice: 4, mediumPrice: 5, highPrice: 6 }
  // A price of 0 has to survive, while an empty `unitName` gives way to `unit`.
  expect(
    toPriceBoardRow({ ...prices, ...others, price: 0, productName: '土豆', unitName: '', unit: '袋' }),
  ).toMatchObject({ ...prices, price: 0, variety: '土豆', unit: '袋' })
  // null counts as missing, so `low` comes from `lowPrice`. Without `price`, the medium price 5 is
  // used.
  expect(toPriceBoardRow({ ...others, low: null, variety: '大蒜' })).toMatchObject({
    low: 4,
    medium: 5,
    high: 6,
    price: 5,
    variety: '大蒜',
    unit: '斤',
  })
})

// A rate of null falls back to `change`, but a rate that is no number gives 0.
it.each([
  { row: { changeRate: '-1.26', change: 9 }, value: -1.26 },
  { row: { changeRate: null, change: 2 }, value: 2 },
  { row: { changeRate: '停市' }, value: 0 },
  { row: {}, value: 0 },
])('finds the change of $row: $value', ({ row, value }) => {
  expect(priceChangeValue(row)).toBe(value)
})

// Blank and missing dates read as today. A timestamp doesn't match the pattern of a date, so it
// gives ''.
it.each([
  { date: '2026-12-30 04:00:00', text: '12-30' },
  { date: '2025-12-30', text: '2025-12-30' },
  { date: ' ', text: '12-31' },
  { date: undefined, text: '12-31' },
  { date: '30/12', text: '' },
  { date: 1_798_000_000_000, text: '' },
])('on 2026-12-31, formats the date "$date" as "$text"', ({ date, text }) => {
  expect(boardDateText(date, '2026-12-31')).toBe(text)
})
