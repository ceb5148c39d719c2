/*
 * Checks how waybills are grouped by month and their freight added up. Those without a date form a
 * group of their own, which comes first.
 */
import { expect, it } from 'vitest'
import { billedMonths } from './months'

it('adds up the freight of each month exactly, latest month first', () => {
  // Plain addition would make 0.1 + 0.2 come out as 0.30000000000000004. A freight of null adds
  // nothing: November stays at 20.1.
  const waybills = [
    { id: 1, createdAt: '2026-11-30 23:59:00', freight: '20.10' },
    { id: 2, createdAt: '2026-12-01 00:00:00', freight: 0.1 },
    { id: 3, createdAt: null, freight: 5 },
    { id: 4, createdAt: '2026-12-31 04:05:00', freight: 0.2 },
    { id: 5, createdAt: '2026-11-02 04:05:00', freight: null },
  ]
  const months = billedMonths(waybills, '未知月份')
  expect(months.map(({ name, waybills, freight }) => [name, waybills.map(({ id }) => id), freight])).toEqual([
    ['未知月份', [3], 5],
    ['2026年12月', [2, 4], 0.3],
    ['2026年11月', [1, 5], 20.1],
  ])
})
