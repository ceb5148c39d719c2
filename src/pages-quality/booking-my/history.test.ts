import { expect, it } from 'vitest'
import type { GateBooking } from '@/api/bookings'
import { canBeCancelled, emptyTexts, historyRows, initiatorTag, rowStatusText } from './history'

it.each<[Partial<GateBooking>, string, string, boolean]>([
  [{ bookingStatus: 15, initiatorRole: 1, isMine: true }, '预约成功', '商户发起·我', true],
  [{ bookingStatus: '10', initiatorRole: '2', isMine: true }, '待审核', '司机发起·我', true],
  [{ bookingStatus: 15, initiatorRole: 2, isMine: false }, '预约成功', '司机发起', false],
  [{ bookingStatus: 20, direction: 2, isMine: true }, '已出场', '', false],
  [{ bookingStatus: '20', isMine: true }, '已入场', '', false],
  [{ bookingStatus: 30, isMine: true }, '已取消', '', false],
  [{ bookingStatus: 77 }, '—', '', false],
])('shows %o as %s, %s, can be cancelled: %s', (fields, status, tag, cancels) => {
  const booking = { bookingId: 1, ...fields }
  expect([rowStatusText(booking), initiatorTag(booking), canBeCancelled(booking)]).toEqual([status, tag, cancels])
})

it.each<[Partial<GateBooking>, string]>([
  [{ categoryName: ' 大白菜 ', planQty: '2.0', planUnitCode: 4 }, '大白菜 2吨'],
  [{ categoryName: '大白菜', planUnitCode: 4 }, '大白菜'],
  [{ planQty: 0, planUnitCode: 9 }, '0'],
  [{}, ''],
])('shows the goods of %o: %s', (fields, text) => {
  expect(historyRows({ bookingId: 1, ...fields })[1]).toEqual(['品类到货', text])
})

it.each([
  ['all', '', false, '还没有预约记录'],
  ['ok', '', false, '没有预约成功的预约'],
  ['ok', '秦记', false, '没有找到匹配的预约'],
  ['all', '', true, '没有找到匹配的预约'],
])('explains an empty list for the tab %s, the keyword "%s" and filters: %s', (tab, keyword, isNarrowed, text) => {
  expect(emptyTexts(tab, keyword, isNarrowed).text).toBe(text)
})
