import { expect, it } from 'vitest'
import type { Order } from '@/api/orders'
import { validate } from '@/core/form/validators'
import { afterSaleBody, type AfterSaleForm, formFrom, rulesFor, typesFor } from './form'

const ORDER: Order = { id: 4011, myRole: 'buy', paidAmount: '920' }
const REASON = '少了两把'

it.each<{ order?: Partial<Order>; typed: Partial<AfterSaleForm>; message?: string; amount?: number | null }>([
  { typed: { reason: ' \n', amount: '' }, message: '请填写原因说明' },
  { typed: { reason: REASON }, amount: 920 },
  { typed: { reason: REASON, amount: '' }, message: '请填写退款金额' },
  { typed: { reason: REASON, amount: '0.004' }, message: '请填写退款金额' },
  { typed: { reason: REASON, amount: '920.004' }, amount: 920 },
  { typed: { reason: REASON, amount: '920.01' }, message: '退款金额不能超过已付金额' },
  { typed: { reason: REASON, amount: '9999', type: '2' }, amount: null },
  { order: { paidAmount: null }, typed: { reason: REASON }, message: '请填写退款金额' },
  { order: { myRole: 'sell', paidAmount: 0 }, typed: { reason: REASON }, amount: null },
])('checks and sends $typed for $order', ({ order, typed, message = '', amount }) => {
  const about = { ...ORDER, ...order }
  const form = { ...formFrom(about), ...typed }
  expect(
    validate(
      form,
      rulesFor(() => about),
    ).message,
  ).toBe(message)
  if (!message) expect(afterSaleBody(form)).toEqual({ type: form.type, reason: REASON, amount })
})

it('offers sellers nothing but a dispute', () => {
  expect(typesFor(ORDER).map(({ label }) => label)).toEqual(['退款', '换货', '争议'])
  expect(typesFor({ ...ORDER, myRole: 'sell' }).map(({ label }) => label)).toEqual(['争议'])
})
