/*
 * Checks the logic of the count form without a page: how a line is prefilled, how its difference
 * is worked out, when a typed count survives, and what is rejected or sent. `LINE` is the common
 * start, with 10.1 both in the book and as the count.
 */
import { expect, it } from 'vitest'
import { validate } from '@/core/form/validators'
import {
  CHECK_RULES,
  checkBody,
  type CountLine,
  differenceOf,
  differencesText,
  lineOf,
  newCheck,
  newLine,
  stockOf,
} from './form'

const LINE = lineOf({ productId: 7, productName: '西红柿', unit: '斤', bookQty: '10.1' })
const PEPPERS = { id: 8, productName: '青椒', currentQty: 600 }

// Plain floating point gives slightly more than 0.2 for 10.3 - 10.1, so the exact results need
// rounding. An empty count gives null, whereas '0' is a real count.
it.each([
  ['10.3', 0.2],
  ['8.1', -2],
  ['10.1', 0],
  ['0', -10.1],
  ['', null],
])('with 10.1 in the book, a count of "%s" differs by %s', (actualQty, difference) => {
  expect(differenceOf({ ...LINE, actualQty })).toBe(difference)
})

it('says how many products have more or less than the book says', () => {
  // 10.3 and 11 exceed 10.1, and 8.1 falls short; the empty count and the equal one belong to
  // neither group.
  const lines = ['10.3', '11', '8.1', '', '10.1'].map((actualQty) => ({ ...LINE, actualQty }))
  expect(differencesText(lines)).toBe('盘盈 2 项 · 盘亏 1 项')
})

it.each<[string, Partial<CountLine>, string]>([
  ['takes over its stock', {}, '600'],
  ['keeps a typed count', { actualQty: '9', isTyped: true }, '9'],
  ['keeps a typed count that equals the stock in the book', { isTyped: true }, '10.1'],
  ['fills in an emptied count', { actualQty: '', isTyped: true }, '600'],
])('when the user chooses another product, %s', (_, change, actualQty) => {
  const line = { ...LINE, ...change }
  expect({ ...line, ...stockOf(PEPPERS, line) }).toMatchObject({ bookQty: 600, actualQty })
})

// In the last case the book stock of -3 is filled in as the count, so the error appears without
// any typing.
it.each<[string, CountLine[]]>([
  ['', [LINE, { ...LINE, actualQty: '0' }]],
  ['先带入账面库存或添加一行', []],
  ['有明细还没选商品', [LINE, { ...newLine(), actualQty: '5' }]],
  ['请填写实盘库存数量', [LINE, { ...LINE, actualQty: '' }]],
  ['数量不能为负数', [lineOf({ productId: 7, bookQty: -3 })]],
])('reports the error "%s"', (message, lines) => {
  expect(validate({ ...newCheck(), lines }, CHECK_RULES).message ?? '').toBe(message)
})

it('sends quantities as numbers', () => {
  expect(checkBody({ ...newCheck(), lines: [LINE] }).items).toEqual([
    { productId: 7, bookQty: 10.1, actualQty: 10.1, diffReason: null },
  ])
})
