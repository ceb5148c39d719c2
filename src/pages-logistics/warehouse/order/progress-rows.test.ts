/*
 * Runs progressRows on inbound, outbound and move documents and compares the rows that have a
 * value. The comparison is by label, so the order of the rows is not checked.
 */
import { expect, it } from 'vitest'
import type { StockDoc } from '@/api/stock-docs'
import { progressRows } from './progress-rows'

const COMMON = { id: 1, no: '', items: [] }

it.each<[Partial<StockDoc>, Record<string, string>]>([
  [
    { type: 'inbound', planTime: '2026-12-31 04:00:00', ownerName: '庆岭', totalQuantity: '0.00' },
    { 仓库: '—', 货主: '庆岭', 到货时间: '2026-12-31 04:00' },
  ],
  [
    {
      type: 'inbound',
      planTime: '2026-12-31',
      arriveTime: '2026-12-30T05:10:00',
      traderName: '秦记',
      ownerName: '庆岭',
    },
    { 仓库: '—', 货主: '秦记', 到货时间: '2026-12-30 05:10' },
  ],
  [
    { type: 'outbound', whName: '3号冷库', totalQuantity: 2000, exitTime: '', outTime: '2026-12-30 05:10' },
    { 仓库: '3号冷库', 货主: '—', 数量: '2000', 出库时间: '2026-12-30 05:10' },
  ],
  [
    { type: 'move', moveType: '2', planTime: '2026-12-30 05:10', remark: '腾位置' },
    { 仓库: '—', 货主: '—', 移库类型: '托盘移库', 备注: '腾位置' },
  ],
])('shows the progress of the document %j', (doc, rows) => {
  // Rows with an empty value are dropped, so a case also proves which rows are missing: the
  // quantity '0.00' in the first one gives no 数量.
  const shown = progressRows({ ...COMMON, ...doc } as StockDoc).filter(([, value]) => value)
  expect(Object.fromEntries(shown)).toEqual(rows)
})
