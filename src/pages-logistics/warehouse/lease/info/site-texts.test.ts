/*
 * Pins the rows that describe a leased room, and the name of a room offered for a request. The
 * cases run through the states of a room: free, let, about to be let, and itself rented from
 * another merchant.
 */
import { expect, it } from 'vitest'
import type { LeasedSite } from '@/api/warehouse-leases'
import { offeredRoomText, siteRows } from './site-texts'

/**
 * The end carries a time, which must not show up in `period`.
 */
const own = { source: 'primary', leaseStart: '2026-05-01', leaseEnd: '2027-04-30 00:00:00', leaseNo: 'ZL01' }
const period = '2026-05-01 至 2027-04-30'
const mayLet = ['可否转租', '可以（可在租赁大厅接单）']

it.each<[string, Partial<LeasedSite>, string[][]]>([
  ['free', own, [['我的租期', period], ['平台合同', 'ZL01'], mayLet]],
  ['without a known lease', { source: 'primary' }, [mayLet]],
  [
    'let',
    { ...own, occupied: true, sublesseeName: '韦记', sublesseePhone: '13800000024', subleaseEnd: '2027-03-01' },
    [
      ['我的租期', period],
      ['平台合同', 'ZL01'],
      ['出租情况', '已租给 韦记 13800000024 · 至 2027-03-01'],
      ['可否转租', '当前已出租，到期后可再转租'],
    ],
  ],
  [
    'about to be let',
    { source: 'primary', subleasePending: true, subleaseEnd: '2027-03-01' },
    [['出租情况', '已接单，待双方签署（至 2027-03-01）'], mayLet],
  ],
  [
    'rented from another merchant',
    { ...own, source: 'sublease' },
    [
      ['租期', period],
      ['租约号', 'ZL01'],
      ['可否转租', '不可以（转租来的仓不能再转租）'],
    ],
  ],
])('describes a room that is %s', (_, site, rows) => {
  // `siteRows` returns four rows for each site, with an empty value where nothing is known. Only
  // the filled ones are compared.
  expect(siteRows({ locationId: 1, ...site }).filter(([, value]) => value)).toEqual(rows)
})

// The room's number is preferred to its id, and without an id there is no offer to name.
it.each([
  [{ acceptLocationId: 6101, acceptLocationNo: 'A01', acceptWhName: '冷库一号' }, '冷库一号 · A01'],
  [{ acceptLocationId: 6101, acceptLocationNo: 'A01' }, '库位 A01'],
  [{ acceptLocationId: 6101 }, '库位 6101'],
  [{}, ''],
])('names the offered room in %j: %s', (accepted, text) => {
  expect(offeredRoomText({ demandId: 1, ...accepted })).toBe(text)
})
