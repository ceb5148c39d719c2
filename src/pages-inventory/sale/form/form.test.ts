/*
 * Checks when a sale price triggers the warning about the average cost, and which error of an
 * empty sale form comes first.
 */
import { expect, it } from 'vitest'
import { NO_GOODS } from '@/components/inventory/trade-lines'
import { validate } from '@/core/form/validators'
import { isBelowCost, newSale, SALE_RULES } from './form'

// A price equal to the cost gives no warning. Neither does a cost of 0, since no positive price
// lies below it.
it.each([
  ['8', 10, true],
  ['10', 10, false],
  ['0', 10, false],
  ['', 10, false],
  ['8', 0, false],
])('warns about the price "%s" for goods that have cost %d: %s', (unitPrice, avgCost, warns) => {
  expect(isBelowCost({ ...NO_GOODS, unitPrice }, { avgCost })).toBe(warns)
})

it('reports a missing place of sale before errors in the lines', () => {
  expect(validate(newSale(), SALE_RULES)).toMatchObject({ message: '请选择销售地' })
  // With the place filled in, the blank first line is the next thing reported.
  expect(validate({ ...newSale(), salePlace: '河北省保定市' }, SALE_RULES)).toMatchObject({ message: '请先选择商品' })
})
