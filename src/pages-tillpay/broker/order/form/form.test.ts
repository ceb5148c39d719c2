/*
 * Checks the way of an order through the form and back: `formFrom` turns it into text fields,
 * `ORDER_RULES` judges them and `orderBody` builds the request. One order with two products serves
 * most of the cases.
 */
import { describe, expect, it } from 'vitest'
import type { TillpayOrder } from '@/api/tillpay-orders'
import { validate } from '@/core/form/validators'
import { formFrom, lossQuestion, newOrder, ORDER_RULES, orderBody } from './form'

const SPINACH = { productCode: 'SP1', productName: '菠菜', unit: 'kg' }
const order: TillpayOrder = {
  id: '9007199254740993',
  farmerUserId: 103,
  farmerName: '葛长顺',
  farmerPhoneMasked: '138****0003',
  purchaseTime: '2026-12-18T03:48:05',
  transactionLocation: '村东地头',
  items: [
    { ...SPINACH, quantity: 326.5, unitPrice: 250 },
    { productCode: 'SP2', productName: '油麦菜', quantity: 1, unitPrice: 100 },
  ],
  attachments: [{ id: 7, fileUrl: '/磅单.pdf', fileName: '磅单.pdf', fileSize: 2048 }],
}

describe('editing an order', () => {
  it('fills in the form, and sends the same values back', () => {
    // The product list has a newer name for the same code, and that one wins over the name in the
    // order.
    const form = formFrom(order, [{ id: 1, ...SPINACH, productName: '大叶菠菜' }])
    expect(form).toMatchObject({ phone: '138****0003', goods: '大叶菠菜', quantity: '326.5', unitPrice: '2.50' })
    // The price arrives as 250 fen, is shown as 2.50 and goes out as 2.5 yuan.
    expect(orderBody(form)).toEqual({
      farmerUserId: 103,
      productCode: 'SP1',
      quantity: 326.5,
      unitPrice: 2.5,
      purchaseTime: '2026-12-18 03:48:05',
      transactionLocation: '村东地头',
      attachmentUrls: ['/磅单.pdf'],
      remark: undefined,
    })
  })

  it('leaves fields empty that the order does not have', () => {
    const { date } = newOrder()
    const nothing = {
      phone: '',
      farmer: null,
      place: '',
      goods: '',
      product: null,
      quantity: '',
      unitPrice: '',
      files: [],
    }
    // A time without seconds is too short to be used, so the date of a new order remains.
    expect(formFrom({ id: 1, purchaseTime: '2026-12-18 03:48' }, [])).toMatchObject({ date, ...nothing })
  })

  it('names the products that would be lost', () => {
    expect(lossQuestion(order.items)!.content).toContain('2种商品：菠菜、油麦菜。')
    expect(lossQuestion([SPINACH])).toBeUndefined()
  })
})

it.each([
  [{ farmer: null }, '请选择农户'],
  [{ product: null }, '请选择商品'],
  [{ quantity: '0' }, '请输入采购数量'],
  [{ unitPrice: '' }, '请输入采购单价'],
  [{ place: '  ' }, '请输入交易地点'],
  [{ product: null, place: '' }, '请选择商品'],
  [{}, ''],
])('for %o, shows the error "%s"', (change, message) => {
  // If several fields are wrong, the message is that of the first rule: the product comes before
  // the place.
  expect(validate({ ...formFrom(order, []), ...change }, ORDER_RULES).message).toBe(message)
})
