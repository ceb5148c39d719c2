/*
 * Checks prices and sums with `toBe`, without a tolerance, so a floating-point remainder or a
 * wrongly rounded half cent fails.
 */
import { expect, it } from 'vitest'
import { roundMoney, sumMoney, sumPrices, multiplyPrice } from './money'

// 22.5 at 0.59 is 13.275, half a cent that goes up to 13.28. 0.4 at 0.01 is 0.004, which rounds to
// 0.
it.each([
  { price: 0.59, quantity: 22.5, costs: 13.28 },
  { price: 0.56, quantity: 1000, costs: 560 },
  { price: '0.56', quantity: '1000.5', costs: 560.28 },
  { price: 1.1, quantity: 3, costs: 3.3 },
  { price: 8.615, quantity: 1, costs: 8.62 },
  { price: 9999.99, quantity: 99_999_999.999, costs: 999_998_999_990 },
  { price: 12, quantity: -0.125, costs: -1.5 },
  { price: 0.01, quantity: 0.4, costs: 0 },
  { price: null, quantity: 5, costs: 0 },
  { price: '面议', quantity: 5, costs: 0 },
])('$quantity at $price cost $costs', ({ price, quantity, costs }) => {
  expect(multiplyPrice(price, quantity)).toBe(costs)
})

// 1.004 twice is 2.008, so 2.01. Rounding each amount first would give 2.
it.each([
  { amounts: [0.1, 0.2], sum: 0.3 },
  { amounts: ['30', '', undefined, '12.5'], sum: 42.5 },
  { amounts: Array<number>(1000).fill(0.07), sum: 70 },
  { amounts: [1.004, 1.004], sum: 2.01 },
  { amounts: [100, -0.1], sum: 99.9 },
  { amounts: [], sum: 0 },
])('adds $amounts up to $sum', ({ amounts, sum }) => {
  expect(sumMoney(amounts)).toBe(sum)
})

it.each([
  ['1.005', 1.01],
  [1.0049, 1],
  ['一百', 0],
])('rounds %s to %s', (amount, rounded) => {
  expect(roundMoney(amount)).toBe(rounded)
})

// One line is 0.125 and rounds to 0.13. Two rounded lines would add up to 0.26 instead of 0.25.
it('rounds the price of several quantities only once', () => {
  const line = { price: 1, quantity: 0.125 }
  expect([multiplyPrice(1, 0.125), sumPrices([line, line]), sumPrices([])]).toEqual([0.13, 0.25, 0])
})
