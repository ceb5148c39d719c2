/*
 * Checks the short texts in the head of an order: whom it waits for, why it ended, who carries it,
 * who receives it, and when its own status is worth showing. The cases are tables of partial
 * orders, completed with an id just before each call. Many of them expect an empty string, which
 * is how these functions say that there is nothing to show.
 */
import { expect, it } from 'vitest'
import type { Order } from '@/api/orders'
import { cancelText, carrierOf, receiverText, roleHint, shortTime, stateBesideWaybill } from './head-texts'

// An order with an agreementId follows initiatorSide alone, so priceProposedBy: 2 changes nothing
// in the fourth case. In the stall case the seller is the awaited side by price, so the buyer's
// empty text can only come from awaitsUser.
it.each<{ order: Partial<Order>; buyer: string; seller: string }>([
  { order: { status: 2 }, buyer: '', seller: '' },
  { order: { status: 1 }, buyer: '等待卖方确认，确认后订单才正式成交', seller: '' },
  {
    order: { status: 1, priceProposedBy: 2 },
    buyer: '',
    seller: '当前价格由你提出，等待买方确认后才正式成交',
  },
  {
    order: { status: 1, agreementId: 7, initiatorSide: 'A', priceProposedBy: 2 },
    buyer: '本期提货由你发起，等待卖方确认后才计入履约',
    seller: '',
  },
  { order: { status: 1, sourceType: 5, canConfirmQuote: true }, buyer: '', seller: '' }, // a deal at a stall
  { order: { status: 1, agreementId: 7 }, buyer: '', seller: '等待买方确认本期履约，确认后计入履约台账' },
])('says whom $order waits for', ({ order, buyer, seller }) => {
  expect(roleHint({ id: 1, ...order, myRole: 'buy' })).toBe(buyer)
  expect(roleHint({ id: 1, ...order, myRole: 'sell' })).toBe(seller)
})

it('says why an order was rejected or cancelled', () => {
  expect(cancelText({ id: 1, status: 6, cancelRemark: '没货了' })).toBe('拒绝理由：没货了')
  expect(cancelText({ id: 1, status: 5, cancelRemark: '改菜单' })).toBe('取消原因：改菜单')
})

// The carrier's name wins over driver and plate. Without a waybill number the result is empty,
// even if a driver is known.
it.each<{ logistics: Order['logistics']; carrier: string }>([
  { logistics: { waybillNo: 'YD1', carrierName: '冀运', driverName: '马振川' }, carrier: '冀运' },
  { logistics: { waybillNo: 'YD1', driverName: '马振川', vehicleNo: '冀f12345' }, carrier: '马振川 冀F 12345' },
  { logistics: { waybillNo: 'YD1', vehicleNo: '冀F12345' }, carrier: '冀F 12345' },
  { logistics: { waybillNo: 'YD1' }, carrier: '' },
  { logistics: { driverName: '马振川' }, carrier: '' },
  { logistics: null, carrier: '' },
])('names the carrier of $logistics', ({ logistics, carrier }) => {
  expect(carrierOf({ id: 1, logistics })).toBe(carrier)
})

// An order without myRole reads as the buyer's.
it('names the receiver, and the side of the user', () => {
  const seller = { id: 1, myRole: 'sell' } as const
  expect(receiverText(seller, { toContact: '林晓禾', toPhone: '13800000002' })).toBe('林晓禾 13800000002 · 我是卖方')
  expect(receiverText({ id: 1 }, {})).toBe('我是买方')
})

// Only a full date followed by a time is cut; a bare date has no time to match and stays whole.
it.each([
  ['2026-12-31 04:30:15', '12-31 04:30'],
  ['2026-12-31T04:30', '12-31 04:30'],
  ['2026-12-31', '2026-12-31'],
  ['刚刚', '刚刚'],
  [null, ''],
])('shortens %s', (time, text) => {
  expect(shortTime(time)).toBe(text)
})

// A dispute brings the text back for status 3, which is silent otherwise.
it.each([
  { status: 1, disputed: 0, text: '状态' },
  { status: 3, disputed: 0, text: '' },
  { status: 3, disputed: 1, text: '状态' },
  { status: 4, disputed: 0, text: '' },
  { status: 5, disputed: 0, text: '状态' },
])('shows status $status (disputed: $disputed) beside that of the waybill', ({ text, ...order }) => {
  expect(stateBesideWaybill({ id: 1, ...order, statusText: '状态' })).toBe(text)
})
