/*
 * Checks the rules, patches, totals and request body of the form for recording a deal, without a
 * page. Two complete deals, one with a buyer who has an account and one without, serve as the
 * base, and the tests change a few fields of them. The patches are compared whole where it matters
 * which fields they leave alone.
 */
import { expect, it } from 'vitest'
import type { TradeUnit } from '@/api/catalogue'
import type { MyProductRow } from '@/api/products'
import { validate } from '@/core/form/validators'
import { dayAfter } from '@/core/format/days'
import {
  EVIDENCE_RULES,
  evidenceBody,
  type EvidenceForm,
  firstUnitOf,
  patchForBuyer,
  patchForPayType,
  patchForProduct,
  NEW_EVIDENCE,
  totalOf,
} from './form'

const JIN: TradeUnit = { unitId: 1, unitName: '斤' }
const KG: TradeUnit = { unitId: 2, unitName: '公斤' }
const BOX: TradeUnit = { unitId: 4, unitName: '箱' }

/**
 * A valid deal. The spaces around the product name are intended: the request body must come
 * without them.
 */
const DEAL: EvidenceForm = {
  ...NEW_EVIDENCE,
  buyer: { tenantCode: '100204' },
  categoryId: 10010101,
  productName: ' 大白菜 ',
  quantity: '1200',
  unitId: 1,
  unitPrice: '0.55',
}
const WALK_IN: EvidenceForm = { ...DEAL, walkIn: true, buyerName: '老周', buyerPhone: '13800000000' }

// Several rows break more than one rule, which fixes the order of the messages: without a buyer
// and a category, the buyer is asked for first. A price of 0 passes but a quantity of 0 doesn't.
// '1e999' is too large for a number and must not count as a quantity.
it.each<[string, EvidenceForm, Partial<EvidenceForm>]>([
  ['', DEAL, {}],
  ['', DEAL, { unitPrice: '0' }],
  ['', WALK_IN, { buyer: null }],
  ['散客单必须填写买方名称', WALK_IN, { buyerName: ' ', buyerPhone: '' }],
  ['散客单必须填写电话', WALK_IN, { buyerPhone: '' }],
  ['散客手机号格式不正确（11 位）', WALK_IN, { buyerPhone: '1380000000' }],
  ['请选择买方企业', DEAL, { buyer: null, categoryId: null }],
  ['请选择成交品类', DEAL, { categoryId: null, productName: '' }],
  ['请填写成交品种', DEAL, { productName: ' ', unitId: null }],
  ['请选择成交单位', DEAL, { unitId: null, quantity: '' }],
  ['请填写成交数量', DEAL, { quantity: '0', unitPrice: '' }],
  ['请填写成交数量', DEAL, { quantity: '1e999' }],
  ['请填写成交单价', DEAL, { unitPrice: '' }],
  ['请填写成交单价', DEAL, { unitPrice: '-' }],
  ['赊账请选择到期日', DEAL, { payType: 5 }],
])('checks the form: "%s"', (message, deal, change) => {
  expect(validate({ ...deal, ...change }, EVIDENCE_RULES).message).toBe(message)
})

it('assumes that buyers without an account have paid, unless they buy on credit', () => {
  expect(patchForBuyer(DEAL, true)).toEqual({ walkIn: true, paidOnSpot: true })
  expect(patchForBuyer({ ...DEAL, payType: 5 }, true)).toEqual({ walkIn: true, paidOnSpot: false })
  // Going back to a buyer with an account clears the typed name and phone, but keeps the company
  // chosen earlier.
  expect({ ...WALK_IN, ...patchForBuyer(WALK_IN, false) }).toMatchObject({ ...DEAL, buyerName: '', buyerPhone: '' })
})

it('gives thirty days of credit, unless the user has chosen a day', () => {
  expect(patchForPayType(WALK_IN, 5)).toEqual({ payType: 5, paidOnSpot: false, creditDueDate: dayAfter(30) })
  // A day that is already set wins over the thirty days.
  expect(patchForPayType({ ...DEAL, creditDueDate: '2027-03-01' }, 5).creditDueDate).toBe('2027-03-01')
  expect(patchForPayType(DEAL, 2)).toEqual({ payType: 2 })
})

// 筐 is not among the units passed below, so neither unit nor price is taken. Without any unit the
// price is taken, rounded from 3.456 to 3.46. A price of 0 or null is left out, but the unit still
// is filled in.
it.each<[Partial<MyProductRow>, Partial<EvidenceForm>]>([
  [
    { unit: '斤', listPrice: '0.50' },
    { unitId: 1, unitPrice: '0.5' },
  ],
  [{ unit: '筐', listPrice: 100 }, {}],
  [{ unit: '斤', listPrice: 0 }, { unitId: 1 }],
  [{ unit: undefined, listPrice: 3.456 }, { unitPrice: '3.46' }],
  [
    { unit: '公斤', listPrice: null as never, categoryId: 7 },
    { unitId: 2, categoryId: 7 },
  ],
])('fills in from %o: %o', (product, taken) => {
  expect(patchForProduct({ id: 1, variety: '大白菜', ...product }, [JIN, KG])).toEqual({
    productName: '大白菜',
    ...taken,
  })
})

// The checks go down the order of preference: the unit marked as default, then 斤, then 公斤, then
// the first in the list. The marked unit comes last in its list, so position can't explain the
// result.
it('starts with the default unit', () => {
  expect(firstUnitOf([BOX, KG, JIN, { ...BOX, isDefault: 1 }])?.isDefault).toBe(1)
  expect(firstUnitOf([BOX, KG, JIN])).toBe(JIN)
  expect(firstUnitOf([BOX, KG])).toBe(KG)
  expect(firstUnitOf([BOX])).toBe(BOX)
  expect(firstUnitOf([])).toBeUndefined()
})

it('rounds the price of the goods to the cent before it adds the other charges', () => {
  // 22.5 × 0.59 = 13.275 becomes 13.28, and 10 for freight makes 23.28.
  expect(totalOf({ ...DEAL, quantity: '22.5', unitPrice: '0.59', freightAmount: '10' })).toBe(23.28)
})

it('sends typed values, and leaves out empty ones', () => {
  // toEqual treats undefined fields as absent, so the site, the due date and the remark need not
  // be listed here.
  expect(evidenceBody(DEAL, 'evidence-1')).toEqual({
    requestId: 'evidence-1',
    buyerType: 1,
    buyerTenantCode: '100204',
    tradeMode: 1,
    payType: 1,
    payTiming: 3,
    invoiceIncluded: 0,
    deliveryType: 1,
    freightAmount: 0,
    items: [{ productName: '大白菜', categoryId: 10010101, unitId: 1, quantity: 1200, unitPrice: 0.55 }],
  })
  // Payment on the spot replaces the form's own payment time: 3 becomes 1.
  expect(evidenceBody({ ...WALK_IN, paidOnSpot: true, freightAmount: '20.5' }, '')).toMatchObject({
    buyerType: 2,
    buyerPhone: '13800000000',
    payTiming: 1,
    freightAmount: 20.5,
  })
})
