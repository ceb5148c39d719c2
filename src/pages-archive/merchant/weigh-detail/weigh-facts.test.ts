/*
 * Checks which texts and row orders weigh-facts derives from a weighing record. The records hold
 * only the fields a case is about, so the cases also show what an absent field turns into.
 */
import { expect, it } from 'vitest'
import type { ArchiveWeighDetail } from '@/api/archive-records'
import { feeRows, goodsRows, placeRows, wayOf } from './weigh-facts'

// The first three cases give two sources that disagree, or a list alone beside a code, to fix
// their rank: lane code 20 beats the list `entry`, and the list `exit` stands beside direction 1.
// In the last two both times or neither are set, so the times decide nothing.
it.each<[ArchiveWeighDetail, string | undefined, string]>([
  [{ channelType: '20', direction: '1' }, 'entry', '出场'],
  [{ channelType: 10 }, 'exit', '入场'],
  [{ direction: '1' }, 'exit', '出场'],
  [{ direction: 2 }, undefined, '出场'],
  [{ grossTime: '2026-12-31 04:30:00', outTime: '' }, undefined, '入场'],
  [{ grossTime: null, outTime: '2026-12-31 04:30:00' }, undefined, '出场'],
  [{ grossTime: '2026-12-31 04:30:00', outTime: '2026-12-31 06:00:00' }, undefined, '入出场'],
  [{}, '', '入出场'],
])('finds the direction of %o from the list %s: %s', (weighing, dir, way) => {
  expect(wayOf(weighing, dir)).toBe(way)
})

it('leaves out unknown prices, and shows an unknown payment status as its code', () => {
  // Drops rows that are blank or "-", so a null price must produce one of these and not ￥0.00.
  const filledRows = (weighing: ArchiveWeighDetail) => feeRows(weighing).filter(([, value]) => value && value !== '-')
  expect(filledRows({ unitPrice: null, totalPrice: 120, payStatus: 0 })).toEqual([
    ['金额（元）', '￥120.00'],
    ['支付状态', '未支付'],
  ])
  expect(filledRows({ payStatus: 3 })).toEqual([['支付状态', '3']])
})

it('names the destination first for trucks that leave, and the origin for all others', () => {
  const labels = (isOut: boolean) => placeRows({}, isOut).map(([label]) => label)
  expect(labels(true)).toEqual(['品类', '商品', '销地', '产地'])
  expect(labels(false)).toEqual(['品类', '商品', '产地', '销地'])
})

it('drops the 类 at the end of a category', () => {
  const items = [{ categoryName: '蔬菜类', productName: '菠菜', quantity: '0.4' }, { categoryName: '' }]
  expect(goodsRows({ items })).toEqual([
    { names: ['蔬菜', '菠菜'], tons: '0.4' },
    { names: ['-', '-'], tons: undefined },
  ])
})
