/*
 * Checks the queue of pledges and the institutions' shares as flat strings, so that one comparison
 * covers titles, details and order.
 */
import { expect, it } from 'vitest'
import { institutionShares, queueOf } from './board-texts'

/**
 * Has no institution, term or rate. The cases add these where a step shows them.
 */
const PEARS = { no: 'ZY1', warrantNo: 'CD1', cargoName: '皇冠梨', amount: '30000', merchant: '明珂鲜果' }

// The pledge ZY2 has nothing but its number, which shows the fallbacks: "—" for texts and 0.00 for
// the amount. A step with null or an empty list adds no rows.
it.each([
  { pending: {}, caption: '暂无待办', lines: [] },
  { pending: { pledgeApprove: null, disburse: [] }, caption: '暂无待办', lines: [] },
  {
    pending: {
      pledgeApprove: [{ ...PEARS, institutionName: '农商银行' }, { no: 'ZY2' }],
      pledgeRegister: [PEARS],
      disburse: [
        { ...PEARS, termMonths: 3, annualRate: '4.8' },
        { ...PEARS, termMonths: 6, annualRate: '' },
      ],
    },
    caption: '待审批 2 · 待登记 1 · 待放款 2',
    lines: [
      '皇冠梨 · 30,000.00: 明珂鲜果 · 农商银行',
      '— · 0.00: — · —',
      '皇冠梨 · 30,000.00: 明珂鲜果 · ZY1',
      '皇冠梨 · 30,000.00: 明珂鲜果 · 3 期 · 年化 4.80%',
      '皇冠梨 · 30,000.00: 明珂鲜果 · 6 期 · 年化 —',
    ],
  },
])('summarises the queue as "$caption"', ({ pending, caption, lines }) => {
  const queue = queueOf(pending)
  expect(queue.caption).toBe(caption)
  const rows = queue.groups.flatMap((group) => group.rows)
  expect(rows.map((row) => `${row.title}: ${row.lines.join()}`)).toEqual(lines)
})

// 300 of 400 is 75%, but the bar lengths are relative to the largest amount, so 100 beside 300
// gives 33. When nothing was lent the share is "—".
it.each([
  { amounts: [300, '100'], shares: ['300.00 · 75% 100', '100.00 · 25% 33'] },
  { amounts: [0, null], shares: ['0.00 · — 0', '0.00 · — 0'] },
])('shows the shares of institutions that have lent $amounts', ({ amounts, shares }) => {
  const rows = institutionShares(amounts.map((amount) => ({ institutionName: '', amount })))
  expect(rows.map(({ text, length }) => `${text} ${length}`)).toEqual(shares)
  expect(rows[0]!.name).toBe('未指定机构')
})
