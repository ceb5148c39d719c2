/*
 * Checks the price row among the terms of a demand.
 */
import { expect, it } from 'vitest'
import { PRICE_LABEL, termRows } from './demand-terms'

// 0 means that the price is open to negotiation, while null means that none was given and leaves
// the row empty.
it.each([
  { demand: { expectPrice: 2.3, unit: '斤' }, price: '￥2.30/斤' },
  { demand: { expectPrice: '2.3' }, price: '￥2.30' },
  { demand: { expectPrice: 0, unit: '斤' }, price: '面议' },
  { demand: { expectPrice: null, unit: '斤' }, price: '' },
])('shows the price "$price" for $demand', ({ demand, price }) => {
  expect(Object.fromEntries(termRows({ id: 1, ...demand }))[PRICE_LABEL]).toBe(price)
})
