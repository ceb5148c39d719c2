/*
 * Checks which actions an order's card offers, and in which order, for the seller and the buyer.
 */
import { expect, it } from 'vitest'
import type { Order } from '@/api/orders'
import { cardActions } from './card-actions'

const SELLER = true
const BUYER = false

// The labels are joined in order, so a row also fixes the sequence: 去评价 comes before 去支付. Wording
// depends on more than the flags: with canCancel, the first row says 取消报价 and the second 取消订单. An
// order without flags or goods offers nothing.
it.each<[Partial<Order>, boolean, string]>([
  [{ status: 1, sourceType: 1, unitPrice: 3, canConfirm: true, canCancel: true }, SELLER, '去确认 取消报价'],
  [{ status: 1, sourceType: 4, canConfirm: true, canCancel: true }, SELLER, '去确认 取消订单'],
  [{ status: 1, sourceType: 1, unitPrice: 0 }, SELLER, '去报价'],
  [{ status: 2, productId: 2001, canCancel: true }, SELLER, '取消订单'],
  [{ productId: 2001, canPay: true, canCallTruck: true }, BUYER, '去支付 叫车 加入意向 再买一单'],
  [{ productId: '0', sourceType: 5, canCallTruck: true }, BUYER, '代叫车'],
  [{ sourceType: 4, productId: 2013, canBuyerConfirm: true }, BUYER, '确认本期履约 加入意向 再买一单'],
  [{ canReview: true, canPay: true }, BUYER, '去评价 去支付'],
  [{}, BUYER, ''],
])('offers the actions for %j', (order, isSeller, labels) => {
  const actions = cardActions({ id: 1, ...order }, isSeller)
  expect(actions.map(({ label }) => label).join(' ')).toBe(labels)
})
