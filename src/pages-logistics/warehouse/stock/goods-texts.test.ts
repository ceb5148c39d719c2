/*
 * Checks the search, the order and the summary texts for goods in stock, using three batches that
 * differ in ID type, unit and completeness.
 */
import { expect, it } from 'vitest'
import type { StockBatch } from '@/api/stock'
import type { OwnSite } from '@/api/warehouses'
import { findBatches, goodsTexts, latestFirst, siteStockSummary } from './goods-texts'

const apples: StockBatch = {
  stockId: 9,
  whName: '1号冷藏库',
  locationId: 21,
  locationNo: 'A01-1',
  cargoName: '苹果',
  batchNo: 'PG1230',
  originName: '山东',
  availQuantity: 1200.5,
  unitName: '斤',
}
/**
 * The IDs are strings here and numbers in the other batches, so sorting and room matching must
 * cope with both. As text, '10' would sort below 9.
 */
const pears: StockBatch = {
  stockId: '10',
  whId: 3,
  locationId: '2',
  cargoName: '鸭梨',
  availQuantity: 4,
  unitName: '箱',
}
const elsewhere: StockBatch = { stockId: 8, locationId: 7, productNo: 'P8', availQuantity: 'x', stockStatus: 2 }
const batches = [apples, pears, elsewhere]
/**
 * The room holds pears directly (2) and apples through its slot (21).
 */
const room: OwnSite = { locationId: 2, slots: [{ locationId: 21 }] }

it.each([
  ['all, the latest first', '', undefined, [pears, apples, elsewhere]],
  ['a batch by its number in small letters', ' pg12 ', undefined, [apples]],
  ['a slot', 'a01', undefined, [apples]],
  ['words that stand side by side in no batch', '鸭梨 山东', undefined, []],
  ['a room with its slots', '', room, [pears, apples]],
  ['a word in another room', 'p8', room, []],
])('finds %s', (_, keyword, site, found) => {
  expect(findBatches(latestFirst(batches), keyword, site)).toEqual(found)
})

it('counts each warehouse and slot once, and names each origin once', () => {
  const whNameOf = ({ whName, whId }: StockBatch) => whName ?? (whId ? `${whId}号库` : undefined)
  // Both apple batches share a slot and a batch number, and the pears have neither, hence 2
  // warehouses but 1 slot and 1 batch number.
  expect(goodsTexts([apples, { ...apples, originName: '陕西' }, pears], whNameOf)).toEqual({
    status: '在库',
    places: '2 个仓 · 1 个货位 · 1 个批次',
    origin: '产地 山东、陕西',
  })
  expect(goodsTexts([elsewhere], whNameOf)).toEqual({
    status: '部分出库',
    places: '0 个仓 · 0 个货位 · 0 个批次',
    origin: '',
  })
})

it.each([
  [[], '暂无货物'],
  [[apples, apples, elsewhere], '3 批 · 2401斤'],
  [[apples, pears], '2 个批次'],
])('sums up the stock of a room', (own, text) => {
  // 1200.5 + 1200.5 = 2401: the quantity 'x' adds nothing, and a batch without a unit does not
  // stop the others from sharing 斤.
  expect(siteStockSummary(own)).toBe(text)
})
