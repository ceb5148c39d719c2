import { expect, it } from 'vitest'
import * as texts from './demand-texts'

const NOW = new Date('2026/12/31 04:30:00').getTime()
const MINUTE = 60_000

it.each([
  { deadline: NOW + (2 * 1440 + 190) * MINUTE, left: '2天3小时' },
  { deadline: '2026-12-31T06:35:59.000', left: '2小时5分' },
  { deadline: NOW + 50 * MINUTE, left: '50分钟' },
  { deadline: NOW + 30_000, left: '1分钟' },
  { deadline: '2026-12-31 04:30:00', left: '已截止' },
  { deadline: undefined, left: '长期有效' },
  { deadline: '待定', left: '长期有效' },
])('takes quotes until $deadline: $left', ({ deadline, left }) => {
  expect(texts.quoteTimeLeft(deadline, NOW)).toBe(left)
})

it.each([
  { demand: { publisherPublishCount: 7, publisherDealtCount: 3 }, rate: '43%' },
  { demand: { publisherPublishCount: 0, publisherDealtCount: 0 }, rate: '—' },
])('calculates a deal rate of $rate for $demand', ({ demand, rate }) => {
  expect(texts.dealRate({ id: 1, ...demand })).toBe(rate)
})

const MINE = { myQuoteActive: true, myQuote: { id: 2, unitPrice: 44, unit: '箱', quoteStatus: 1 } }

it.each([
  { demand: { quoteCount: 0 }, count: '还没有人报价', own: '' },
  { demand: { quoteCount: 2 }, count: '已有 2 家报价', own: '' },
  { demand: { ...MINE, quoteCount: 1 }, count: '目前只有你 1 家报价', own: '我的报价 ￥44.00/箱 · 待选' },
  {
    demand: { ...MINE, quoteCount: 3, unit: '斤', myQuote: { id: 2, unitPrice: 2.2, quoteStatus: 2 } },
    count: '共 3 家报价（含你）',
    own: '我的报价 ￥2.20/斤 · 已中标',
  },
  { demand: { ...MINE, myQuoteActive: false, quoteCount: 1 }, count: '已有 1 家报价', own: '' },
])('describes the quotes for $demand: "$count", "$own"', ({ demand, count, own }) => {
  expect(texts.quoteCountText({ id: 1, ...demand })).toBe(`${count} · 价格不公开避免互相压价`)
  expect(texts.ownQuoteText({ id: 1, ...demand })).toBe(own)
})
