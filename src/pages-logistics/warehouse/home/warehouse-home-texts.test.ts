/*
 * Pins the short texts of the warehouse home page in tables: the stock headline, the lease with
 * its sublease, and a request for a room as others and its owner see it. The cases give only the
 * fields that matter to them.
 */
import { expect, it } from 'vitest'
import type { StockBatch } from '@/api/stock'
import type { LeasedSite, LeaseDemand } from '@/api/warehouse-leases'
import { requestedGoodsText, leaseText, stockHeadline, subleaseOf, wantedRoomText } from './warehouse-home-texts'

/**
 * Numbers the batches from 0, so that the cases needn't give a `stockId`.
 */
const batches = (...fields: Partial<StockBatch>[]) => fields.map((batch, stockId) => ({ stockId, ...batch }))

// In "one unit", 100.1 + 23.3 = 123.4 is at least 100 and loses its decimal, while 12.34 keeps
// one. The empty batch there has no unit and must not count as a second one.
it.each<[string, Partial<StockBatch>[], boolean, string]>([
  ['nothing in a room', [], true, '—'],
  ['no room', [], false, '0'],
  ['nothing left', [{ quantity: 0, unitName: '斤' }], true, '—'],
  ['one unit', [{ quantity: '100.1', unitName: '斤' }, { quantity: 23.3, unitName: '斤' }, {}], true, '123斤'],
  ['little', [{ quantity: 12.34, unitName: '吨' }], true, '12.3吨'],
  [
    'several units',
    [
      { quantity: 1, unitName: '斤', cargoName: '梨' },
      { quantity: 1, unitName: '吨', cargoName: '梨' },
    ],
    true,
    '1个品种',
  ],
  [
    'goods without a name',
    [
      { quantity: 1, unitName: '斤' },
      { quantity: 1, unitName: '吨' },
    ],
    true,
    '2个品种',
  ],
])('sums up the stock: %s', (_, stock, hasWarehouse, text) => {
  const { value, unit } = stockHeadline(batches(...stock), hasWarehouse)
  expect(`${value}${unit}`).toBe(text)
})

const lease = { locationId: 1, leaseStart: '2026-01-01T00:00', leaseEnd: '2027-01-01', subleaseEnd: '2026-03-01' }

// A site that is both occupied and pending counts as let. While it is only pending, the 30 days
// left are neither shown nor marked as ending soon.
it.each<[LeasedSite, string, object | undefined]>([
  [{ ...lease, source: 'primary' }, '我的租期 2026-01-01 至 2027-01-01', undefined],
  [{ locationId: 1 }, '租期 未登记', undefined],
  [
    { ...lease, occupied: true, subleasePending: true, subleaseDaysLeft: 30 },
    '租期 2026-01-01 至 2027-01-01',
    { text: '已租给 商户', until: '至 2026-03-01 · 剩 30 天', endsSoon: true, contractText: '看合同' },
  ],
  [
    { ...lease, subleasePending: true, subleaseDaysLeft: 30 },
    '租期 2026-01-01 至 2027-01-01',
    { text: '已接单，待双方签署', until: '至 2026-03-01', endsSoon: false, contractText: '去签署' },
  ],
])('describes the lease and the sublease of %j', (site, period, sublease) => {
  expect([leaseText(site), subleaseOf(site)]).toEqual([period, sublease])
})

// A quantity without a unit is in 吨. The unknown type 9 adds nothing to the first text and leaves
// only the general 库房 for the second.
it.each<[Partial<LeaseDemand>, string, string]>([
  [{ cargoCategory: '砂糖橘', expectQty: 20, tempType: 2 }, '砂糖橘 · 冷藏仓', '砂糖橘 · 20吨'],
  [{ expectQty: '3', qtyUnit: '箱' }, '货物', '3箱'],
  [{ tempType: 3 }, '货物 · 冷冻仓', '冷冻'],
  [{ tempType: 9 }, '货物', '库房'],
])('shows the request %j to others as "%s", and to the merchant who needs the room as "%s"', (fields, room, goods) => {
  const demand = { demandId: 1, ...fields }
  expect([wantedRoomText(demand), requestedGoodsText(demand)]).toEqual([room, goods])
})
