/*
 * Checks the rows and hints of a pending order as plain data, without rendering a page. Rows are
 * compared as an object keyed by label, so the order of rows is not tested and a repeated label
 * keeps its last value. That is why the freight appears once, though quoteRows and costRows both
 * return it.
 */
import { expect, it } from 'vitest'
import type { Order } from '@/api/orders'
import { changedTiming, costRows, partyRows, quoteRows, requestRows, statusHint, timingHint } from './pending-texts'

/**
 * unitRatio is the weight of a unit in kilograms, 0.5 for 斤. 2000 × 1.1 gives the 2200 of the
 * first case.
 */
const CARROTS = { variety: '胡萝卜', unitPrice: 1.1, unit: '斤', unitRatio: 0.5, quantity: 2000 }
const BUYER = { nickName: '林晓禾', phone: '13800000002' }

/** What the page shows: it leaves out rows without a value. */
const shown = (rows: ReturnType<typeof costRows>) => Object.fromEntries(rows.filter(([, value]) => value))

// A box of 10 kg for 52 costs 5.2 a kilogram, thus 2.60 for a 斤. Two items show only their count,
// as no single price fits them. A fee list takes the place of the freight row, and its entry
// without name and amount is left out.
it.each<{ order: Partial<Order>; rows: object }>([
  {
    order: { items: [CARROTS], goodsAmount: 2200, freightAmount: 0 },
    rows: {
      供应商报价: '￥1.10 /斤',
      采购数量: '2000斤',
      '单价*数量': '￥1.10 × 2000 斤',
      货款: '￥2,200.00',
      运费: '含运费',
      是否含票: '不含票',
    },
  },
  {
    order: { items: [{ ...CARROTS, unitPrice: 52, unit: '箱', unitRatio: 10, quantity: '2.084' }], invoiceIncluded: 1 },
    rows: {
      供应商报价: '￥52.00 /箱',
      采购数量: '2.084箱',
      '单价*数量': '￥52.00 × 2.084 箱',
      折合: '≈2.60 元/斤',
      货款: '—',
      运费: '含运费',
      是否含票: '含票',
    },
  },
  {
    order: { items: [CARROTS, CARROTS], freightAmount: 1080, goodsAmount: 4400 },
    rows: { 采购数量: '2 项明细', 货款: '￥4,400.00', 运费: '￥1080.00', 是否含票: '不含票' },
  },
  {
    order: { items: [], freightAmount: 30, feeList: [{ feeName: '装卸费', amount: 30 }, { feeName: '' }] },
    rows: { 货款: '—', 装卸费: '￥30.00', 是否含票: '不含票' },
  },
])('lists the costs of $order', ({ order, rows }) => {
  expect(shown([...quoteRows({ id: 1, ...order }), ...costRows({ id: 1, ...order })])).toEqual(rows)
})

it('shows each side the other one, and the address for the goods', () => {
  const order: Order = {
    id: 1,
    partyName: '秦家旺',
    partyPhone: '13800000001',
    receiverCompany: '禾汀鲜配',
    orderTypeText: '报价成交',
    sourceType: 2,
    sourceNo: '3107',
    payTiming: 1,
    deliveryAddr: 'B12',
    isCredit: 1,
    creditDueDate: '2027-01-31',
  }
  // On a bought order the contact is the signed-in user. payTiming 1 has no label, so the row
  // shows a dash.
  expect(shown([...requestRows(order, BUYER), ...partyRows(order)])).toEqual({
    报价成交: '报价单号 3107',
    企业: '禾汀鲜配',
    联系人: '林晓禾 13800000002',
    收货地址: 'B12',
    付款方式: '—',
    账期: '未定 · 到期 2027-01-31',
    供应商: '秦家旺',
  })
  // The same order from the seller's side: the contact is now the partner, the missing source
  // number becomes a dash, and 付款方式 disappears because of canConfirm.
  const sold: Order = { ...order, myRole: 'sell', canConfirm: true, sourceNo: '', deliveryType: 1 }
  expect(shown([...requestRows(sold, BUYER), ...partyRows(sold)])).toEqual({
    报价成交: '—',
    联系人: '秦家旺 13800000001',
    自提地址: 'B12',
    账期: '未定 · 到期 2027-01-31',
    采购商: '秦家旺',
  })
})

// Choosing what the buyer chose sends nothing, and neither does a choice without canConfirm. If
// the buyer's choice is absent, 3 still counts as a change and the hint shows a dash.
it.each<{ order: Partial<Order>; chosen?: number; sent?: number; hint: string }>([
  { order: { payTiming: 2 }, hint: '确认前可改，以最后确认的一方为准' },
  { order: { payTiming: 2 }, chosen: 2, hint: '确认前可改，以最后确认的一方为准' },
  { order: { payTiming: 2 }, chosen: 3, sent: 3, hint: '买家报价时选择的是「卖方确认后付款」，确认后以你选的为准' },
  { order: {}, chosen: 3, sent: 3, hint: '买家报价时选择的是「—」，确认后以你选的为准' },
  { order: { payTiming: 2, canConfirm: false }, chosen: 3, hint: '确认前可改，以最后确认的一方为准' },
])('sends $sent as the time of payment of $order if the seller has chosen $chosen', ({ order, chosen, sent, hint }) => {
  // canConfirm comes before the spread so that a case can switch it off, as the last one does.
  const whole = { id: 1, canConfirm: true, ...order }
  expect(changedTiming(whole, chosen)).toBe(sent)
  expect(timingHint(whole, chosen)).toBe(hint)
})

it('says what happens next only while the order is pending', () => {
  expect(statusHint({ id: 1, status: 1, myRole: 'sell' })).toBe('确认后订单正式成交，买方按约定付款')
  expect(statusHint({ id: 1, status: 1 })).toBe('等待商户确认；不想继续可取消报价')
  // The hint for a quote begins with the same words but ends differently, hence toMatch. In the
  // next line the status outweighs canConfirmQuote.
  expect(statusHint({ id: 1, status: 1, canConfirmQuote: true })).toMatch('确认后订单正式成交')
  expect(statusHint({ id: 1, status: 2, canConfirmQuote: true })).toBe('')
})
