/*
 * Checks what the product form refuses, blank names included, and what it sends for a product that
 * was loaded.
 */
import { expect, it } from 'vitest'
import { validate } from '@/core/form/validators'
import { formFrom, PRODUCT_RULES, productBody } from './form'

it.each([
  ['  ', '斤', '请填商品名称'],
  ['甜玉米', '', '请填计量单位'],
])('rejects a product with the name "%s" and the unit "%s"', (productName, unit, message) => {
  expect(validate({ ...formFrom(), productName, unit }, PRODUCT_RULES)).toMatchObject({ message })
})

it('enables a product without a status, and never sends its code', () => {
  // The product has a code here, so its absence from the body shows that it was dropped on the
  // way.
  const form = formFrom({ id: 1, productCode: 'YM001', productName: ' 甜玉米 ', unit: '斤' })
  const sent = productBody(form)
  expect(sent).toMatchObject({ productName: '甜玉米', unit: '斤', status: '0' })
  expect(sent).not.toHaveProperty('productCode')
})
