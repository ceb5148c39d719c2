/*
 * Checks the text for a product's tax category: which name is used, and how the different
 * notations of a rate are read.
 */
import { expect, it } from 'vitest'
import { taxCategoryText } from './tax-category'

it.each([
  [0.09, '9%'],
  [9, '9%'],
  ['9%', '9%'],
  [' 9 % ', '9%'],
  [0.135, '13.5%'],
  ['0.5%', '0.5%'],
  [1, '1%'],
  [undefined, '0%'],
  ['免税', '0%'],
])('shows a tax rate of %j as %s', (taxRate, text) => {
  // Only numbers below 1 without a percent sign count as shares, so 1 reads 1% and '0.5%' stays
  // 0.5%.
  expect(taxCategoryText({ spmc: '蔬菜', taxRate })).toBe(`蔬菜 ${text}`)
})

it.each([
  [{ spmc: '蔬菜', spbmjc: '菜', productName: '菠菜' }, '蔬菜 0%'],
  [{ spmc: '', spbmjc: '菜', productName: '菠菜' }, '菜 0%'],
  [{ productName: '菠菜', taxRate: 9 }, '菠菜 9%'],
  [{ taxRate: 9 }, '未关联'],
  [{ spmc: '未关联', taxRate: 9 }, '未关联'],
])('shows %j as %s', (product, text) => {
  // Without a name, the rate is left out too.
  expect(taxCategoryText(product)).toBe(text)
})
