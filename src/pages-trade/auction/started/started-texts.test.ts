/*
 * Checks the one-line summaries of an auction for the person who started it: terms, bids so far,
 * waiting time and end. The cases name just the fields they need, and each check adds an id.
 * Waiting times are measured from a fixed moment, so they don't depend on the clock.
 */
import { expect, it } from 'vitest'
import * as texts from './started-texts'

// The start price may be a number, text or null, and an origin of blanks counts as none.
it.each([
  { auction: { bidMode: 2, startPrice: 8, unit: '斤' }, terms: '需方招标 · 最高限价￥8.00/斤 · 产地不限' },
  { auction: { bidMode: 1, startPrice: '3.1', origin: '山东栖霞' }, terms: '供方拍卖 · 起拍价￥3.10 · 山东栖霞' },
  { auction: { bidMode: 1, startPrice: null, origin: ' ' }, terms: '供方拍卖 · 面议 · 产地不限' },
])('sums up $auction', ({ auction, terms }) => {
  expect(texts.termsText({ id: 1, ...auction })).toBe(terms)
})

// The last case is a deal without a deal price, which falls back to the current price and its
// label 当前.
it.each([
  { auction: { statusKey: 'running', bidderCount: 0, currentPrice: 3 }, line: ['暂无出价', ''] },
  { auction: { statusKey: 'failed' }, line: ['无人出价', ''] },
  { auction: { statusKey: 'running', bidderCount: 2, currentPrice: 3.2 }, line: ['已收到 2 人出价', '当前￥3.20'] },
  { auction: { statusKey: 'deal', bidderCount: 2, dealPrice: 3.46 }, line: ['已收到 2 人出价', '成交￥3.46'] },
  { auction: { statusKey: 'deal', bidderCount: 2, currentPrice: 3.4 }, line: ['已收到 2 人出价', '当前￥3.40'] },
])('shows the bids so far for $auction', ({ auction, line }) => {
  const { left, right } = texts.bidsLine({ id: 1, ...auction })
  expect([left, right]).toEqual(line)
})

const NOW = new Date('2026/12/31 12:00:00').getTime()

// From 11:30 to noon is less than an hour, so no duration is given. From 10:00 two days earlier it
// is 50 hours, shown as 2 full days. The last two cases have no end, or nothing left to decide.
it.each([
  { endTime: '2026-12-31 11:30:00', text: '已产生报价，待你确认成单或放弃' },
  { endTime: '2026-12-31T07:00:00', text: '已等待 5 小时，待你确认成单或放弃' },
  { endTime: '2026-12-29 10:00:00', text: '已等待 2 天，待你确认成单或放弃' },
  { endTime: undefined, text: '' },
  { endTime: '2026-12-29 10:00:00', statusKey: 'deal', text: '' },
])('says how long a decision has been due since $endTime: "$text"', ({ text, ...auction }) => {
  expect(texts.waitingText({ id: 1, statusKey: 'confirm', ...auction }, NOW)).toBe(text)
})

// The word depends on the status, not on whether the end has passed.
it.each([
  { bidStatus: 3, endTime: '2026-12-31T04:30:00', text: '截止 12-31 04:30' },
  { bidStatus: 5, endTime: undefined, text: '结束 —' },
])('shows the end as "$text"', ({ text, ...auction }) => {
  expect(texts.endText({ id: 1, ...auction })).toBe(text)
})
