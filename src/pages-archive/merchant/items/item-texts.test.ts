/*
 * Checks that 元 or a missing unit puts ￥ in front, other units follow the number, and text stays
 * as it is.
 */
import { expect, it } from 'vitest'
import { itemAmountText } from './item-texts'

it.each([
  [12.5, '吨', '12.50 吨'],
  ['12.5', ' 元 ', '￥12.50'],
  [0, null, '￥0.00'],
  ['面议', '元', '面议'],
  ['', '元', ''],
  [null, '吨', ''],
])('formats the amount %o %o as "%s"', (amount, amountUnit, text) => {
  expect(itemAmountText({ amount, amountUnit })).toBe(text)
})
