/*
 * Checks arrows, rounding and blanks: -0.004 percent rounds to nothing and reads 持平, and a stock
 * of 0 gives no text.
 */
import { expect, it } from 'vitest'
import { changeText, onSaleText } from './category-texts'

it.each([
  [0, '持平'],
  [-0.004, '持平'],
  [1.5, '↑1.50%'],
  [-12.346, '↓12.35%'],
])('shows a change of %d percent as %s', (rate, text) => {
  expect(changeText(rate)).toBe(text)
})

it.each([
  [12345, '在售 12.3 吨'],
  ['800', '在售 0.8 吨'],
  [0, ''],
  [null, ''],
])('shows %s kg on sale as "%s"', (kilograms, text) => {
  expect(onSaleText(kilograms)).toBe(text)
})
