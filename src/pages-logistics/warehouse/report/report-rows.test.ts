/*
 * Checks how report rows are grouped, added up and sorted, including rows without a name, a date
 * or a usable number.
 */
import { expect, it } from 'vitest'
import { dayTotals, goodsTotals } from './report-rows'

it('adds up the stock of each product, the largest first', () => {
  const rows = [
    { cargoName: '鸭梨', baseQuantity: 100 },
    { cargoName: '苹果', baseQuantity: 0.1 },
    { baseQuantity: 100 },
    { cargoName: '苹果', baseQuantity: '200.2' },
    { cargoName: '大蒜', baseQuantity: 'x' },
  ]
  // 0.1 and '200.2' add up to 200.3, and 'x' counts as 0. The two totals of 100 keep the order of
  // the rows.
  expect(goodsTotals(rows)).toEqual([
    { id: '苹果', quantity: 200.3 },
    { id: '鸭梨', quantity: 100 },
    { id: '', quantity: 100 },
    { id: '大蒜', quantity: 0 },
  ])
})

it('adds up the quantities of each day, the latest first', () => {
  const rows = [
    { statDate: '2026-12-29', inQuantity: 300, outQuantity: null },
    { statDate: '2026-12-30 04:00:00', inQuantity: 10, outQuantity: 20 },
    { inQuantity: 5 },
    { statDate: '2026-12-30T15:00:00', inQuantity: 1, outQuantity: 2 },
  ]
  // Only the first ten characters of a date count, so both notations of 2026-12-30 share a group:
  // 10 + 1 came.
  expect(dayTotals(rows)).toEqual([
    { id: '2026-12-30', came: 11, left: 22 },
    { id: '2026-12-29', came: 300, left: 0 },
    { id: '', came: 5, left: 0 },
  ])
})
