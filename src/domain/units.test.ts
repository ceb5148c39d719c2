/*
 * Checks the price per jin as a number, as a hint and as text, including prices and weights that
 * give no result.
 */
import { expect, it } from 'vitest'
import * as units from './units'

// A known unit name wins over `ratio`: 3000 per 吨 is 3000 / 1000 / 2 = 1.5, although the ratio is
// 1. 11.5 for 10 kg is 0.575, rounded up to 0.58.
it.each([
  { price: 10, ratio: null, unit: '公斤', perJin: 5, hint: '≈5.00 元/斤' },
  { price: '3000', ratio: 1, unit: ' 吨 ', perJin: 1.5, hint: '≈1.50 元/斤' },
  { price: 4, ratio: 8, unit: 'KG', perJin: 2, hint: '≈2.00 元/斤' },
  { price: 50, ratio: 10, unit: '箱', perJin: 2.5, hint: '≈2.50 元/斤' },
  { price: 11.5, ratio: 10, unit: '箱', perJin: 0.58, hint: '≈0.58 元/斤' },
  { price: 3, ratio: null, unit: '斤', perJin: 3, hint: '' },
  { price: 3, ratio: null, unit: '市斤', perJin: 3, hint: '≈3.00 元/斤' },
  { price: 50, ratio: 0, unit: '箱', perJin: 0, hint: '' },
  { price: 0, ratio: 10, unit: '箱', perJin: 0, hint: '' },
  { price: '面议', ratio: 10, unit: undefined, perJin: 0, hint: '' },
])('$price per $unit of $ratio kg is $perJin per 斤', ({ price, ratio, unit, perJin, hint }) => {
  expect(units.pricePerJin(price, ratio, unit)).toBe(perJin)
  expect(units.jinPriceHint(price, ratio, unit)).toBe(hint)
})

// A weight of 0 counts as 1 kg. 0.001 rounds to 0 and so gives no text.
it.each([
  [8, 1, '4.00'],
  [8, 0, '4.00'],
  [50, '10', '2.50'],
  [0.001, 1, ''],
  [-8, 1, ''],
])('%s for a unit of %s kg is "%s" per 斤', (price, kilograms, text) => {
  expect(units.pricePerJinByRatio(price, kilograms)).toBe(text)
})
