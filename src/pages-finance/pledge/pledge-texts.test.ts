/*
 * Checks the summary of a company's credit lines and the sum of its open pledges, with amounts and
 * codes given both as numbers and as strings.
 */
import { expect, it } from 'vitest'
import type { CreditLine } from '@/api/finance'
import { creditOf, pledgedAmount } from './pledge-texts'

function lines(...some: Partial<CreditLine>[]): CreditLine[] {
  // The index gives each line its own number, and a case can still override it.
  return some.map((line, index) => ({ creditNo: `SX${index}`, ...line }))
}

it.each([
  { used: 0, total: 0, percent: 0 },
  { used: 1, total: 200, percent: 1 }, // 0.5 % is rounded up
  { used: '300.5', total: '200', percent: 100 },
])('shows $used of $total as $percent %', ({ used, total, percent }) => {
  expect(creditOf(lines({ usedAmount: used, totalLimit: total })).usedPercent).toBe(percent)
})

it('adds up the credit lines of all banks, and names the banks', () => {
  // Plain addition of 0.1 and 0.2 would miss 0.3 slightly, so this also checks the rounding of the
  // sum. The bank with two lines counts once.
  const two = lines(
    { institutionName: '丰屿湾农商银行', availableAmount: '0.1', validTo: '2025-12-31' },
    { institutionName: '丰屿湾农商银行', availableAmount: 0.2, validTo: '2025-06-30' },
    { institutionName: '冀北惠农银行', availableAmount: null, validTo: null },
  )
  expect(creditOf(two)).toMatchObject({
    available: 0.3,
    validTo: '2025-12-31',
    institutions: '丰屿湾农商银行 等 2 家机构',
  })
  expect(creditOf(lines({ institutionName: '冀北惠农银行' })).institutions).toBe('冀北惠农银行')
  expect(creditOf(lines({})).institutions).toBe('暂无授信机构')
})

it('adds up open pledges only, and none that are settled, released or cancelled', () => {
  // The amounts are powers of ten, so the sum tells which pledges were counted: 11 is 1 + 10, the
  // first two.
  const pledges = ['90', 60, 70, 80, 99].map((status, index) => {
    return { pledgeId: index, pledgeNo: `ZY${index}`, status, pledgeAmount: 10 ** index }
  })
  expect(pledgedAmount(pledges)).toBe(11)
})
