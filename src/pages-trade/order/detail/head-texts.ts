import type { Order, OrderLogistics } from '@/api/orders'
import { awaitsUser } from '@/components/trade/order-texts'
import { lacksPrice } from '@/domain/order-price'
import { formatPlateNumber } from '@/domain/plate'
import { ORDER_STATUS } from '@/domain/trade-const'

export function roleText({ myRole }: Order): string {
  return myRole === 'sell' ? '我是卖方' : '我是买方'
}

/** Says which side a new order waits for; '' if it waits for the user. */
export function roleHint(order: Order): string {
  if (order.status !== ORDER_STATUS.PENDING || awaitsUser(order)) return ''
  const { isSellerAwaited, buyerWaits, sellerWaits } = order.agreementId ? periodHints(order) : priceHints(order)
  const isSeller = order.myRole === 'sell'
  if (isSeller === isSellerAwaited) return ''
  return isSeller ? sellerWaits : buyerWaits
}

const periodHints = ({ initiatorSide }: Order) => ({
  isSellerAwaited: initiatorSide === 'A',
  buyerWaits: '本期提货由你发起，等待卖方确认后才计入履约',
  sellerWaits: '等待买方确认本期履约，确认后计入履约台账',
})

const priceHints = (order: Order) => ({
  isSellerAwaited: order.priceProposedBy !== 2 || lacksPrice(order),
  buyerWaits: lacksPrice(order) ? '等待卖方报价，你确认后才正式成交' : '等待卖方确认，确认后订单才正式成交',
  sellerWaits: '当前价格由你提出，等待买方确认后才正式成交',
})

/** Why the order was rejected or cancelled. */
export function cancelText({ status, cancelRemark }: Order): string {
  if (!cancelRemark) return ''
  return `${status === ORDER_STATUS.REJECTED ? '拒绝理由' : '取消原因'}：${cancelRemark}`
}

/** Whether the waybill was cancelled. The order itself may still be valid. */
export function isWaybillCancelled({ logistics }: Order): boolean {
  return Boolean(logistics?.waybillNo) && logistics!.statusText === '已取消'
}

export function carrierOf({ logistics }: Order): string {
  if (!logistics?.waybillNo) return ''
  const { carrierName, driverName, vehicleNo } = logistics
  return carrierName || [driverName, formatPlateNumber(vehicleNo)].filter(Boolean).join(' ')
}

export function receiverText(order: Order, { toContact, toPhone }: OrderLogistics): string {
  const receiver = [toContact, toPhone].filter(Boolean).join(' ')
  return [receiver, roleText(order)].filter(Boolean).join(' · ')
}

/** 2026-12-31 04:30:00 → 12-31 04:30. Other texts stay as they are. */
export function shortTime(time: string | null | undefined): string {
  return (time ?? '').replace(/^\d{4}-(\d\d-\d\d)[ T](\d\d:\d\d).*/, '$1 $2')
}

/** The status of the order, to show beside that of the transport. '' if it would add nothing. */
export function stateBesideWaybill({ status, statusText, disputed }: Order): string {
  const { PENDING, CANCELLED, REJECTED } = ORDER_STATUS
  const matters = disputed === 1 || [PENDING, CANCELLED, REJECTED].some((code) => code === status)
  return (matters && statusText) || ''
}
