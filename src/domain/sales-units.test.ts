/*
 * Checks the price and the weight of sales units, and which unit a new form starts with. The cases
 * cover the order in which stored values, ratios and flags are tried.
 */
import { expect, it } from 'vitest'
import { defaultUnitOf, kilogramsIn, unitPriceOf } from './sales-units'

// With ratio 10 and a base unit of 0.5 kg, the price is 0.56 × 20 = 11.2. An own price of 0 counts
// as a price, null does not.
it.each([
  { unit: { price: 0, ratio: 10 }, price: 0 },
  { unit: { isBase: 1 }, price: 0.56 },
  { unit: { ratio: 10 }, price: 11.2 },
  { unit: { ratio: 1000, price: null }, price: 1120 },
  { unit: { ratio: 0 }, price: null },
  { unit: {}, price: null },
  { unit: { ratio: 10 }, listPrice: '面议', price: null },
  { unit: { ratio: 10 }, baseUnitRatio: null, price: null },
])('$unit of goods at 0.56 per 斤 costs $price', ({ unit, price, ...goods }) => {
  // The defaults come first, so that a case can replace them.
  expect(unitPriceOf({ listPrice: 0.56, baseUnitRatio: 0.5, ...goods }, unit)).toBe(price)
})

// 箱 is no unit of weight: its ratio is not used, and its weight stays unknown until one is stored.
it.each([
  { unit: { unitName: '斤', ratio: 0.5 }, kilograms: '0.5' },
  { unit: { unitName: '担', isWeight: 1, ratio: 50 }, kilograms: '50' },
  { unit: { unitName: '斤', isWeight: 1, ratio: 0.5 }, stored: 1, kilograms: '0.5' },
  { unit: { unitName: '箱', ratio: 1 }, kilograms: '' },
  { unit: { unitName: '箱', ratio: 1 }, stored: '10.00', kilograms: '10' },
])('$unit weighs "$kilograms" kg if $stored is stored', ({ unit, stored, kilograms }) => {
  expect(kilogramsIn(unit, stored)).toBe(kilograms)
})

// The code JIN wins in upper or lower case, then the name 斤, the default unit and the first one.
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
])('starts a form with the unit $name', ({ offered, name }) => {
  expect(defaultUnitOf(offered)?.unitName).toBe(name)
})
