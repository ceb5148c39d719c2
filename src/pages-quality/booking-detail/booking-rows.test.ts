/*
 * Checks the texts that a booking's rows show and how many goods it has. Each case gives only the
 * fields that matter, added to a `bookingId`, so the rest is missing as it may be in an answer.
 * Rows are looked up by label, so their order is not tested.
 */
import { expect, it } from 'vitest'
import type { GateBooking } from '@/api/bookings'
import { bookedGoods, bookingRows, driverRows } from './booking-rows'

const valueOf = (rows: readonly (readonly [string, unknown])[], name: string) =>
  rows.find(([label]) => label === name)?.[1]

// The role may be a number or a string. An unknown one, such as 3, adds nothing, and missing parts
// leave no stray spaces.
it.each<[Partial<GateBooking>, string]>([
  [{ initiatorName: ' 秦家旺 ', initiatorRole: 1, initiatorPhone: '13800000001' }, '秦家旺（商户） 138****0001'],
  [{ initiatorName: '马振川', initiatorRole: '2' }, '马振川（司机）'],
  [{ initiatorName: '某人', initiatorRole: 3, initiatorPhone: '13800000009' }, '某人 138****0009'],
  [{ initiatorPhone: '13800000009' }, '138****0009'],
  [{}, ''],
])('shows who has made the booking %o', (booking, text) => {
  expect(valueOf(bookingRows({ bookingId: 1, ...booking }), '发起人')).toBe(text)
})

// The label of the company depends on the direction: 商户 for an exit, 商户名称 otherwise, also if the
// direction is null.
it.each<[Partial<GateBooking>, string, unknown]>([
  [{ bookingDate: '2026-12-31T00:00:00' }, '预约日期', '2026-12-31'],
  [{ bookingDate: null }, '预约日期', '不限日期'],
  [{ direction: 2, traderName: '秦记蔬菜' }, '商户', '秦记蔬菜'],
  [{ direction: null, traderName: '秦记蔬菜' }, '商户名称', '秦记蔬菜'],
])('formats %o as %s %s', (booking, label, text) => {
  expect(valueOf(bookingRows({ bookingId: 1, ...booking }), label)).toBe(text)
})

it('lists all destinations of the goods', () => {
  // A destination without a city shows its province, a blank one is left out, and 天津市, both
  // province and city, appears once.
  const dests = [
    { provinceName: '天津市', cityName: '天津市' },
    { provinceName: '山西省', cityName: null },
    { provinceName: ' ', cityName: '' },
    { provinceName: '河北省', cityName: '保定市' },
  ]
  expect(valueOf(driverRows({ bookingId: 1, dests }), '销地')).toBe('天津市、山西省、河北省 保定市')
})

const CABBAGE = { categoryName: '大白菜', planQty: 2, planUnitCode: '4' }
const BLANK = { categoryName: '', planQty: null, planUnitCode: '4' }

// A quantity of 0 or '' counts as given, but a unit alone does not. If all items are blank, the
// booking's own fields are used, and if those are blank too, there are no goods.
it.each<[Partial<GateBooking>, number]>([
  [{ items: [CABBAGE, BLANK, { planQty: 0 }] }, 2],
  [{ items: [BLANK], ...CABBAGE }, 1],
  [{ items: null, ...CABBAGE }, 1],
  [{ items: [], ...BLANK }, 0],
  [{ planQty: '' }, 1],
])('counts the goods of %o: %i', (booking, count) => {
  expect(bookedGoods({ bookingId: 1, ...booking })).toHaveLength(count)
})
