/*
 * Checks the rules and the request body of a purchase. Both tests start from one valid form, and
 * the table changes a few of its fields to provoke one message at a time.
 */
import { expect, it } from 'vitest'
import { validate } from '@/core/form/validators'
import { newLine, newPurchase, PURCHASE_RULES, type PurchaseForm, purchaseBody } from './form'

const LINE = { ...newLine(), productId: 7, productName: '青椒', unit: '斤', qty: '300', origin: '山东省潍坊市' }
/**
 * The second line has a quantity but no product. It must neither fail validation nor be sent.
 */
const FORM: PurchaseForm = { ...newPurchase(), lines: [LINE, { ...newLine(), qty: '5' }] }

// An empty message means that the form is valid. Where several things are wrong, the expected
// message also fixes the order: phone before lines, quantity before origin.
it.each<[string, Partial<PurchaseForm>]>([
  ['', {}],
  ['供应商电话格式不正确（11 位手机号）', { supplierPhone: '1380000000', lines: [newLine()] }],
  ['请先选择商品', { lines: [newLine()] }],
  ['数量要大于 0', { lines: [{ ...LINE, qty: '', origin: '' }] }],
  ['请选择产地', { lines: [{ ...LINE, origin: ' ' }] }],
])('reports the error "%s"', (message, change) => {
  expect(validate({ ...FORM, ...change }, PURCHASE_RULES).message ?? '').toBe(message)
})

it('sends only lines with a product, and an empty price as 0', () => {
  expect(purchaseBody(FORM).items).toEqual([
    { productId: 7, unit: '斤', qty: 300, unitPrice: 0, origin: '山东省潍坊市' },
  ])
})
