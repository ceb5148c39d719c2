/*
 * Checks the rules and derived values of the check form: which error is reported, what loan is
 * suggested, and what choosing an order or a warehouse changes.
 */
import { expect, it } from 'vitest'
import { validate } from '@/core/form/validators'
import { CHECK_RULES, patchForOrder, patchForWarehouse, newCheck, suggestedAmount } from './form'

/**
 * Passes every rule, so a case below can fail only by the field that it changes.
 */
const filled = { ...newCheck(), ownerName: '明珂果业', warehouseName: '4号监管库', cargoName: '皇冠梨' }

it.each([
  [{}, ''],
  [{ ownerName: ' ' }, '请填写货权人'],
  [{ warehouseName: '' }, '请填写仓库'],
  [{ cargoName: '' }, '请填写货物名称'],
  [{ contactPhone: '1380000000' }, '联系电话格式不正确（11 位手机号）'],
  [{ contactPhone: '13800000006' }, ''],
])('with %o, reports the error "%s"', (change, message) => {
  expect(validate({ ...filled, ...change }, CHECK_RULES).message).toBe(message)
})

// The share is 65%: 16750 × 0.65 = 10887.50, and 0.01 gives 0.0065, which rounds up to 0.01. Text
// without a number and negative amounts end at 0.00.
it.each([
  ['1000', '650.00'],
  ['16750', '10887.50'],
  ['0.01', '0.01'],
  ['0', '0.00'],
  ['', '0.00'],
  ['面议', '0.00'],
  [-5, '0.00'],
])('for an order of %s, suggests a loan of %s', (orderAmount, suggested) => {
  expect(suggestedAmount(orderAmount)).toBe(suggested)
})

it('fills in goods and amount from an order if it has them', () => {
  // 面议 is no number, so the order amount stays empty instead of becoming 0.
  const order = { orderNo: 'DD1', goodsName: '', amount: '面议' }
  expect(patchForOrder(order, filled)).toEqual({ orderNo: 'DD1', orderAmount: '', cargoName: '皇冠梨' })
  expect(patchForOrder(undefined, filled)).toEqual({ orderNo: '', orderAmount: '', cargoName: '皇冠梨' })
  expect(patchForOrder({ ...order, goodsName: '苹果', amount: 16750 }, filled)).toMatchObject({
    orderAmount: '16750',
    cargoName: '苹果',
  })
})

it('clears the location when another warehouse is chosen', () => {
  expect(patchForWarehouse({ whId: 6004, whName: '4号监管库' })).toMatchObject({ locationId: '', locationNo: '' })
})
