/*
 * Checks how a warrant's facts, stock, financing and log are put into words, largely with fields
 * left out, since a missing value must become a dash or a default, or drop out of the text.
 */
import { expect, it } from 'vitest'
import { applyStatus, factRows, financingRecords, logText, partyRoleText, stockRow } from './warrant-texts'

it('reads ratios as fractions and rates as percentages, and shows "—" for missing values', () => {
  // The rows are pairs of label and value, so they convert to an object that can be searched by
  // label.
  const facts = Object.fromEntries(
    factRows({ warrantNo: 'CD1', pledgeRatio: 0.65, qualityLevel: 9, valuationPrice: 3.1 }),
  )
  expect(facts).toMatchObject({
    质押率: '65.00%',
    质量等级: '等外',
    评估单价: '3.10 元/单位',
    货主: '—',
    到期日期: '—',
  })
  expect(Object.fromEntries(factRows({ warrantNo: 'CD1', qualityLevel: 5 }))).toMatchObject({
    质押率: '—',
    质量等级: '—',
  })

  // The rate 4.35 is already a percentage, unlike the ratio 0.65 above. `pledges: null` counts as
  // no pledges, and the missing term as 0 periods.
  const applies = [{ applyNo: 'SQ1', status: 50, amount: 30000, annualRate: 4.35 }]
  expect(financingRecords({ warrantNo: 'CD1', pledges: null, applies })).toEqual([
    { no: 'SQ1', status: { text: '已放款', tone: 'go' }, lines: ['放款金额 30,000.00 · 0 期 · 年化 4.35%'] },
  ])
})

it.each([
  [{ batchNo: 'KC1', quantity: 400, unitName: '斤', freezeQty: '20.5' }, 'KC1', '400 斤 · 冻结 20.5'],
  [{ quantity: '400.50', unitName: '斤', freezeQty: 0 }, '批次3', '400.5 斤'],
])('shows the stock %o', (item, name, text) => {
  expect(stockRow(item, 2)).toEqual([name, text])
})

// 30 and '30' are the same status in spite of their types, so only the operator remains.
it.each([
  [{ fromStatus: 30, toStatus: 40, operatorName: '银行' }, '生效在库 → 已质押 · 银行'],
  [{ fromStatus: 30, toStatus: '30', operatorName: '银行' }, '银行'],
  [{ toStatus: 30, operatorName: null }, ''],
])('describes the log entry %o', (log, text) => {
  expect(logText(log)).toBe(text)
})

it('shows an unknown role as its code, and an unknown status as "—"', () => {
  expect([partyRoleText('AGENT'), partyRoleText(null), partyRoleText('BANK')]).toEqual(['AGENT', '—', '银行'])
  expect(applyStatus(11)).toEqual({ text: '—', tone: 'wait' })
})
