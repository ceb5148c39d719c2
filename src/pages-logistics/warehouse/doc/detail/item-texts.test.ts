/*
 * Pins the exact wording of a document item's quantity and tags, one table for each function.
 */
import { expect, it } from 'vitest'
import { itemQuantityText, itemTags } from './item-texts'

const TONS = { quantity: 2, unitName: '吨', ratio: 2000, baseQuantity: 4000 }

// A quantity of 0 is a real value and wins over the planned 8, while an empty actual count drops
// the arrow and what follows it. Of the two rows with the plain `TONS`, only the inbound one
// spells out 2 × 2000 = 4000.
it.each([
  ['inbound', TONS, '2吨（1吨=2000斤）= 4000 斤'],
  ['outbound', TONS, '2 吨'],
  ['inbound', { ...TONS, ratio: null }, '2 吨'],
  ['inbound', { quantity: '500.50', unitName: '斤', ratio: 1, baseQuantity: 500.5 }, '500.5 斤'],
  ['inbound', { quantity: 0, planQuantity: 8, unitName: '箱' }, '0 箱'],
  ['outbound', { planQuantity: 8 }, '8'],
  ['outbound', {}, '—'],
  ['move', { moveQuantity: 30 }, '30 斤'],
  ['stocktake', { bookQuantity: 34000, actualQuantity: 0, unitName: '斤' }, '账面 34000 → 实盘 0 斤'],
  ['stocktake', { bookQuantity: null, actualQuantity: '' }, '账面 0 斤'],
] as const)('shows the quantity on a document: %s %j', (type, item, text) => {
  expect(itemQuantityText(type, item)).toBe(text)
})

it.each([
  [{ fromLocationNo: 'A1', toLocationNo: 'B2', lossQuantity: '10.0' }, ['货位 A1 → B2', '损耗 10 斤']],
  [{ toLocationNo: 'B2' }, ['货位 — → B2']],
  [{ locationNo: 'A1', batchNo: 'KC1', originName: '河北阜平', lossQuantity: 0 }, ['货位 A1', '批次 KC1', '河北阜平']],
  [{ locationNo: '', batchNo: null }, []],
])('shows the place, batch, origin and loss of %j', (item, tags) => {
  expect(itemTags(item)).toEqual(tags)
})
