/*
 * Checks which log entries are shown and how changes and converted quantities read.
 */
import { expect, it } from 'vitest'
import type { StockPart } from '@/api/stock'
import type { Numeric } from '@/core/format/numbers'
import { changeText, composeQtyText, isShown } from './log-texts'

// Zero hides an entry of type 7 alone, whether it comes as a number, a string or null.
it.each<[bizType: Numeric, change: Numeric, boolean]>([
  [7, 0, false],
  ['7', '0.00', false],
  [7, null, false],
  [7, -2, true],
  [3, 0, true],
])('shows a log entry of type %s with a change of %s: %s', (bizType, changeQuantity, counts) => {
  expect(isShown({ logId: 1, bizType, changeQuantity })).toBe(counts)
})

// Plain floating-point addition would leave a tiny negative rest for 0.3 - 0.1 - 0.2 and so lose
// the plus sign.
it.each<[changes: Numeric[], text: string]>([
  [[500], '+500斤'],
  [[10.3, '-10.1', null], '+0.2斤'],
  [[0.3, -0.1, -0.2], '+0斤'],
  [[-20, 10], '-10斤'],
])('adds up the changes %o: %s', (changes, text) => {
  expect(changeText(changes, '斤')).toBe(text)
})

// The conversion is left out if the unit is already 斤, or if the unit or the ratio is missing.
it.each<[StockPart, text: string]>([
  [{ quantity: 1.5, unitName: '吨', ratio: 2000, jin: 3000 }, '1.5吨（1吨=2000斤）= 3000斤'],
  [{ quantity: 800, unitName: '斤', ratio: 1, jin: 800 }, '800斤'],
  [{ quantity: 3, unitName: '箱', ratio: null, jin: null }, '3箱'],
  [{ quantity: 3, ratio: 20, jin: 60 }, '3'],
])('%o reads %s', (part, text) => {
  expect(composeQtyText(part)).toBe(text)
})
