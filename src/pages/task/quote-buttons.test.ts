/*
 * Checks which buttons quoteButtons offers for a quote, in which order, and with which view they
 * open the order. The rows combine a product or demand quote with an optional order and state just
 * the fields that the case depends on.
 */
import { expect, it } from 'vitest'
import { quoteButtons } from './quote-buttons'

const PRODUCT = { id: 1, sourceKind: 'product' }
const DEMAND = { id: 1, sourceKind: 'demand', purchaseId: 3 }
/**
 * Differs from the quote's id 1 and the purchase's id 3, so a mixed-up id is noticed in the
 * button's parameters.
 */
const ORDER = { orderId: 4 }

// The same demand quote with quoteStatus 2 and orderStatus 2 appears twice. Its maker has to send
// the goods and gets 去发货; the user who received it only gets 查看订单.
it.each([
  { quote: { ...PRODUCT, ...ORDER, quoteStatus: 1 }, buttons: '修改采购信息 查看订单' },
  { quote: { ...PRODUCT, ...ORDER, quoteStatus: 1, canConfirmQuote: true }, buttons: '修改采购信息 去确认' },
  { quote: { ...PRODUCT, quoteStatus: 1 }, buttons: '修改采购信息' },
  { quote: { ...PRODUCT, ...ORDER, quoteStatus: 2, canPay: true }, buttons: '去付款' },
  { quote: { ...PRODUCT, ...ORDER, quoteStatus: 2, canPay: false }, buttons: '查看订单' },
  { quote: { ...PRODUCT, ...ORDER, quoteStatus: 3 }, buttons: '确认收货' },
  { quote: { ...PRODUCT, quoteStatus: 6 }, buttons: '查看订单 (报价还没有关联订单)' },
  { quote: { ...DEMAND, quoteStatus: 1 }, buttons: '改报价 详情' },
  { quote: { ...DEMAND, ...ORDER, quoteStatus: 2, orderStatus: 1 }, buttons: '查看订单 详情' },
  { quote: { ...DEMAND, ...ORDER, quoteStatus: 2, orderStatus: 2 }, buttons: '去发货 详情' },
  { quote: { ...DEMAND, ...ORDER, quoteStatus: 2, orderStatus: 5 }, buttons: '查看订单 详情' },
  { quote: { ...DEMAND, quoteStatus: 3, purchaseId: undefined }, buttons: '详情 (报价缺少需求信息)' },
  { quote: { ...DEMAND, quoteStatus: 1 }, received: true, buttons: '详情' },
  { quote: { ...DEMAND, ...ORDER, quoteStatus: 2, orderStatus: 2 }, received: true, buttons: '查看订单 详情' },
])('offers "$buttons" for $quote, received: $received', ({ quote, received = false, buttons }) => {
  // An empty message counts as none, so brackets appear only where there is no page to open.
  const texts = quoteButtons(quote, received).map(({ text, missing }) => (missing ? `${text} (${missing})` : text))
  expect(texts.join(' ')).toBe(buttons)
})

it.each([
  { quote: PRODUCT, received: false, view: 'buy' },
  { quote: DEMAND, received: false, view: 'sell' },
  { quote: DEMAND, received: true, view: 'buy' },
])('opens the order of $quote with the view $view', ({ quote, received, view }) => {
  // With quoteStatus 2 there is no button for changing the quote, so the order's button comes
  // first.
  const buttons = quoteButtons({ ...quote, ...ORDER, quoteStatus: 2, orderStatus: 3 }, received)
  expect(buttons[0]).toMatchObject({ url: '/pages-trade/order/detail', params: { id: 4, view } })
})
