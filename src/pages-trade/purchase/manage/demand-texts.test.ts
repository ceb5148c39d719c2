import { expect, it } from 'vitest'
import * as texts from './demand-texts'

const NOW = new Date('2026/12/31 04:30:00').getTime()

it.each([
  { query: {}, tab: '' },
  { query: { tab: 'done', status: '2' }, tab: 'done' },
  { query: { tab: 'all', status: '4' }, tab: '' },
  { query: { status: '2' }, tab: 'ongoing' },
  { query: { status: '4' }, tab: 'done' },
  { query: { status: '6' }, tab: 'ended' },
  { query: { status: '0' }, tab: '' },
])('opens "$tab" for $query', ({ query, tab }) => {
  expect(texts.tabOf(query)).toBe(tab)
})

it.each([
  { demand: { variety: '白萝卜', categoryName: '白萝卜（根菜）' }, badge: '白萝卜（根菜）' },
  { demand: { variety: '白 萝·卜', categoryName: '【白萝卜】' }, badge: '' },
  { demand: { categoryName: '白萝卜' }, badge: '' },
  { demand: { variety: '白萝卜' }, badge: '' },
])('names the category of $demand: "$badge"', ({ demand, badge }) => {
  expect(texts.categoryBadge({ id: 1, ...demand })).toBe(badge)
})

it.each([
  {
    demand: { freqText: ' 每周 ', expectPrice: '2.80', unit: '斤', expectOrigin: '山东金乡' },
    terms: '每周 · 期望￥2.8/斤 · 山东金乡',
  },
  { demand: { expectPrice: 0, unit: '斤', expectOrigin: ' ' }, terms: '价格面议 · 产地不限' },
])('sums up $demand', ({ demand, terms }) => {
  expect(texts.termsText({ id: 1, ...demand })).toBe(terms)
})

it.each([
  {
    demand: { selectedSupplierName: '秦记蔬菜', dealPrice: 2.2, quoteCount: 3 },
    line: ['已选定 秦记蔬菜', '成交￥2.2'],
  },
  { demand: { selectedSupplierName: '秦记蔬菜' }, line: ['已选定 秦记蔬菜', ''] },
  { demand: { quoteCount: 2, lowestUnitPrice: 2.25 }, line: ['已收到 2家报价', '最低￥2.25'] },
  { demand: { createTime: '2026-12-31 04:10:00' }, line: ['未收到报价', '已挂刚刚'] },
  { demand: { createTime: '2026-12-31T00:30:00' }, line: ['未收到报价', '已挂4小时'] },
  { demand: { createTime: '2026-12-29 22:30:00' }, line: ['未收到报价', '已挂1天'] },
  { demand: { createTime: '待定' }, line: ['未收到报价', ''] },
])('shows the quotes so far for $demand', ({ demand, line }) => {
  const { left, right } = texts.quotesLine({ id: 1, ...demand }, NOW)
  expect([left, right]).toEqual(line)
})

it.each([
  { demand: { status: 2, validUntil: '2026-12-31 23:59:59' }, end: '截至时间 12-31' },
  { demand: { status: 3 }, end: '截至时间 不设限' },
  { demand: { status: 4, completeTime: '2026-12-30 10:00:00', validUntil: '2026-12-31' }, end: '完成时间 12-30' },
  { demand: { status: 6, validUntil: '2026-12-29' }, end: '完成时间 12-29' },
  { demand: { status: 5 }, end: '完成时间 —' },
])('shows the end of $demand as $end', ({ demand, end }) => {
  expect(texts.endText({ id: 1, ...demand })).toBe(end)
})
