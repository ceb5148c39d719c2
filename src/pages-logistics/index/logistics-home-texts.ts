import type { Waybill } from '@/api/waybills'
import { dayText } from '@/core/format/days'
import { type Numeric, formatYuan } from '@/core/format/numbers'
import { WAYBILL_STATUS, type WaybillStatus } from '@/domain/logistics-const'
import { loadingTimeText, packagesText, weightText } from '@/domain/waybill'

/**
 * The zones of the start and the destination, such as 无公害蔬菜交易区 and 精品果品交易区. A destination without a zone is shown by
 * its address.
 */
export function zoneEnds({ originZone, destZone, destDetail }: Waybill): [from: string, to: string] {
  return [originZone || '—', destZone || destDetail || '—']
}

/** 西瓜 12吨, or 西瓜 30件 if the weight is not known. */
export function loadText(waybill: Waybill): string {
  return [waybill.cargoName || '—', weightText(waybill) || packagesText(waybill, '件')].filter(Boolean).join(' ')
}

/** 2026-12-31 15:30 装货 · 约12km */
export function tripText(waybill: Waybill): string {
  const hour = loadingTimeText({ ...waybill, pickupTime: waybill.pickupTime || '待定' })
  return [hour, distanceText(waybill.distanceKm)].filter(Boolean).join(' · ')
}

/** 3.46 reads 约3.5km, 12.4 reads 约12km */
export function distanceText(distance: Numeric): string {
  const km = Number(distance)
  if (!(km > 0)) return ''
  return `约${km < 10 ? Math.round(km * 10) / 10 : Math.round(km)}km`
}

/** 04:05发布, or 12-30 04:05 if that was on another day. */
export function publishedText({ createdAt }: Waybill): string {
  const [, day = '', hour] = /(\d{4}-\d\d-\d\d)[ T](\d\d:\d\d)/.exec(createdAt ?? '') ?? []
  if (!hour) return ''
  return day === dayText() ? `${hour}发布` : `${day.slice(5)} ${hour}`
}

/** ￥420, ￥45.50, or 议价 if the freight is still to be agreed. */
export function freightText({ freight }: Waybill): string {
  const amount = Number(freight)
  if (!amount) return '议价'
  return Number.isInteger(amount) ? `￥${amount}` : formatYuan(amount)
}

/** The shipper's stall, contact and phone number, for the driver who picks up the goods. */
export function shipperText({ merchantStall, merchantName, originContact, originPhone }: Waybill): string {
  const texts = [merchantStall?.trim() || merchantName, originContact, originPhone].map((text) => text?.trim())
  return [...new Set(texts)].filter(Boolean).join(' ')
}

const STAGES: readonly { status: WaybillStatus; text: string }[] = [
  { status: WAYBILL_STATUS.ACCEPTED, text: '已发货' },
  { status: WAYBILL_STATUS.PICKED_UP, text: '运输中' },
  { status: WAYBILL_STATUS.DELIVERED, text: '待收货' },
  { status: WAYBILL_STATUS.COMPLETED, text: '已完成' },
]
/** The length of the progress bar in per cent, by the number of stages that the waybill has reached. */
const FILLS = [0, 30, 60, 100]

export function progressOf({ status }: Waybill) {
  const isCompleted = status === WAYBILL_STATUS.COMPLETED
  const step = STAGES.findIndex((stage) => stage.status === status) + 1
  return {
    fill: isCompleted ? 100 : FILLS[step]!,
    stages: STAGES.slice(0, isCompleted ? 4 : 3).map(({ text }, index) => ({
      text,
      mark: index + 1 < step ? 'done' : index + 1 === step ? 'now' : 'ahead',
    })),
  }
}
