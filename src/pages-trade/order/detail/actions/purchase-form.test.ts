/*
 * Checks the path of a purchase order through its form: from the stored order to editable fields,
 * then to the request body, plus the units on offer and the cost estimate. The cases share one
 * order at 0.55, while the listing asks 0.56, so a mix-up of the two prices shows. Each case
 * builds its own listing or form from these constants.
 */
import { expect, it } from 'vitest'
import type { ListingDetail } from '@/api/products'
import { connectDemo } from '../../../../../tests/demo'
import { estimateText, formFrom, orderTermsBody, unitsOf } from './purchase-form'

const line = { productId: 2001, unitId: 2, unit: '斤', unitPrice: 0.55, quantity: '1000.000' }
const order = { id: 4001, items: [line], freightAmount: 30, payTiming: 3 }

it('sends a single freight amount as a charge, and none if the user removes it', async () => {
  connectDemo('02')
  const form = formFrom(order)
  // toEqual ignores keys that are undefined, so the empty address and remark pass unnoticed, but a
  // leaked acceptedPrice would fail.
  expect(await orderTermsBody(4001, form)).toEqual({
    orderId: 4001,
    unitId: '2',
    quantity: 1000,
    freightAmount: 30,
    feeList: [{ feeItemId: 'FREIGHT', amount: 30 }],
    payTiming: 3,
    invoiceIncluded: 0,
  })
  expect(await orderTermsBody(4001, { ...form, fees: [] })).toMatchObject({ freightAmount: 0, feeList: [] })
})

const base = { unitId: 2, unitName: '斤', isBase: 1, ratio: 0.5, price: 0.56 }
const box = { unitId: 5, unitName: '箱', ratio: 15 }

// 16.8 follows from the listing's price, 0.56 / 0.5 × 15; the agreed 0.55 would give 16.5.
it.each([
  { name: 'the agreed price for its own unit, and one by weight for others', units: [base, box], prices: [0.55, 16.8] },
  { name: 'no price for a unit of unknown weight', units: [base, { ...box, ratio: null }], prices: [0.55, null] },
  {
    name: 'its own unit, also when that is not sold any more',
    units: [{ ...base, isSale: 0 }, box],
    prices: [0.55, 16.8],
  },
  { name: 'its own unit before the listing is known', units: undefined, prices: [0.55] },
])('offers $name', ({ units, prices }) => {
  const listing = units && ({ id: 2001, listPrice: 0.56, baseUnitRatio: 0.5, units } as ListingDetail)
  expect(unitsOf(order, listing ?? null).map(({ price }) => price)).toEqual(prices)
})

// 22.5 × 0.59 is 13.275 and must round up to 13.28.
it.each([
  ['22.5', 0.59, [], '货款预计 ￥13.28（22.5 × ￥0.59），最终以保存后为准'],
  ['10', 2, [{ amount: '30' }, { amount: '' }], '货款预计 ￥20.00（10 × ￥2.00） + 运费 ￥30.00，最终以保存后为准'],
  ['', 2, [], ''],
  ['10', null, [], ''],
])('estimates %s at %s with %o: "%s"', (quantity, price, fees, text) => {
  expect(estimateText(quantity, price, fees)).toBe(text)
})
