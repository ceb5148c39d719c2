/*
 * Checks the texts of the vehicle figures in the fixed order of their cells, with stats that leave
 * out several keys.
 */
import { expect, it } from 'vitest'
import { statCells } from './vehicle-facts'

const valuesOf = (stats: Record<string, string | number | null>) =>
  statCells({ stats }, 'CL1').map(({ value }) => value)

it('formats each figure with its own decimals, and shows 0 for missing ones', () => {
  const weights = { totalNetWeight: '509.84', totalAmount: 3058.8, avgNetWeight: 7.966 }
  expect(valuesOf({ bigWeighCount: 64, bookingCount: null, ...weights })).toEqual([
    '64',
    '0',
    '0',
    '0',
    '509.8',
    '3058.80',
    '7.97',
    '0',
    '0',
  ])
  // Cells 4 to 6 are the ones with decimals. Text that is not a number stays as it came.
  expect(valuesOf({ totalNetWeight: '约 500', avgNetWeight: '' }).slice(4, 7)).toEqual(['约 500', '0', '0'])
})
