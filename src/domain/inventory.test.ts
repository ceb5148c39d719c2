/*
 * Checks how stock quantities, amounts, movements and date shortcuts are written, including
 * missing values.
 */
import { expect, it, vi } from 'vitest'
import { formatInventoryMoney, formatInventoryQty, INVENTORY_DATE_PRESETS, movementText } from './inventory'

// Quantities keep up to three decimals and drop trailing zeros, while amounts have exactly two:
// 0.125 stays 0.125 as a quantity but becomes 0.13 as an amount.
it.each([
  [12, '12', '12.00'],
  ['2.50', '2.5', '2.50'],
  [-3, '-3', '-3.00'],
  [1.23456, '1.235', '1.23'],
  [0.125, '0.125', '0.13'],
  [0.0004, '0', '0.00'],
  [null, '0', '0.00'],
  ['', '0', '0.00'],
])('writes %s as the quantity %s, or as the amount ￥%s', (number, quantity, amount) => {
  expect([formatInventoryQty(number), formatInventoryMoney(number)]).toEqual([quantity, amount])
})

it('writes every movement except "in" with a minus', () => {
  const texts = ['in', 'out', null].map((direction) => movementText({ direction, qty: 2.5, unit: '斤' }))
  expect(texts).toEqual(['+2.5斤', '-2.5斤', '-2.5斤'])
})

it('offers today, the last seven days, and this and the last month as periods', () => {
  // On 1 January the month so far is a single day, and both the last seven days and the last month
  // reach into the previous year.
  vi.useFakeTimers({ now: new Date(2027, 0, 1, 4, 30) })
  expect(Object.fromEntries(INVENTORY_DATE_PRESETS.map(({ label, days }) => [label, days().join()]))).toEqual({
    今天: '2027-01-01,2027-01-01',
    近7天: '2026-12-26,2027-01-01',
    本月: '2027-01-01,2027-01-01',
    上月: '2026-12-01,2026-12-31',
  })
  vi.useRealTimers()
})
