/*
 * Checks the rows and phrases in the panels of an order: amounts, price negotiation, trade data,
 * auction, reviews and the basis for an agreement. Row lists pass through a helper that drops
 * empty values and turns the rest into an object, so a case names just the rows a user would see.
 * As a consequence, these cases check labels and values but not the order of the rows.
 */
import { expect, it } from 'vitest'
import type { Auction } from '@/api/auctions'
import type { Order } from '@/api/orders'
import * as texts from './panel-texts'

/** What `label-rows` shows: it leaves out rows without a value. */
const shown = (rows: readonly texts.Row[]) => Object.fromEntries(rows.filter(([, value]) => value))

// In the first case the fee list replaces the freight amount, so the 0 there is ignored and 520 +
// 50 + 20 makes up the 590. Without a list, freightAmount fills the row itself. Zero discounts and
// payments give no text, and the credit period disappears at payStatus 2.
it.each<{ order: Partial<Order>; rows: object }>([
  {
    order: {
      amount: '590',
      goodsAmount: 520,
      freightAmount: 0,
      feeList: [
        { feeName: '运费', amount: 50 },
        { feeName: '装卸费', amount: '20' },
      ],
    },
    rows: { 订单总价: '￥590.00', 货款: '￥520.00', 运费: '￥50.00', 装卸费: '￥20.00' },
  },
  { order: { freightAmount: 12, discountAmount: '3.5' }, rows: { 运费: '￥12.00', 优惠: '-￥3.50' } },
  {
    order: { freightAmount: 0, discountAmount: 0, payStatusText: '未付款', paidAmount: 0 },
    rows: { 付款状态: '未付款' },
  },
  {
    order: { payStatusText: '部分付款', paidAmount: 100, refundStatusText: '退款中', refundAmount: 20 },
    rows: { 付款状态: '部分付款 · 已付 ￥100.00 · 退款中 ￥20.00' },
  },
  { order: { isCredit: 1, payStatus: 0 }, rows: { 账期: '未定' } },
  {
    order: { isCredit: 1, payStatus: 1, creditDays: 10, creditDueDate: '2027-01-04' },
    rows: { 账期: '10 天 · 到期 2027-01-04' },
  },
  { order: { isCredit: 1, payStatus: 2, creditDays: 10 }, rows: {} },
])('lists the amounts of $order', ({ order, rows }) => {
  expect(shown(texts.amountRows({ id: 1, ...order }))).toEqual(rows)
})

// With no proposer given, the price counts as the buyer's, so the seller is the one to confirm.
it.each<{ order: Partial<Order>; buyer: string; seller: string }>([
  { order: {}, buyer: '当前价格由你提出，待卖方确认', seller: '当前价格由买方提出，待你确认' },
  {
    order: { priceProposedByText: '卖方' },
    buyer: '当前价格由卖方提出，待你确认',
    seller: '当前价格由你提出，待买方确认',
  },
])('says who has named the price of $order', ({ order, buyer, seller }) => {
  expect(texts.priceTurnText({ id: 1, ...order, myRole: 'buy' })).toBe(buyer)
  expect(texts.priceTurnText({ id: 1, ...order, myRole: 'sell' })).toBe(seller)
})

it('counts the changes of the price', () => {
  expect(texts.priceChangesText({ id: 1, priceRevision: 0 })).toBe('尚未改价（原始报价）')
  expect(texts.priceChangesText({ id: 1, priceRevision: 2, priceChangedTime: '04:10' })).toBe(
    '已改价 2 次 · 最近 04:10',
  )
})

// Zero is a real value here: period 0 and a bid price of 0 both keep their rows. Delivery type 9
// has no text and loses its row. The last case has a bizNo but no waybill, so 订单编号 is missing,
// unlike in the case before it.
it.each<{ order: Partial<Order>; rows: object }>([
  { order: {}, rows: { 是否含票: '不含票' } },
  {
    order: { sourceType: 4, sourceNo: '9', agreementPeriodNo: 0, invoiceIncluded: 1, bidPrice: 0, deliveryType: 9 },
    rows: { 协议编号: '9', 履约期次: '第 0 期', 是否含票: '含票', 竞拍成交价: '￥0.00' },
  },
  {
    order: { myRole: 'sell', partyName: '林晓禾', bizNo: 'DD1', logistics: { waybillNo: 'YD1', carrierName: '冀运' } },
    rows: { 买方: '林晓禾', 订单编号: 'DD1', 物流方式: '冀运', 是否含票: '不含票' },
  },
  {
    order: { partyCompany: '秦记蔬菜', partyName: '秦家旺', bizNo: 'DD1', deliveryType: 3, payTiming: 1 },
    rows: { 卖方: '秦记蔬菜', 交付方式: '代运 / 物流', 付款方式: '当场结清', 是否含票: '不含票' },
  },
])('lists the data of $order', ({ order, rows }) => {
  expect(shown(texts.tradeRows({ id: 1, ...order }))).toEqual(rows)
})

// null and undefined differ: null drops the unknown rows, undefined fills them with a dash. The
// price 面议 is not empty, so it is chosen before 3.46, but it is no number and the row disappears.
// An empty dealPrice is passed over, and 3.46 is used.
it.each<{ auction: Partial<Auction> | null | undefined; bidPrice?: number; rows: object }>([
  { auction: null, bidPrice: 3.46, rows: { 成交价: '￥3.46' } },
  {
    auction: undefined,
    bidPrice: 3.46,
    rows: { 起拍价: '—', 加价幅度: '—', 出价轮次: '—', 参与人数: '—', 成交价: '￥3.46' },
  },
  {
    auction: { startPrice: 3.3, stepPrice: '0.02', bidRound: 0, bidderCount: 2, currentPrice: 3.5 },
    rows: { 起拍价: '￥3.30', 加价幅度: '￥0.02', 出价轮次: '0 次', 参与人数: '2 家', 成交价: '￥3.50' },
  },
  { auction: { dealPrice: '面议', currentPrice: 3.5 }, bidPrice: 3.46, rows: {} },
  { auction: { dealPrice: '', startPrice: '待定' }, bidPrice: 3.46, rows: { 成交价: '￥3.46' } },
])('lists what is known of $auction', ({ auction, bidPrice, rows }) => {
  // The && hands null and undefined on unchanged; spreading them into an object would erase the
  // difference under test.
  expect(shown(texts.bidRows({ id: 1, bidPrice }, auction && { id: 2, ...auction }))).toEqual(rows)
})

// Winning and being rejected each outrank leading. A hidden company stays anonymous even when its
// name was delivered.
it('describes bids and reviewers, even if little is known of them', () => {
  expect(texts.bidFlag({ id: 1, isLeading: 1, isWinner: 1 })).toBe('中标')
  expect(texts.bidFlag({ id: 1, isLeading: 1, isRejected: 1 })).toBe('已失效')
  expect(texts.bidFlag({ id: 1, isLeading: 1 })).toBe('领先')
  expect(texts.bidderText({ id: 1, seqNo: 2, createTime: '10:52' })).toBe('出价方 · 第 2 次 · 10:52')
  expect(texts.reviewerText({ buyerCompanyHidden: true, buyerCompany: '禾汀鲜配' })).toBe('对方评价 · 匿名')
  expect(texts.reviewerText({ reviewerRoleText: '买方评价', buyerCompany: '禾汀鲜配' })).toBe('买方评价 · 禾汀鲜配')
  expect(texts.reviewerText({})).toBe('对方评价')
})

it('bases an agreement on the product, else on the purchase demand, else on the order', () => {
  const order = { id: 1, agreementProductId: 2, agreementPurchaseId: 3 }
  expect(texts.agreementSource(order)).toMatchObject({ source: 'product', id: 2 })
  expect(texts.agreementSource({ ...order, agreementProductId: undefined })).toMatchObject({
    source: 'purchase',
    id: 3,
  })
  expect(texts.agreementSource({ id: 1 })).toMatchObject({ source: 'order', id: 1 })
})
