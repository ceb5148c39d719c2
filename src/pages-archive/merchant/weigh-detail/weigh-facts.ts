import type { ArchiveWeighDetail } from '@/api/archive-records'
import { formatAmount, formatYuan } from '@/core/format/numbers'
import type { TextByCode } from '@/core/format/options'
import { BOOKING_DIRECTION, labelByCode } from '@/domain/quality-const'

const LANES: TextByCode = { 10: '入场', 20: '出场' }
/** The truck's direction, by the list that led to this page: `dir` in its address. */
const LISTS: TextByCode = { entry: '入场', exit: '出场' }
const PAID: TextByCode = { 0: '未支付', 1: '已支付', 2: '部分支付' }
const PAPERS: TextByCode = { cert: '合格证', purchase: '进货凭证', inspect: '检测单' }

/**
 * The direction of the truck: 入场, 出场, or 入出场 if it is unknown. Taken from the first of these that tells it: the lane
 * of the weighbridge, the list that led to this page (`dir`), the booking, the times of weighing.
 */
export function wayOf({ channelType, direction, grossTime, outTime }: ArchiveWeighDetail, dir = ''): string {
  const way = LANES[channelType ?? ''] ?? LISTS[dir] ?? BOOKING_DIRECTION[direction ?? '']
  if (way) return way
  if (Boolean(grossTime) === Boolean(outTime)) return '入出场'
  return grossTime ? '入场' : '出场'
}

export function basicRows(record: ArchiveWeighDetail) {
  return [
    ['商户', record.merchantName],
    ['商户编码', record.merchantTenantCode],
    ['商户电话', record.merchantPhone],
    ['货位', record.resourceName],
    ['通道类型', LANES[record.channelType ?? '']],
    ['预约号', record.bookingNo],
    ['进场时间', record.grossTime || '—'],
    ['进场磅道', record.grossChannel],
    ['进场过磅员', record.grossWeigher],
    ['出场时间', record.outTime || '—'],
    ['出场磅道', record.outChannel],
    ['出场过磅员', record.weigher],
  ] as const
}

export function weightRows({ grossWeight, tareWeight, deductTons, netWeight }: ArchiveWeighDetail) {
  return [
    ['毛重（吨）', formatAmount(grossWeight) || '—'],
    ['皮重（吨）', formatAmount(tareWeight) || '—'],
    ['扣吨（吨）', formatAmount(deductTons) || '—'],
    ['净重（吨）', formatAmount(netWeight) || '—'],
  ] as const
}

export function feeRows({ exStandardName, unitPrice, totalPrice, payStatus, feeTime }: ArchiveWeighDetail) {
  return [
    ['收费标准', exStandardName],
    ['单价（元）', formatAmount(unitPrice)],
    ['金额（元）', formatYuan(totalPrice)],
    ['支付状态', labelByCode(PAID, payStatus)],
    ['收费时间', feeTime],
  ] as const
}

/** The goods, their origin and their destination. If the truck leaves, the destination comes before the origin. */
export function placeRows(
  { categoryName, productName, originName, destinationName }: ArchiveWeighDetail,
  isOut: boolean,
) {
  const origin = ['产地', originName] as const
  const destination = ['销地', destinationName] as const
  return [
    ['品类', categoryName],
    ['商品', productName],
    ...(isOut ? [destination, origin] : [origin, destination]),
  ] as const
}

export function goodsRows({ items }: ArchiveWeighDetail) {
  return (items ?? []).map(({ categoryName, productName, quantity }) => ({
    names: [categoryName?.replace(/类$/, '') || '-', productName || '-'],
    tons: quantity,
  }))
}

export function papersOf({ certificates }: ArchiveWeighDetail) {
  return (certificates ?? []).map(({ fileUrl, certType }) => ({ url: fileUrl, name: PAPERS[certType ?? ''] ?? '其他' }))
}
