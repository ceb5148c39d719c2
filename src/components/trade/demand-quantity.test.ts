/*
 * Checks which of the quantity fields of a demand decides the text shown.
 */
import { expect, it } from 'vitest'
import { demandQuantityText } from './demand-quantity'

// Text written by the buyer comes first, then the unlimited mode, which outranks a quantity of 0.
// 12.346 is rounded to 12.35, and a missing unit adds nothing.
it.each([
  { demand: { quantityText: '每天 300 斤', quantityMode: 'unlimited', quantity: 9 }, text: '每天 300 斤' },
  { demand: { quantityText: '', quantityMode: 'unlimited', quantity: 0, unit: '斤' }, text: '不限量' },
  { demand: { quantityMode: 2, quantity: 0, unit: '斤' }, text: '不限量' },
  { demand: { quantityMode: 1, quantity: 12.346, unit: '吨' }, text: '12.35吨' },
  { demand: { quantity: '300' }, text: '300' },
  { demand: { quantity: '', unit: '斤' }, text: '数量待定' },
])('shows the quantity of $demand as $text', ({ demand, text }) => {
  expect(demandQuantityText(demand, '数量待定')).toBe(text)
})
