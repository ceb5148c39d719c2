/*
 * Checks which lines of a purchase or sale are wrong, and that amounts are summed before they are
 * rounded.
 */
import { expect, it } from 'vitest'
import { NO_GOODS, tradeLineError, type TradeLine, tradeTotal } from './trade-lines'

const PEPPERS: TradeLine = { productId: 7, productName: '青椒', unit: '斤', qty: '0.125', unitPrice: '1' }

it.each<[string, TradeLine[], (string | undefined)[]]>([
  ['without a product', [NO_GOODS, { ...NO_GOODS, qty: '5' }], ['请先选择商品', '请先选择商品']],
  ['with a line that nobody has filled in', [PEPPERS, NO_GOODS], [undefined, undefined]],
  ['without a quantity', [{ ...PEPPERS, qty: '' }], ['数量要大于 0']],
  ['with a quantity of 0', [{ ...PEPPERS, qty: '0.0' }], ['数量要大于 0']],
  ['without a price', [{ ...PEPPERS, unitPrice: '' }], [undefined]],
])('checks goods %s', (_, lines, messages) => {
  // The spread passes on all arguments of `map`, as the error of a line depends on the other lines
  // too. Index 1 of an error is its message.
  expect(lines.map((...line) => tradeLineError(...line)?.[1])).toEqual(messages)
})

it('rounds only the total, not each line', () => {
  // 0.125 + 0.125 is 0.25; rounding each line to 0.13 first would give 0.26.
  expect(tradeTotal([PEPPERS, PEPPERS])).toBe('0.25')
  // 0.125 + 1.265 is 1.39, while rounded lines would give 0.13 + 1.27 = 1.40. The empty line
  // counts as 0.
  expect(tradeTotal([PEPPERS, { ...NO_GOODS, qty: '1.1', unitPrice: '1.15' }, NO_GOODS])).toBe('1.39')
})
