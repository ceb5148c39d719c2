/*
 * Checks which amounts of a trade get a text, and how quantities are rounded and joined with their
 * unit.
 */
import { expect, it } from 'vitest'
import { amountRows, goodsQtyText } from './trade-rows'

it('leaves out freight, discount and refund if they are 0', () => {
  // Keeps only the rows with a text. 面议 is no number and reads '', as does a discount of -1, while
  // a paid amount of 0 stays as ￥0.00.
  const filledRows = (trade: Parameters<typeof amountRows>[0]) => amountRows(trade).filter(([, text]) => text)
  expect(
    filledRows({ goodsAmount: '面议', freightAmount: 0, discountAmount: -1, paidAmount: 0, refundAmount: '0' }),
  ).toEqual([['已付金额', '￥0.00']])
  expect(filledRows({ freightAmount: '180', refundAmount: 20.5 })).toEqual([
    ['运费', '￥180.00'],
    ['已退金额', '￥20.50'],
  ])
})

it.each([
  ['2.500', '箱', '2.5 箱'],
  [1.23456, '吨', '1.235 吨'],
  [3, null, '3'],
  ['若干', '箱', '-'],
  [null, '箱', '-'],
])('formats the quantity %o %o as "%s"', (quantity, unitName, text) => {
  expect(goodsQtyText({ quantity, unitName })).toBe(text)
})
