import { expect, it } from 'vitest'
import { validate } from '@/core/form/validators'
import { formFrom, PRODUCT_RULES, productFields } from './form'

it.each([
  ['  ', '斤', '请填商品名称'],
  ['甜玉米', '', '请填计量单位'],
])('refuses a product named "%s" in "%s"', (productName, unit, message) => {
  expect(validate({ ...formFrom(), productName, unit }, PRODUCT_RULES)).toMatchObject({ message })
})

it('switches on what has no state, and never sends a code that is given', () => {
  const form = formFrom({ id: 1, productCode: 'YM001', productName: ' 甜玉米 ', unit: '斤' })
  const sent = productFields(form)
  expect(sent).toMatchObject({ productName: '甜玉米', unit: '斤', status: '0' })
  expect(sent).not.toHaveProperty('productCode')
})
