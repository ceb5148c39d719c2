/*
 * Checks a bar's rounded percentage for text, missing and negative values.
 */
import { expect, it } from 'vitest'
import type { Numeric } from '@/core/format/numbers'
import { barLength } from './bar-length'

// 100 of 300 gives 33.3, rounded to 33; 0.5 alone is divided by 1, not by itself, and gives 50.
it.each<[quantity: Numeric, all: Numeric[], min: number | undefined, length: number]>([
  [50, [200, '50'], 3, 25],
  [200, [200, 50], 3, 100],
  [0, [200], 6, 6],
  [0, [0, null], 4, 4],
  [0.5, [0.5], 3, 50],
  [100, [300, 100], undefined, 33],
  [null, [300], undefined, 0],
  [-5, [300], undefined, 0],
])('gives %s among %o, with a minimum of %s percent, a length of %s percent', (quantity, all, min, length) => {
  expect(barLength(quantity, all, min)).toBe(length)
})
