import { expect, it } from 'vitest'
import * as texts from './auction-texts'

const rowsOf = (auction: object) =>
  texts
    .detailRows({ id: 1, ...auction })
    .filter(([, value]) => value)
    .map((row) => row.join(' '))

it('lists only what the title does not say', () => {
  const auction = { title: '红富士苹果 | 一级 75#', variety: '红富士苹果', grade: '一级', spec: ' ', unit: '斤' }
  expect(rowsOf({ ...auction, bidMode: 1, startPrice: '3.1', stepPrice: 0.02 })).toEqual([
    '起拍价 ￥3.10/斤',
    '加价幅度 ≥ ￥0.02/斤',
  ])
  expect(
    rowsOf({ ...auction, title: null, bidMode: 2, quantityText: '800斤', validUntil: '2026-12-31T04:30:00' }),
  ).toEqual(['品种 红富士苹果', '品级 一级', '采购量 800斤', '截止时间 2026-12-31 04:30:00'])
})

it.each([
  { startTime: '2026-12-31T05:30:00', text: '即将开始 · 05:30 开拍' },
  { startTime: '2026-12-31', text: '即将开始' },
  { startTime: undefined, text: '即将开始' },
])('announces the start at $startTime: $text', ({ startTime, text }) => {
  expect(texts.openingText({ id: 1, startTime })).toBe(text)
})

const [FIRST, SECOND] = [
  { label: '+1', price: 3.22 },
  { label: '+2', price: '3.24' },
]

it.each([
  { quick: null, typed: null, price: null },
  { quick: SECOND, typed: null, price: 3.24 },
  { quick: { ...FIRST, price: 3.2 }, typed: null, price: null, note: 'because its price has changed' },
  { quick: FIRST, typed: '', price: null, note: 'while nothing is typed yet' },
  { quick: null, typed: ' 3.26 ', price: 3.26 },
  { quick: null, typed: '0', price: null },
  { quick: null, typed: '-3', price: null },
  { quick: null, typed: '三块', price: null },
])('bids $price for $quick, "$typed" $note', ({ quick, typed, price }) => {
  expect(texts.chosenPrice({ quick, typed }, { id: 1, quickPrices: [FIRST!, SECOND!] })).toBe(price)
})

it.each([
  { terms: { delayThresholdSec: 30, delayDurationSec: 150 }, window: 1, extension: 3, cap: '（不封顶）' },
  { terms: { maxDelaySec: 90 }, window: 2, extension: 2, cap: '（本场最多顺延 2 分钟）' },
  { terms: { maxDelaySec: 20 }, window: 2, extension: 2, cap: '（不封顶）' },
])('explains how a bid extends an auction with $terms', ({ terms, window, extension, cap }) => {
  const { content } = texts.delayQuestion({ id: 1, ...terms })
  expect(content).toContain(`距截止不足 ${window} 分钟，`)
  expect(content).toContain(`「出价后 ${extension} 分钟」，并且可以反复顺延${cap}—— `)
})

it.each([
  { after: '2026-06-01T10:02:00', text: '出价成功，截止已顺延至 06-01 10:02' },
  { after: '10:02:00', text: '出价成功，截止已顺延至 10:02:00' },
  { after: '2026-06-01 10:00:00', text: '' },
  { after: '2026-06-01 09:31:20', text: '', note: 'because the bid has ended it' },
  { after: undefined, text: '' },
])('reports a new end at $after: "$text" $note', ({ after, text }) => {
  expect(texts.delayedText('2026-06-01 10:00:00', after)).toBe(text)
})

const CONSENT = '出价即视为同意竞拍须知'

it.each([
  { auction: { biddable: true }, notes: [CONSENT] },
  { auction: { biddable: true, depositRequired: 1 }, notes: [`${CONSENT}，保证金将在竞拍失败后自动解冻`] },
  { auction: { depositPayable: true, depositRequired: 1 }, notes: ['未中标或订单关闭会自动全额退还', CONSENT] },
  { auction: { blockReason: '还没有开拍' }, notes: ['还没有开拍'] },
  { auction: { biddable: true }, isOver: true, notes: ['已截止（等待系统结算）'] },
])('shows $notes for $auction', ({ auction, isOver = false, notes }) => {
  expect(texts.bidNotes({ id: 1, ...auction }, isOver)).toEqual(notes)
})

it.each([
  { auction: { statusKey: 'deal', dealPrice: 3.46, currentPrice: 3.5 }, result: '成交价 ￥3.46 本场已成交' },
  { auction: { statusKey: 'deal', bidMode: 2, currentPrice: 3.5 }, result: '最终最低价 ￥3.50 本场已成交' },
  { auction: { statusKey: 'ended', startPrice: 3, statusText: '已结束' }, result: '最终最高价 ￥3.00 已结束' },
])('shows the result "$result"', ({ auction, result }) => {
  const { label, price, text } = texts.resultOf({ id: 1, ...auction })
  expect([label, price, text].join(' ')).toBe(result)
})
