import { expect, it } from 'vitest'
import * as units from './units'

it.each([
  { price: 10, ratio: null, unit: '公斤', perJin: 5, hint: '≈5.00 元/斤' },
  { price: '3000', ratio: 1, unit: ' 吨 ', perJin: 1.5, hint: '≈1.50 元/斤' },
  { price: 4, ratio: 8, unit: 'KG', perJin: 2, hint: '≈2.00 元/斤' },
  { price: 50, ratio: 10, unit: '箱', perJin: 2.5, hint: '≈2.50 元/斤' },
  { price: 3, ratio: null, unit: '斤', perJin: 3, hint: '' },
  { price: 3, ratio: null, unit: '市斤', perJin: 3, hint: '≈3.00 元/斤' },
  { price: 50, ratio: 0, unit: '箱', perJin: 0, hint: '' },
  { price: 0, ratio: 10, unit: '箱', perJin: 0, hint: '' },
  { price: '面议', ratio: 10, unit: undefined, perJin: 0, hint: '' },
])('$price per $unit of $ratio kg is $perJin a jin', ({ price, ratio, unit, perJin, hint }) => {
  expect(units.pricePerJin(price, ratio, unit)).toBe(perJin)
  expect(units.jinPriceHint(price, ratio, unit)).toBe(hint)
})

it.each([
  [8, 1, '4.00'],
  [8, 0, '4.00'],
  [50, '10', '2.50'],
  [0.001, 1, ''],
  [-8, 1, ''],
])('%s for a unit of %s kg is "%s" a jin', (price, kilograms, text) => {
  expect(units.pricePerJinByRatio(price, kilograms)).toBe(text)
})

it.each([
  { unit: { price: 0, ratio: 10 }, price: 0 },
  { unit: { isBase: 1 }, price: 0.56 },
  { unit: { ratio: 10 }, price: 11.2 },
  { unit: { ratio: 1000, price: null }, price: 1120 },
  { unit: { ratio: 0 }, price: null },
  { unit: {}, price: null },
  { unit: { ratio: 10 }, listPrice: '面议', price: null },
  { unit: { ratio: 10 }, baseUnitRatio: null, price: null },
])('$unit of goods at 0.56 a jin costs $price', ({ unit, price, ...goods }) => {
  expect(units.unitPriceOf({ listPrice: 0.56, baseUnitRatio: 0.5, ...goods }, unit)).toBe(price)
})

it.each([
  {
    offered: [
      { unitName: '箱', isDefault: 1 },
      { unitName: '市斤', unitCode: 'jin' },
    ],
    name: '市斤',
  },
  {
    offered: [
      { unitName: '箱', isDefault: 1 },
      { unitName: '斤', unitCode: 'KG' },
    ],
    name: '斤',
  },
  { offered: [{ unitName: '箱' }, { unitName: '公斤', isDefault: 1 }], name: '公斤' },
  { offered: [{ unitName: '箱' }, { unitName: '筐' }], name: '箱' },
  { offered: [], name: undefined },
])('starts a form with $name', ({ offered, name }) => {
  expect(units.defaultUnitOf(offered)?.unitName).toBe(name)
})
