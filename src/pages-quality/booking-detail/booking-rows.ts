/*
 * Turns a booking from the backend into pairs of label and value for the details page, and into a
 * list of its goods. Both row functions return the same number of rows in the same order for any
 * booking. A missing value doesn't remove its row, so whoever shows the rows has to deal with
 * null, undefined and empty values. `as const` keeps each row a pair instead of a loose array.
 */
import type { BookedGoods, GateBooking } from '@/api/bookings'
import { destsText, joinFilled } from '@/components/quality/booking-texts'
import { dayOf } from '@/core/format/days'
import type { TextByCode } from '@/core/format/options'
import { maskPhone, trimSeconds } from '@/core/format/text'
import { formatPlateNumber } from '@/domain/plate'
import { directionText, isExit } from '@/domain/quality-const'

export function bookingRows(booking: GateBooking) {
  const { direction, bookingDate, timeSlot, traderName, stallName } = booking
  const { contactName, contactPhone, createTime, arriveTime, returnReason } = booking
  return [
    ['预约方向', directionText(direction)],
    ['预约日期', dayOf(bookingDate) || '不限日期'],
    ['预约时段', timeSlot],
    [isExit(direction) ? '商户' : '商户名称', traderName],
    [isExit(direction) ? '档口' : '档口位置', stallName],
    ['商户联系人', contactName],
    ['商户电话', maskPhone(contactPhone)],
    ['发起人', initiatorText(booking)],
    ['提交时间', trimSeconds(createTime)],
    ['到场时间', trimSeconds(arriveTime)],
    ['退回原因', returnReason],
  ] as const
}

/**
 * Keys of an object are strings, so the roles 1 and '1' find the same text.
 */
const INITIATOR_ROLES: TextByCode = { 1: '（商户）', 2: '（司机）' }

/** 秦家旺（商户） 138****0001 */
function initiatorText({ initiatorName, initiatorRole, initiatorPhone }: GateBooking): string {
  // The role follows the name without a space, as it has its own brackets. A missing or unknown
  // role adds nothing. With neither name nor role this is empty, and `joinFilled` leaves just the
  // masked phone number.
  const name = `${initiatorName?.trim() ?? ''}${INITIATOR_ROLES[initiatorRole ?? ''] ?? ''}`
  return joinFilled([name, maskPhone(initiatorPhone)])
}

export function driverRows(booking: GateBooking) {
  const { driverName, driverPhone, vehicleModelName, plateNo, originProvinceName, originCityName, dests } = booking
  return [
    ['司机信息', joinFilled([driverName, maskPhone(driverPhone)])],
    ['车辆类型', vehicleModelName],
    ['车牌号', formatPlateNumber(plateNo)],
    ['产地', joinFilled([originProvinceName, originCityName])],
    ['销地', destsText(dests)],
  ] as const
}

/** The goods of a booking. If there are no `items`, the booking's own fields describe its only goods. */
export function bookedGoods({ items, categoryName, planQty, planUnitCode }: GateBooking): BookedGoods[] {
  // `!= null` rules out both null and undefined but accepts 0, so goods without a name count once
  // they have a quantity. A unit alone is not enough.
  const isNamed = (goods: BookedGoods | null) => Boolean(goods && (goods.categoryName || goods.planQty != null))
  const listed = (items ?? []).filter(isNamed)
  // Blank items are dropped first, so a list of nothing but blanks also falls back to the
  // booking's own fields. These pass the same filter: a booking without goods gives an empty list,
  // not one blank entry.
  return listed.length ? listed : [{ categoryName, planQty, planUnitCode }].filter(isNamed)
}
