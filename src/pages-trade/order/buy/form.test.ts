import { expect, it } from 'vitest'
import type { ListingDetail, SaleUnit } from '@/api/products'
import { formFrom, minQuantity, orderBody, supplyHint, totalOf, unitsOf } from './form'

const JIN: SaleUnit = { unitId: 1, unitName: '斤', isBase: 1, ratio: 0.5 }
const BOX: SaleUnit = { unitId: 4, unitName: '箱', isBase: 0, ratio: 12 }
const CABBAGE: ListingDetail = { id: 2001, variety: '大白菜', unit: '斤', units: [BOX, JIN] }

it.each<{ listing: Partial<ListingDetail>; unit: SaleUnit; least: string }>([
  { listing: { minQtyKg: 25 }, unit: JIN, least: '50' },
  { listing: { minQtyKg: '25' }, unit: BOX, least: '2.084' },
  { listing: { minQtyKg: 2.1 }, unit: { ...BOX, ratio: 0.3 }, least: '7' }, // 2.1 / 0.3 is 7.000000000000001
  { listing: { minQtyKg: 25, minQty: 60 }, unit: { ...JIN, ratio: undefined }, least: '25' },
  { listing: { minQtyKg: null, minQty: '60.50' }, unit: JIN, least: '60.5' },
  { listing: { minQty: 60 }, unit: BOX, least: '' },
  { listing: { minQty: 5, minQtyUnit: '箱' }, unit: BOX, least: '5' },
  { listing: { minQty: 5, minQtyUnit: '箱' }, unit: JIN, least: '' },
  { listing: { minQty: 0 }, unit: JIN, least: '' },
])('starts with a quantity of $least if the minimum is $listing', ({ listing, unit, least }) => {
  expect(minQuantity({ ...CABBAGE, ...listing }, unit)).toBe(least)
})

it('starts with the base unit, else with the first one on sale', () => {
  expect(formFrom(CABBAGE).unitId).toBe('1')
  const units = [{ ...JIN, isSale: 0 }, { ...BOX, unitId: null as never }, BOX]
  expect(unitsOf({ ...CABBAGE, units })).toEqual([BOX])
  expect(formFrom({ ...CABBAGE, units }).unitId).toBe('4')
  expect(formFrom({ ...CABBAGE, units: null })).toMatchObject({ unitId: '', quantity: '' })
})

it.each<[Partial<ListingDetail>, string]>([
  [{ remainingQuantity: '38000.50' }, '可分批供货，最多 38000.5斤'],
  [{ remainingQuantity: 0 }, ''],
  [{ remainingQuantity: 5, quantityMode: 'unlimited' }, ''],
])('says how much is available of %o: "%s"', (listing, hint) => {
  expect(supplyHint({ ...CABBAGE, ...listing })).toBe(hint)
})

const LOADING = { feeItemId: 'LOADING', feeName: '装卸费', amount: '30' }

it.each([
  { quantity: '1000', price: 0.56, fees: [LOADING], total: 590 },
  { quantity: '22.5', price: 0.59, fees: [], total: 13.28 },
  { quantity: '', price: 0.56, fees: [LOADING, { ...LOADING, amount: '' }], total: 30 },
  { quantity: '5', price: null, fees: [], total: 0 },
])('calculates $quantity at $price as $total', ({ price, total, ...typed }) => {
  expect(totalOf({ ...formFrom(CABBAGE), ...typed }, price)).toBe(total)
})

it('sends typed values, and leaves out empty ones', async () => {
  const form = { ...formFrom(CABBAGE), quantity: '12.5' }
  expect(await orderBody(form)).toEqual({ unitId: '1', quantity: 12.5, payTiming: 2, invoiceIncluded: 0 })
  expect(await orderBody({ ...form, fees: [{ ...LOADING, amount: '' }], buyerRemark: ' 走西门' })).toMatchObject({
    freightAmount: 0,
    feeList: [{ ...LOADING, amount: 0 }],
    buyerRemark: ' 走西门',
  })
})
