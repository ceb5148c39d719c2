/*
 * Checks the order of preference: a summary that isn't empty, then the joined items, then a fixed
 * text for orders without either.
 */
import { expect, it } from 'vitest'
import { goodsText } from './goods-text'

const items = [
  { productName: '菠菜', quantity: 326.5, unit: 'kg' },
  { productName: '芹菜', quantity: 20, unit: 'kg' },
]

it.each([
  [{ goodsSummary: '菠菜等 2 种', items }, '菠菜等 2 种'],
  [{ goodsSummary: '', items }, '菠菜 326.5kg，芹菜 20kg'],
  [{ items: [] }, '查看商品明细'],
  [{}, '查看商品明细'],
])('shows %j as %s', (order, text) => {
  expect(goodsText({ id: 1, ...order })).toBe(text)
})
