/*
 * Chooses the sentence, the optional hint and the colors for a user who has nothing left to do
 * with a waybill. The role is decided first and the status second: drivers get a note per status,
 * merchants learn how the waybill was settled, and the remaining roles share one read-only note.
 */
import type { LogisticsRole } from '@/api/logistics'
import type { Waybill } from '@/api/waybills'
import { formatYuanGrouped } from '@/core/format/numbers'
import { WAYBILL_STATUS_COLORS } from '@/domain/logistics-const'
import { driverFreightNote, isWaybillOpen } from '@/domain/waybill'

export interface BarNote {
  text: string
  hint?: string
  colors: { text: string; bg: string }
}

/**
 * Also the fallback for a status without colors of its own, so barNote never returns undefined
 * colors.
 */
const OFF = WAYBILL_STATUS_COLORS.CANCELLED!

/** The note in the bottom bar when the waybill has no next step for the user. */
export function barNote(waybill: Waybill, role: LogisticsRole | 'auto'): BarNote {
  const colors = WAYBILL_STATUS_COLORS[waybill.status ?? ''] ?? OFF
  if (role === 'driver') return driverNote(waybill, colors)
  if (role === 'merchant') {
    return { text: waybill.status === 'COMPLETED' ? settledText(waybill) : '当前状态暂无商户端可执行操作', colors }
  }
  const hint = isWaybillOpen(waybill) ? '调度干预（改派司机 / 强制完结）将在后续版本开放' : ''
  return { text: '全盘订单监控视角只读', hint, colors: OFF }
}

function driverNote(waybill: Waybill, colors: BarNote['colors']): BarNote {
  switch (waybill.status) {
    case 'DELIVERED':
      // The freight note is the main text here, but only the hint once the waybill is completed.
      return { text: driverFreightNote(waybill, formatYuanGrouped), colors }
    case 'COMPLETED':
      return { text: '订单交易已完成', hint: driverFreightNote(waybill, formatYuanGrouped), colors }
    case 'CANCELLED':
      return { text: '运单已取消，无需继续履约', colors }
    default:
      return { text: '当前状态暂无可执行的司机端操作', hint: '若状态刚变化，下拉页面即可刷新重试', colors: OFF }
  }
}

/** How a completed waybill is settled. Its monthly bill may still be unpaid. */
function settledText({ freightId, paymentMethod }: Waybill): string {
  // A freightId outweighs the payment method: MONTHLY with freightId 8102 reads as settled, while
  // MONTHLY without one is reported as put on the monthly bill.
  if (freightId || paymentMethod === 'OFFLINE') return '运单已完结，运费已结算'
  return paymentMethod === 'MONTHLY' ? '运单已完结，运费已计入企业月结账单' : '运单已完结'
}
