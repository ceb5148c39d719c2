/*
 * Checks the texts for a batch's quantity and age, and the grouping of batches by warehouse. The
 * table rows lay a few fields over a batch that has nothing but a stockId, so what they leave out
 * tests the fallbacks.
 */
import { expect, it } from 'vitest'
import type { StockBatch } from '@/api/stock'
import { batchesByWarehouse, stockAgeText, stockQtyParts, stockQtyText } from './batch-texts'

it.each<[Partial<StockBatch>, parts: string, text: string]>([
  [{ availQuantity: '1200.50', unitName: '斤', netWeight: 0.6 }, '1200.5|斤|', '1200.5斤'],
  [{ availQuantity: 0, unitName: '斤', netWeight: 0.6 }, '0|斤|', '0斤'],
  [{ netWeight: 1.5, packageCount: 3 }, '1.5|吨|3 件', '1.5吨 / 3件'],
  [{ availQuantity: 8, quantity: 9 }, '8||', '8'],
  [{ quantity: 9, unitName: '箱' }, '9|箱|', '9箱'],
  [{ packageCount: 2, unitName: '箱' }, '—||2 件', '2件'],
  [{}, '—||', '—'],
])('shows the quantity of %o: %s', (batch, parts, text) => {
  // Joining with "|" keeps empty parts visible: "8||" means a number with neither unit nor
  // packages.
  const { number, unit, packages } = stockQtyParts({ stockId: 1, ...batch })
  expect([number, unit, packages].join('|')).toBe(parts)
  expect(stockQtyText({ stockId: 1, ...batch })).toBe(text)
})

it.each<[Partial<StockBatch>, text: string]>([
  [{ inTime: '2026-12-24 05:00:00' }, '入库 12-24 · 库龄 6 天'],
  [{ inTime: '2026-12-24T04:00:00', storageDays: 9 }, '入库 12-24 · 库龄 9 天'],
  [{ inTime: '2026-12-24' }, '入库 12-24 · 库龄 7 天'],
  [{ inTime: '2026-12-31 04:00:00' }, '入库 12-31'],
  [{ storageDays: 3 }, '库龄 3 天'],
  [{ inTime: null }, ''],
])('shows the age of %o', (batch, text) => {
  // The clock is fixed at 04:30 on 31 December (month 11), so goods that came in at 05:00 on the
  // 24th are 6 full days old, not 7.
  expect(stockAgeText({ stockId: 1, ...batch }, new Date(2026, 11, 31, 4, 30).getTime())).toBe(text)
})

it('sorts batches by slot, whole rooms first', () => {
  const at = (whName: string | null, locationNo?: string): StockBatch => ({ stockId: 1, whName, locationNo })
  // A2 must come before A10, which plain string order would reverse.
  expect(batchesByWarehouse([at('2号库', 'A10'), at(null), at('2号库', 'A2'), at('2号库')])).toEqual([
    ['2号库', [at('2号库'), at('2号库', 'A2'), at('2号库', 'A10')]],
    ['仓库未知', [at(null)]],
  ])
})
