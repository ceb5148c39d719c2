/*
 * Turns a vehicle's archive into label and value rows and into a list of figures. Blank texts read
 * "—", while missing figures read 0. The figures come from a fixed table that decides their order,
 * rounding and list page, and figureText makes the text of each.
 */
import type { VehicleArchive } from '@/api/archives'
import { type Numeric, isEmptyValue, toNumberOrNull } from '@/core/format/numbers'
import { formatPlateNumber } from '@/domain/plate'
import type { PageUrl } from '@/routes'
import { openPage } from '@/utils/router'

export function vehicleRows({ profile, recent }: VehicleArchive) {
  return [
    ['车辆编码', profile?.plateCode || '—'],
    ['车牌号', formatPlateNumber(profile?.plate) || '—'],
    ['首次过磅', recent?.firstWeighTime || '—'],
    ['最近过磅', recent?.lastWeighTime || '—'],
  ] as const
}

export function habitRows({ top, last }: VehicleArchive) {
  return [
    ['最常去的商户', top?.merchantName || '—'],
    ['最常见产地', top?.originName || '—'],
    ['最常去货位', top?.resourceName || '—'],
    ['最常用磅道', top?.weighChannel || '—'],
    ['最近一次商户', last?.merchantName || '—'],
    ['最近一次产地', last?.originName || '—'],
  ] as const
}

/**
 * `key` must match a key of the archive's stats, otherwise the cell reads 0. Without `decimals`
 * the figure is shown as it came.
 */
const VEHICLE_STAT_CELLS: readonly { key: string; label: string; decimals?: number; list?: PageUrl }[] = [
  { key: 'bigWeighCount', label: '过磅次数', list: '/pages-archive/vehicle/weigh-list' },
  { key: 'bookingCount', label: '预约数', list: '/pages-archive/vehicle/booking-list' },
  { key: 'qcCount', label: '送检次数', list: '/pages-archive/vehicle/qc-list' },
  { key: 'activeDays', label: '活跃天数' },
  { key: 'totalNetWeight', label: '累计净重(吨)', decimals: 1 },
  { key: 'totalAmount', label: '累计金额(元)', decimals: 2 },
  { key: 'avgNetWeight', label: '平均净重(吨)', decimals: 2 },
  { key: 'distinctMerchantCnt', label: '涉及商户' },
  { key: 'distinctOriginCnt', label: '涉及产地' },
]

/**
 * `open` is undefined for a cell without a list, so callers must check it before calling. The
 * vehicle's code goes along to the list page.
 */
export function statCells({ stats }: VehicleArchive, code: string) {
  return VEHICLE_STAT_CELLS.map(({ key, label, decimals, list }) => ({
    label,
    value: figureText(stats?.[key], decimals),
    open: list && (() => void openPage(list, { code })),
  }))
}

function figureText(figure: Numeric, decimals?: number): string {
  if (isEmptyValue(figure)) return '0'
  // Null here means "show the figure unchanged": either no rounding is asked for, or the text is
  // not a number. With 2 decimals 7.966 gives 7.97, while 约 500 stays 约 500.
  const number = decimals === undefined ? null : toNumberOrNull(figure)
  return number?.toFixed(decimals) ?? String(figure)
}
