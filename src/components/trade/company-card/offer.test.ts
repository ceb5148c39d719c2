/*
 * Checks the price and quantity texts of a merchant's goods, including units that can't be
 * converted to 斤.
 */
import { expect, it } from 'vitest'
import { offerPrice, offerQuantity } from './offer'

const GOODS = { productId: 1, name: '大白菜' }

// A 公斤 is 2 斤, so 10 becomes 5. A 箱 with ratio 10 holds 20 斤: 43 / 20 = 2.15. A 件 without a ratio
// keeps its own price, and a price of 0 shows neither a figure nor a unit.
it.each([
  { price: 10, unit: '公斤', text: '￥5/斤', beside: '￥10.00/公斤' },
  { price: '0.56', unit: '斤', text: '￥0.56/斤', beside: '' },
  { price: 43, unit: '箱', baseUnitRatio: 10, text: '￥2.15/斤', beside: '￥43.00/箱' },
  { price: 43, unit: '件', text: '￥43.00/件', beside: '' },
  { price: 43, unit: '', text: '￥43.00/单位', beside: '' },
  { price: 0, unit: '斤', text: '面议/', beside: '' },
])('shows $price per $unit as "$text"', ({ text, beside, ...goods }) => {
  const price = offerPrice({ ...GOODS, ...goods })
  expect([`${price.text}/${price.unit}`, price.beside]).toEqual([text, beside])
})

// Mode 2 hides the stock. Otherwise stock counts in kilograms: 12345 gives 12.3 吨, and 0 is still
// shown.
it.each([
  { minQty: 2.5, minQtyUnitName: '箱', quantityMode: 2, stock: 1, text: '起批 2.5箱 · 不限量' },
  { minQty: 0, stock: 12345, text: '现货 12.3吨' },
  { minQty: '500.0004', minQtyUnitName: '斤', stock: 0, text: '起批 500斤 · 现货 0.0吨' },
  { text: '' },
])('shows the quantity as "$text"', ({ text, ...goods }) => {
  expect(offerQuantity({ ...GOODS, ...goods })).toBe(text)
})
