import type { BookingQuery, GateBooking } from '@/api/bookings'
import { ANY_DAY } from '@/components/list/filter-sheet/day-filter'
import { bookedQtyText } from '@/components/quality/booking-texts'
import type { Paging } from '@/core/data/use-paged-list'
import { dayOf } from '@/core/format/days'
import { isEmptyValue } from '@/core/format/numbers'
import { normalizePlateKeyword } from '@/domain/plate'
import { BOOKING_STATUS, bookingStatusText, isExit } from '@/domain/quality-const'

export const BOOKING_HISTORY_TABS = [
  { key: 'all', text: '全部', query: {} },
  { key: 'ok', text: '预约成功', query: { bookingStatus: '15' } },
  { key: 'entered', text: '已核销', query: { bookingStatus: '20' } },
  { key: 'closed', text: '已结束', query: { bookingStatusIn: '30,31' } },
] as const

const tabOf = (tab: string) => BOOKING_HISTORY_TABS.find(({ key }) => key === tab)!

interface Filters extends Omit<BookingQuery, 'pageNum'>, Paging {
  tab?: string
}

export function historyQuery({ page, tab = 'all', keyword, ...query }: Filters): BookingQuery {
  return { ...query, ...tabOf(tab).query, keyword: keyword && normalizePlateKeyword(keyword), pageNum: page }
}

export const BOOKING_DIRECTION_OPTIONS = [
  { value: '', label: '全部' },
  { value: '1', label: '入场' },
  { value: '2', label: '出场' },
] as const

export const NO_FILTER = { ...ANY_DAY, direction: '' }

export function emptyTexts(tab: string, keyword: string, isNarrowed: boolean) {
  if (keyword) return { text: '没有找到匹配的预约', hint: '换个关键词试试，或清空搜索' }
  if (isNarrowed) return { text: '没有找到匹配的预约', hint: '换个筛选条件试试' }
  const { key, text } = tabOf(tab)
  return {
    text: key === 'all' ? '还没有预约记录' : `没有${text}的预约`,
    hint: '去「预约入场」登记一辆车吧',
  }
}

// ---- a row

/** The status in a list row. Like `bookingStatusText`, but with 预约成功 in place of 已通过 · 待入场. */
export function rowStatusText({ bookingStatus, direction }: GateBooking): string {
  const isIn = Number(bookingStatus) === 20
  return isIn ? bookingStatusText(bookingStatus, direction) : (BOOKING_STATUS[bookingStatus ?? ''] ?? '—')
}

/** Who has made the booking: 商户发起 or 司机发起. If it was the user, ·我 follows. */
export function initiatorTag({ initiatorRole, isMine }: GateBooking): string {
  const role = { 1: '商户发起', 2: '司机发起' }[String(initiatorRole)]
  return role ? `${role}${isMine ? '·我' : ''}` : ''
}

export function historyRows(booking: GateBooking) {
  const { direction, bookingDate, timeSlot, categoryName, planQty, stallName, traderName } = booking
  const goods = [categoryName?.trim(), !isEmptyValue(planQty) && bookedQtyText(booking)].filter(Boolean).join(' ')
  return [
    ['预约时间', `${dayOf(bookingDate) || '不限日期'} ${timeSlot ?? ''}`],
    [isExit(direction) ? '品类出货' : '品类到货', goods],
    [isExit(direction) ? '档口' : '档口位置', stallName],
    [isExit(direction) ? '商户' : '商户名称', traderName],
  ] as const
}

/** Only the user who has made a booking can cancel it, and only until the truck has arrived. */
export function canBeCancelled({ isMine, bookingStatus }: GateBooking): boolean {
  return Boolean(isMine) && [10, 15].includes(Number(bookingStatus))
}
