/*
 * Checks the texts that describe an order: its goods, freight, whose turn it is, delivery and
 * payment. Each table passes partial orders, so its rows also fix what is shown when fields are
 * missing. The calls add an `id` where a whole order is expected.
 */
import { expect, it } from 'vitest'
import type { Order } from '@/api/orders'
import * as texts from './order-texts'

/**
 * The spaces around grade and specification and the final zero of the quantity must not reach the
 * texts.
 */
const CABBAGE = { variety: '大白菜', grade: ' 一级 ', spec: ' 棵重5斤 ', quantity: '1000.50', unit: '斤' }

// With several items, the first one gives the name and specification, and even an empty item
// counts towards the 2 种. `goodsName` stands in for a missing variety. An order with a count but
// no items shows that count as its specification.
it.each<{ order: Partial<Order>; name: string; spec: string }>([
  { order: { ...CABBAGE, itemCount: 1 }, name: '大白菜 一级', spec: '规格 棵重5斤 · 1000.5斤' },
  { order: { items: [CABBAGE, {}] }, name: '大白菜 等 2 种 一级', spec: '规格 棵重5斤 · 1000.5斤' },
  { order: { items: [{ spec: '散装' }], goodsName: '菜' }, name: '菜', spec: '规格 散装' },
  { order: { variety: '梨', quantity: 12.0004, unit: '箱' }, name: '梨', spec: '12箱' },
  { order: { goodsName: '杂菜', itemCount: 3 }, name: '杂菜 等 3 种', spec: '3 种规格' },
  { order: { items: [] }, name: '这笔订单', spec: '' },
])('shows the name and specification of $order', ({ order, name, spec }) => {
  const goods = texts.firstLineOf({ id: 1, ...order })
  expect(texts.goodsName(goods)).toBe(name)
  expect(texts.specText(goods)).toBe(spec)
})

// An amount of 0 reads differently by mode: 运费另计 for mode 1, while mode 2 without an amount gives
// 运费面议. In the last order the charges add up to 50.1 + 20.2 = 70.3, though the text names no sum.
it.each<{ order: Partial<Order>; freight: number; text: string }>([
  { order: { freightAmount: 0, freightMode: 1 }, freight: 0, text: '运费另计' },
  { order: { freightAmount: '12', freightMode: 2 }, freight: 12, text: '￥12.00' },
  { order: { freightMode: 2 }, freight: 0, text: '运费面议' },
  { order: {}, freight: 0, text: '含运费' },
  {
    order: { freightAmount: 0, feeList: [{ feeName: '运费', amount: '50.1' }, { amount: 20.2 }, {}] },
    freight: 70.3,
    text: '含运费',
  },
])('finds the freight of $order', ({ order, freight, text }) => {
  expect(texts.freightOf({ id: 1, ...order })).toBe(freight)
  expect(texts.freightText(order)).toBe(text)
})

// A flag that is false names the side to wait for, but a missing flag says nothing. With source
// type 1, an order without a price waits for the seller's quote. The total includes freight: 3360
// - 60 leaves 3300 for the goods, while 60 - 60 leaves 0, so no price has been named. At status 2
// nobody is waited for.
it.each<{ order: Partial<Order>; text: string }>([
  { order: { status: 1, myRole: 'buy', canConfirmQuote: true }, text: '待你确认' },
  { order: { status: 1, myRole: 'buy', canConfirm: false }, text: '待卖方确认' },
  { order: { status: 1, myRole: 'sell', canConfirm: false, canBuyerConfirm: false }, text: '待买方确认' },
  { order: { status: 1, myRole: 'sell' }, text: '' },
  { order: { status: 1, myRole: 'sell', sourceType: 1, unitPrice: '0.00' }, text: '待你报价' },
  { order: { status: 1, myRole: 'buy', sourceType: 1, goodsAmount: 0 }, text: '待卖方报价' },
  { order: { status: 1, myRole: 'sell', sourceType: 1, amount: 3360, freightAmount: 60 }, text: '' },
  { order: { status: 1, myRole: 'sell', sourceType: 1, amount: 60, freightAmount: 60 }, text: '待你报价' },
  { order: { status: 2, myRole: 'sell', canConfirm: false }, text: '' },
])('says whom $order waits for: "$text"', ({ order, text }) => {
  expect(texts.turnText({ id: 1, ...order })).toBe(text)
})

// Codes may come as numbers or as text; without a code both texts are a dash.
it.each([
  { code: 1, delivery: '自提', timing: '当场结清' },
  { code: '2', delivery: '配送', timing: '卖方确认后付款' },
  { code: 3, delivery: '代运 / 物流', timing: '货到付款' },
  { code: null, delivery: '—', timing: '—' },
])('describes delivery and payment for the code $code', ({ code, delivery, timing }) => {
  expect(texts.deliveryText(code)).toBe(delivery)
  expect(texts.payTimingText(code)).toBe(timing)
})
