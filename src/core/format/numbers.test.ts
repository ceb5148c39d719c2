/*
 * Checks the number formatters against the same five inputs without a usable number, then against
 * numbers chosen for their rounding. Trimming and the sign, arrow and tone of a change have tables
 * of their own.
 */
import { describe, expect, it } from 'vitest'
import * as format from './numbers'

describe('texts of numbers', () => {
  // A blank ' ' gives 0.00 in many rows because it is not counted as empty and `Number(' ')` is 0.
  // In `formatAmountShort`, 1.005 becomes 1: times 100 it is slightly below 100.5 and rounds to
  // 100.
  it.each([
    // the texts for undefined, null, '', ' ' and 面议; then for some numbers
    [
      'formatAmount',
      ['', '', '', '0.00', '面议'],
      { 0: '0.00', 12.5: '12.50', 2.675: '2.67', 0.125: '0.13', '-0.125': '-0.13' },
    ],
    ['formatAmountOrDash', ['—', '—', '—', '0.00', '面议'], { 8: '8.00' }],
    ['formatAmountShort', ['', '', '', '0', '面议'], { '12.50': '12.5', 3: '3', 1.005: '1', 2.675: '2.68' }],
    [
      'formatAmountGrouped',
      ['', '', '', '0.00', '面议'],
      { 999: '999.00', '-1234.5': '-1,234.50', 1234567: '1,234,567.00' },
    ],
    ['formatYuan', ['', '', '', '￥0.00', '￥面议'], { 12.5: '￥12.50' }],
    ['formatYuanGrouped', ['', '', '', '￥0.00', '￥面议'], { 1234.5: '￥1,234.50' }],
    ['listPriceText', ['面议', '面议', '面议', '面议', '面议'], { 0: '面议', 12.5: '￥12.50' }],
    ['formatQuotePrice', ['—', '—', '—', '0', '面议'], { 3.456: '3.46' }],
    ['formatDecimal2', ['', '0', '0', '0', '面议'], { 2.345: '2.35' }],
    ['formatIndexValue', ['—', '—', '—', '0.00', '面议'], { 101.2: '101.20' }],
    ['formatBadgeCount', ['0', '0', '0', '0', '0'], { 99: '99', 100: '99+' }],
    ['kgToTonText', ['', '', '', '0.0', ''], { 0: '0.0', 12345: '12.3' }],
    [
      'formatChangePercent',
      ['—', '—', '—', '0.0%', '面议'],
      { 0: '0.0%', 1.24: '+1.2%', 0.05: '+0.1%', '-0.04': '0.0%', '-1.25': '-1.3%' },
    ],
  ] as const)('%s', (name, withoutNumber, numbers) => {
    const write = format[name]
    expect([undefined, null, '', ' ', '面议'].map((value) => write(value))).toEqual(withoutNumber)
    for (const [number, text] of Object.entries(numbers)) {
      // Object keys are texts, so each entry is checked both as a text and as a number.
      expect([write(number), write(Number(number))], number).toEqual([text, text])
    }
  })

  it('shows no minus sign if a sum is below zero only by a rounding error', () => {
    // The sum is about -2.8e-17, which `toFixed` writes as "-0.00" before `fixed` removes the
    // minus.
    expect(format.formatYuan(0.3 - 0.1 - 0.2)).toBe('￥0.00')
  })

  // "100" has no decimal point and returns early; stripping its zeros would leave "1". "1e5" and
  // "约10.50" don't match the pattern either and stay as they are.
  it.each([
    [' 12.30 ', undefined, '12.3'],
    ['10.00', undefined, '10'],
    ['100', undefined, '100'],
    ['100.00', undefined, '100'],
    ['0.0', undefined, '0'],
    ['1.999', 2, '2'],
    ['2.5049', 2, '2.5'],
    ['1e5', 2, '1e5'],
    ['约10.50', undefined, '约10.50'],
    [null, undefined, ''],
  ])('trims %j with %s decimals to "%s"', (value, decimals, text) => {
    expect(format.trimNumberText(value, decimals)).toBe(text)
  })
})

it.each([
  { change: 2, sign: 1, arrow: '↗', tone: 'up' },
  { change: '-0.5', sign: -1, arrow: '↘', tone: 'down' },
  { change: 0.04, sign: 0, arrow: '→', tone: 'flat' },
  { change: -0.04, sign: 0, arrow: '→', tone: 'flat' },
  { change: '', sign: 0, arrow: '', tone: 'flat' },
  { change: '停牌', sign: 0, arrow: '', tone: 'flat' },
])('a change of "$change" has the sign $sign', ({ change, sign, arrow, tone }) => {
  // `toBe` tells -0 from 0, so -0.04 passes because `fixed` drops the minus before the text
  // becomes a number again.
  expect(format.changeSign(change)).toBe(sign)
  expect(format.changeArrow(change)).toBe(arrow)
  expect(format.changeTone(change)).toBe(tone)
})
