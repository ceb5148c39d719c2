/*
 * Checks that order statuses and source types may come as numbers or numeric strings, and that
 * unknown or missing codes get the fallback tone or label.
 */
import { expect, it } from 'vitest'
import { orderSourceNoLabel, orderStatusTone } from './trade-const'

it.each([
  ['5', 'muted'],
  [6, 'muted'],
  [4, 'done'],
  [1, 'active'],
  [undefined, 'active'],
])('gives the order status %j the tone "%s"', (status, tone) => {
  expect(orderStatusTone(status)).toBe(tone)
})

it.each([
  ['3', '竞拍编号'],
  [1, '商品编号'],
  [9, '来源单号'],
  [null, '来源单号'],
])('labels the number of source type %j "%s"', (sourceType, label) => {
  expect(orderSourceNoLabel(sourceType)).toBe(label)
})
