/*
 * Checks the price per 斤 and its fallbacks.
 */
import { expect, it } from 'vitest'
import { previewPrice } from './preview-price'

// 30 for a 箱 of 10 公斤, which is 20 斤, gives 1.50.
it.each([
  { listPrice: 100, unit: '吨', text: '0.05元/斤' },
  { listPrice: 30, unit: '箱', baseUnitRatio: 10, text: '1.50元/斤' },
  { listPrice: 30, unit: '箱', text: '30.00元/箱' },
  { listPrice: 30, text: '30.00元' },
  { unit: '斤', text: '面议' },
])('shows $listPrice per $unit as $text', ({ text, ...product }) => {
  expect(previewPrice({ id: 1, ...product })).toBe(text)
})
