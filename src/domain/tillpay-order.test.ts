/*
 * Checks what each page shows for an order in the farmer payment service, and what the broker can
 * do with it. Status texts and tones are tested together, because both depend on the page and on
 * the order and payment status. The rest covers the goods summary, quantities and failure reasons.
 */
import { expect, it } from 'vitest'
import {
  brokerOrderActions,
  firstGoods,
  payFailReasonText,
  tillpayOrderStatusText,
  tillpayOrderStatusTone,
  tillpayQuantityText,
} from './tillpay-order'

/**
 * These short labels reveal which texts come from the order itself and which are fixed in the
 * code.
 */
const LABELS = { orderStatusLabel: '订单', payStatusLabel: '支付' }

// Order and payment status, then the text and the tone on each page: the farmer's page, and the broker's home, list and
// detail.
it.each([
  [1, 0, '订单 go', '订单 wait', '草稿 note', '订单 wait'],
  [2, 0, '订单 bad', '订单 bad', '已驳回 bad', '订单 bad'],
  [3, 0, '订单 wait', '待农户确认 wait', '待农户确认 wait', '待农户确认 wait'],
  [4, 0, '待结算 wait', '订单 wait', '待结算 wait', '待结算 wait'],
  [4, 1, '支付中 wait', '支付中 wait', '支付中 wait', '支付中 wait'],
  [4, 2, '支付失败 bad', '支付 bad', '支付失败 bad', '支付失败 bad'],
  [4, 3, '已支付 go', '支付 go', '已支付 go', '已支付 go'],
  [5, 0, '订单 bad', '订单 bad', '订单 bad', '订单 bad'],
  [5, 1, '支付中 bad', '支付中 wait', '支付中 bad', '支付中 bad'],
  [6, 3, '订单 go', '支付 go', '订单 go', '订单 go'],
])('shows order status %i with payment status %i on each page', (orderStatus, payStatus, ...texts) => {
  const order = { ...LABELS, orderStatus, payStatus }
  // The pages must stay in the order of the columns above.
  const pages = ['farmer', 'broker-home', 'broker-list', 'broker-detail'] as const
  expect(pages.map((page) => `${tillpayOrderStatusText(order, page)} ${tillpayOrderStatusTone(order, page)}`)).toEqual(
    texts,
  )
})

// Refresh stays on offer for a paid order until its invoice status is 1 or 5, so a failed invoice
// (2) still has it. Void needs an open payment.
it.each([
  [1, 0, 0, 'edit submit'],
  [2, 0, 0, 'recreate'],
  [3, 0, 0, 'void'],
  [4, 0, 0, 'pay void'],
  [4, 1, 0, 'refresh'],
  [4, 2, 0, 'pay refresh'],
  [4, 3, 0, 'refresh receipt'],
  [4, 3, 2, 'refresh receipt'],
  [4, 3, 1, 'receipt'],
  [6, 3, 5, 'receipt'],
  [5, 0, 0, ''],
])('offers the broker at status %i, payment %i, invoice %i: %s', (orderStatus, payStatus, invoiceStatus, keys) => {
  const actions = brokerOrderActions({ orderStatus, payStatus, invoiceStatus })
  expect(actions.map(({ key }) => key).join(' ')).toBe(keys)
})

// 箱 is not among the units that the pattern knows, so the words after the name are shown as they
// are. Without such words, the name itself stands in for the quantity.
it.each([
  ['菠菜 12.34567 kg，芹菜 20kg', '菠菜', '12.346 公斤'],
  ['菠菜 326.50KG', '菠菜', '326.5 公斤'],
  ['鸡蛋 3 箱,菠菜 2斤', '鸡蛋', '3 箱'],
  ['菠菜', '菠菜', '菠菜'],
  [null, '', '—'],
])('finds the first goods of %s', (summary, name, quantityText) => {
  expect(firstGoods(summary)).toEqual({ name, quantityText })
})

it('shows quantities, and why a payment has failed', () => {
  expect([tillpayQuantityText(2.5, 'jin'), tillpayQuantityText('3', '箱')]).toEqual(['2.5 斤', '3 箱'])
  expect([payFailReasonText(' 支付失败： 户名不符'), payFailReasonText('余额不足')]).toEqual(['户名不符', '余额不足'])
})
