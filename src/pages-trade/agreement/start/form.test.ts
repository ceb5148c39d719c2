/*
 * Checks the form that starts an agreement, from its first values through its rules to the request
 * body. The source decides part of this: a product brings units to choose from, while a purchase
 * demand brings none and can set payment and delivery terms.
 */
import { expect, it } from 'vitest'
import { validate } from '@/core/form/validators'
import { agreementBody, rulesFor, formFrom } from './form'
import type { AgreementSource } from './source'

const product: AgreementSource = {
  kind: 'product',
  name: '西红柿',
  variety: '西红柿',
  units: [{ unitId: '1', unitName: '斤' }],
  unitName: '',
  specText: '',
  originText: '',
}
/**
 * A valid form, so that each case below fails through its own change. The product's single unit is
 * already chosen.
 */
const form = { ...formFrom(product), execPrice: '2.8', totalQty: '90000' }

// An agreement may start and end on the same day, but not end a day before it starts. If quantity
// and price are both missing, the quantity is reported first.
it.each([
  { change: {}, message: '' },
  { change: { contractUnitId: null }, message: '请选择长协的计量单位' },
  { change: { endDate: '' }, message: '请选择合约起止日' },
  { change: { startDate: '2027-01-02', endDate: '2027-01-02' }, message: '' },
  { change: { startDate: '2027-01-02', endDate: '2027-01-01' }, message: '到期日不能早于起始日' },
  { change: { totalQty: '0', execPrice: '' }, message: '请填写合约总量' },
  { change: { execPrice: '' }, message: '固定执行价模式必须填写执行价' },
  { change: { execPrice: '', agreementMode: 2 }, message: '' },
])('checks the form with $change: "$message"', ({ change, message }) => {
  expect(validate({ ...form, ...change }, rulesFor(product)).message).toBe(message)
})

it('sends empty fields as null or 0, and the unit as it was loaded', () => {
  // The unit's id stays the text '1', while typed amounts become numbers: '0.05' is sent as 0.05.
  // An empty price is null, but an empty minimum quantity is 0.
  const sent = agreementBody({ ...form, agreementMode: 3, execPrice: '', markupRatio: '0.05' }, null, 'agreement-1')
  expect(sent).toMatchObject({
    contractUnitId: '1',
    execPrice: null,
    totalQty: 90000,
    minOrderQty: 0,
    markupRatio: 0.05,
    priceFloatLimit: 0,
    deliveryAddr: null,
    sourceOrderId: null,
    absorbSourceOrder: true,
  })
})

it('needs no unit for an order or a purchase demand', () => {
  // Without units, the rules must not ask for one, or the form could never be sent. A
  // `deliveryType` of 0 is replaced by 2, while `payTiming` 3 is kept.
  const source: AgreementSource = { ...product, kind: 'purchase', units: [], payTiming: 3, deliveryType: 0 }
  const begun = formFrom(source)
  expect([begun.contractUnitId, begun.payTiming, begun.deliveryType]).toEqual([null, 3, 2])
  expect(validate({ ...begun, execPrice: '1', totalQty: '1' }, rulesFor(source)).ok).toBe(true)
})
