import type { LeaseDemand, LeasedSite } from '@/api/warehouse-leases'
import { isLeasedFromMarket, periodText } from '@/components/warehouse/lease-texts'
import { formatWhDate } from '@/domain/warehouse'

export function siteRows(site: LeasedSite): readonly (readonly [string, string | null | undefined])[] {
  const { leaseStart, leaseEnd, leaseNo } = site
  const isFromMarket = isLeasedFromMarket(site)
  return [
    [isFromMarket ? '我的租期' : '租期', leaseStart || leaseEnd ? periodText(leaseStart, leaseEnd) : ''],
    [isFromMarket ? '平台合同' : '租约号', leaseNo],
    ['出租情况', letText(site)],
    ['可否转租', mayLetText(site)],
  ]
}

/** Says to whom the room has been let, or that the contract still has to be signed. '' if neither. */
function letText({ occupied, subleasePending, sublesseeName, sublesseePhone, subleaseEnd }: LeasedSite): string {
  const end = formatWhDate(subleaseEnd)
  if (occupied) return `已租给 ${[sublesseeName || '商户', sublesseePhone].filter(Boolean).join(' ')} · 至 ${end}`
  return subleasePending ? `已接单，待双方签署（至 ${end}）` : ''
}

function mayLetText(site: LeasedSite): string {
  if (!isLeasedFromMarket(site)) return '不可以（转租来的仓不能再转租）'
  return site.occupied ? '当前已出租，到期后可再转租' : '可以（可在租赁大厅接单）'
}

/** The room that another merchant has offered. '' if nobody has accepted the request. */
export function offeredRoomText({ acceptLocationId, acceptLocationNo, acceptWhName }: LeaseDemand): string {
  if (!acceptLocationId) return ''
  const room = acceptLocationNo || acceptLocationId
  return acceptWhName ? `${acceptWhName} · ${room}` : `库位 ${room}`
}
