/*
 * Checks the texts that describe an offer: the gap to the expected price, the costs, the terms and
 * the supplier. Missing values must leave out their text, while a 0 for delivery days, invoice or
 * deals is a real value and is shown.
 */
import { expect, it } from 'vitest'
import type { QuoteDetail } from '@/api/quotes'
import { costRows, expectPriceGap, supplierLines, termRows } from './offer-texts'

// 5 − 4.5 is a gap of 0.50, and 50.00 for 100 units. Without a quantity the text about the total
// is empty, hence the two spaces. 4.996 is 5.00 when rounded to cents, so no gap is reported. The
// last word tells whether the offer is dearer.
it.each<[Partial<QuoteDetail>, string]>([
  [{ expectPrice: 5, unitPrice: 4.5, quantity: 100 }, '比我的期望价￥5.00 低 ￥0.50 总价省￥50.00 false'],
  [{ expectPrice: '5', unitPrice: '5.50', quantity: 100 }, '比我的期望价￥5.00 高 ￥0.50 总价多花￥50.00 true'],
  [{ expectPrice: 5, unitPrice: 4.5 }, '比我的期望价￥5.00 低 ￥0.50  false'],
  [{ expectPrice: 5, unitPrice: 4.996, quantity: 100 }, ''],
  [{ expectPrice: 0, unitPrice: 4.5 }, ''],
  [{ expectPrice: 5 }, ''],
])('compares the price with the expected one: %o', (quote, text) => {
  const gap = expectPriceGap({ id: 1, ...quote })
  expect(gap ? Object.values(gap).join(' ') : '').toBe(text)
})

/**
 * Drops the rows without a value and makes an object of the rest, so the order of the rows is not
 * checked.
 */
const shown = (rows: readonly (readonly [string, string | null | undefined])[]) =>
  Object.fromEntries(rows.filter(([, value]) => value))

it('adds up the costs of a quote', () => {
  // 40 boxes at 44 are 1760, and 1800 with the freight of 40.
  const quote = { id: 1, quantity: 40, unit: '箱', unitPrice: 44, unitRatio: 10, totalAmount: 1800 }
  const freight = { freightAmount: 40 }
  const fees = { feeList: [{ feeName: '装车费', amount: 30 }, { amount: 10 }] }
  const sums = { 报价数量: '40箱', 货款: '￥1760.00', 报价总额: '￥1800.00', 规格: '1箱 = 10公斤' }
  expect(shown(costRows({ ...quote, ...freight }))).toEqual({ ...sums, 运费: '￥40.00' })
  // The listed charges, 30 and 10, take the place of the single freight row. The nameless one is
  // shown as 杂费.
  expect(shown(costRows({ ...quote, ...freight, ...fees }))).toEqual({ ...sums, 装车费: '￥30.00', 杂费: '￥10.00' })
  expect(shown(costRows({ id: 1 }))).toEqual({})
  // 0.125 × 4000 is 500. Without a totalAmount there is no row for the total.
  const ton = { id: 1, quantity: '0.125', unit: '吨', unitPrice: 4000, unitRatio: '1000.000' }
  expect(shown(costRows(ton))).toEqual({ 报价数量: '0.125吨', 货款: '￥500.00', 规格: '1吨 = 1000公斤' })
})

it('lists the terms that the supplier has named', () => {
  const quote = { id: 1, payTiming: 3, deliveryDays: 0, invoiceIncluded: 0, createTime: '2026-12-30T13:05:00' }
  expect(shown(termRows(quote))).toEqual({
    付款方式: '货到付款',
    交货天数: '0 天',
    是否含票: '不含票',
    报价时间: '12-30 13:05',
  })
  expect(shown(termRows({ id: 1 }))).toEqual({})
})

// The name is expected where no main business is given.
it.each<[Partial<QuoteDetail>, string[]]>([
  [{ supplierMainBusiness: '茄果', supplierDealCount: 5, partyName: '秦家旺' }, ['主营：茄果', '成交 5 笔']],
  [{ supplierDealCount: 0, partyName: '秦家旺' }, ['成交 0 笔', '秦家旺']],
  [{ partyName: '秦家旺' }, ['秦家旺']],
])('describes the supplier: %o', (quote, lines) => {
  expect(supplierLines({ id: 1, ...quote })).toEqual(lines)
})
