/*
 * Lists purchase and pending-order pages to open under given accounts, and scripts taps on them
 * together with the outcome to expect. A script finds fields and buttons by their visible labels;
 * `look` then reads the market, and its value is compared with `result`. The scripts for pending
 * orders read through `stepsOf`, so they check the amount as well as the steps, newest first.
 */
import type { Tour, Write } from '../app'
import { stepsOf } from './order-steps'

export const TOUR: Tour[] = [
  { url: '/pages-trade/order/buy?productId=2001', as: '02' },
  { url: '/pages-trade/order/buy?productId=2014', as: '01', note: '两家企业，按箱卖' },
  { url: '/pages-trade/order/buy?productId=2045', as: '02', note: '没有价格' },
  { url: '/pages-trade/order/buy?productId=2001', as: '12', note: '没有企业' },
  { url: '/pages-trade/order/pending?id=4001&view=buy', as: '02' },
  { url: '/pages-trade/order/pending?id=4001&view=sell', as: '01', note: '卖方' },
  { url: '/pages-trade/order/pending?id=4002&view=sell', as: '06', note: '来自报价' },
  { url: '/pages-trade/order/pending?id=4003&view=buy', as: '02', note: '卖方改了价' },
  { url: '/pages-trade/order/pending?id=4007&view=buy', as: '02', note: '已确认，两种货' },
]

export const WRITES: Write[] = [
  {
    url: '/pages-trade/order/buy?productId=2001',
    as: '02',
    fill: { '采购数量（斤）': '1000' },
    tap: ['提交采购单'],
    // New orders are told from the sample ones, such as 4001, by an id above 100,000. The single
    // row 560 is 1000 × 0.56, and 2 is the `payTiming` that was sent.
    look: ({ orders }) => orders.filter(({ id }) => id > 100_000).map(({ amount, payTiming }) => [amount, payTiming]),
    result: [[560, 2]],
  },
  {
    url: '/pages-trade/order/pending?id=4001&view=sell',
    as: '01',
    tap: ['确认成交', '确定'],
    look: (market) => stepsOf(market, 4001),
    result: [3360, '确认成交', '提交订单'],
  },
  {
    url: '/pages-trade/order/pending?id=4003&view=buy',
    as: '02',
    tap: ['确认成交', '确定'],
    look: (market) => stepsOf(market, 4003),
    result: [2200, '确认成交', '提交订单'],
  },
  {
    url: '/pages-trade/order/pending?id=4001&view=sell',
    as: '01',
    open: '拒绝',
    secrets: { 拒绝订单: '今天的货已订完' },
    tap: ['确定'],
    look: (market) => stepsOf(market, 4001),
    result: [3360, '拒绝订单', '提交订单'],
  },
  {
    url: '/pages-trade/order/pending?id=4003&view=buy',
    as: '02',
    open: '拒绝',
    secrets: { 拒绝这条报价: '价格太高' },
    tap: ['确定'],
    // The buyer turns down a changed price here, so the title is 拒绝报价; the seller's refusal of
    // order 4001 gives 拒绝订单.
    look: (market) => stepsOf(market, 4003),
    result: [2200, '拒绝报价', '提交订单'],
  },
  {
    url: '/pages-trade/order/pending?id=4001&view=buy',
    as: '02',
    open: '取消报价',
    secrets: { 取消报价: '食堂明天停餐' },
    tap: ['确定'],
    look: (market) => stepsOf(market, 4001),
    result: [3360, '取消订单', '提交订单'],
  },
]
