/*
 * Checks the arithmetic and the labels of the warehouse screens: rounding of quantities, grouping
 * of batches, names of places, and status texts of documents and leases.
 */
import { expect, it } from 'vitest'
import {
  availableTotal,
  formatDifference,
  formatWhQty,
  groupGoods,
  siteLabel,
  siteSlotLabel,
  sumQuantities,
  multiplyRatio,
} from './warehouse'
import { isStockDocOpen, leaseDemandStatusText, stockDocStatusLabel } from './warehouse-const'

// Text that isn't a number is shown unchanged. 1.0005 has to read 1.001 even if floating point
// puts 1000 times it just below 1000.5.
it.each([
  [null, '—'],
  ['', '—'],
  [0, '0'],
  ['2.50', '2.5'],
  [1.23456, '1.235'],
  [1.0005, '1.001'],
  ['若干', '若干'],
])('writes the quantity %o as %s', (quantity, text) => expect(formatWhQty(quantity)).toBe(text))

it('adds and multiplies without rounding errors', () => {
  // 2 × 2000 + 3 × 25 = 4075.
  expect(sumQuantities([multiplyRatio('2', '2000'), multiplyRatio(3, 25)])).toBe(4075)
  expect(multiplyRatio('0.1', '3')).toBe(0.3)
  expect(sumQuantities(['0.1', 0.2, '', null, '若干'])).toBe(0.3)
  // The last sum leaves a tiny positive remainder in floating point. It has to be rounded before
  // the sign is chosen, or it would read "+0".
  expect([10.3 - 10.1, -2, 0.1 + 0.2 - 0.3].map(formatDifference)).toEqual(['+0.2', '-2', '0'])
})

// The ungraded pears add up to 500 + 1500 = 2000, and the graded ones form a group of their own.
// The garlic comes in 斤 and 箱, so it has no total and shows the callback's text, whose leading 2
// sorts it after 3吨.
it('groups goods by name, spec and grade, and puts the largest number first', () => {
  const pears = { cargoName: '梨', unitName: '斤', availQuantity: 500 }
  const batches = [
    { cargoName: '苹果', unitName: '吨', availQuantity: 3 },
    pears,
    { cargoName: '蒜', unitName: '斤', availQuantity: 10 },
    { cargoName: '蒜', unitName: '箱', availQuantity: 20 },
    { ...pears, availQuantity: '1500' },
    { ...pears, qualityLevel: 2 },
  ]
  const groups = groupGoods(batches, (some) => `${some.length} 个批次`)
  expect(groups.map(({ title, qtyText }) => `${title}: ${qtyText}`)).toEqual([
    '梨: 2000斤',
    '梨 · 一级: 500斤',
    '苹果: 3吨',
    '蒜: 2 个批次',
  ])
  expect(availableTotal([{ ...pears, availQuantity: 0 }])).toBeUndefined()
})

it('names sites and storage slots', () => {
  const site = { whName: '冷库一号', locationNo: 'A01' }
  expect(siteSlotLabel(site, { locationNo: 'A01-4' })).toBe('冷库一号 · A01仓 · A01-4')
  // "3号仓" ends in 仓 already and gets no second one.
  expect([siteLabel({ locationNo: '3号仓' }), siteLabel({}), siteLabel(null)]).toEqual([
    '仓库 · 3号仓',
    '仓库 · —仓',
    '—',
  ])
})

it('shows the status of stock documents and storage demands', () => {
  expect([stockDocStatusLabel('outbound', 9), stockDocStatusLabel('move', null)]).toEqual(['9', '—'])
  expect([8, '10', 4].map((status) => isStockDocOpen('outbound', status))).toEqual([true, false, false])
  // Runs through the statuses for channel 1 first, then for channel 2, in the order of the
  // expected text.
  const demands = [1, 2].flatMap((channel) => [1, 2, '4', 6, 9].map((status) => ({ channel, status })))
  expect(demands.map(leaseDemandStatusText).join(' ')).toBe(
    '待市场方处理 已有商户接单 已关闭 已签约 — 等商户接单 已接单（待签约） 已取消 已签约 —',
  )
})
