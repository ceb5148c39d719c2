import type { LeaseDemand, LeasedSite } from '@/api/warehouse-leases'
import { type Numeric, toNumberOrNull } from '@/core/format/numbers'
import { formatWhDate } from '@/domain/warehouse'
import { RENT_UNIT, TEMP_TYPE } from '@/domain/warehouse-const'

/** Whether the room is rented from the market itself, not from another merchant. */
export function isLeasedFromMarket({ source }: Pick<LeasedSite, 'source'>): boolean {
  return source === 'primary'
}

export function leaseSourceText(site: Pick<LeasedSite, 'source'>): string {
  return isLeasedFromMarket(site) ? '一级承租' : '转租'
}

/** 剩 12 天; '' if unknown. */
export function daysLeftText(daysLeft: Numeric): string {
  const days = toNumberOrNull(daysLeft)
  if (days === null) return ''
  if (days < 0) return '已到期'
  return days ? `剩 ${days} 天` : '今天到期'
}

const SOON_DAYS = 30

export function endsSoon(daysLeft: Numeric): boolean {
  const days = toNumberOrNull(daysLeft)
  return days !== null && days <= SOON_DAYS
}

export function periodText(start: string | null | undefined, end: string | null | undefined): string {
  return `${formatWhDate(start)} 至 ${formatWhDate(end)}`
}

/** 1500 元/月. `usualUnit` is used if the back end sends no unit, or an unknown one. */
export function expectedRentText(
  { expectRent, rentUnit }: Pick<LeaseDemand, 'expectRent' | 'rentUnit'>,
  usualUnit: '元/月' | '元/日',
): string {
  const rent = toNumberOrNull(expectRent) ?? 0
  return rent > 0 ? `${rent} ${RENT_UNIT[String(rentUnit)] ?? usualUnit}` : '面谈'
}

/** 20 吨 */
export function expectedQuantityText(
  { expectQty, qtyUnit }: Pick<LeaseDemand, 'expectQty' | 'qtyUnit'>,
  unknown = '—',
): string {
  const quantity = toNumberOrNull(expectQty) ?? 0
  return quantity > 0 ? [quantity, qtyUnit].filter(Boolean).join(' ') : unknown
}

/** 冷藏仓. `unknown` replaces a missing type: '不限' gives 不限仓. */
export function tempTypeText(tempType: Numeric, unknown = ''): string {
  const name = TEMP_TYPE[String(tempType)] ?? unknown
  return name && `${name}仓`
}
