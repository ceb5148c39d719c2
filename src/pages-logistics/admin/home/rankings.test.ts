/*
 * Checks the rows of both rankings with complete, partial and missing data, since the pages should
 * still get a name and a figure for each entry.
 */
import { expect, it } from 'vitest'
import { driverRows, merchantRows } from './rankings'

it('names merchants and drivers even if some of their data is missing', () => {
  const merchantTop = [{ name: '秦记蔬菜', merchantId: 1, amount: '1234.5' }, { merchantId: 2, amount: '—' }, {}]
  // '1234.5' gains a separator and two decimals, while '—' and a missing amount become 0.00.
  expect(merchantRows({ merchantTop })).toEqual([
    { name: '秦记蔬菜', figure: '1,234.50' },
    { name: '2', figure: '0.00' },
    { name: '未知商户', figure: '0.00' },
  ])
  const driverTop = [{ name: '段小虎', count: 11 }, { plate: '冀f5d603' }]
  expect(driverRows({ driverTop })).toEqual([
    { name: '段小虎', figure: 11 },
    { name: '未知司机 冀F 5D603', figure: 0 },
  ])
  // A list that is missing or null gives no rows.
  expect([merchantRows({}), driverRows({ driverTop: null })]).toEqual([[], []])
})
