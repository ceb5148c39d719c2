import type { Figure } from '@/core/format/numbers'
import type { Id } from '@/core/format/id'
import { get } from '@/core/request/request'
import { getList } from './lists'
import { withNumbers } from './numbers'

export type LogisticsRole = 'merchant' | 'driver' | 'admin'

/** Who the user is to the transport service, in the role that was asked for. */
export interface LogisticsIdentity {
  role?: string | null
  /** "IN_MARKET" or "LONG_HAUL", for a driver. */
  driverType?: string | null
  /** The back end's choice, when asked for "auto". */
  defaultRole?: string | null
  userId?: Id | null
  name?: string | null
  phone?: string | null

  // a shipper's
  stallName?: string | null
  stallNumber?: string | null
  marketZone?: string | null

  // a driver's
  vehicleType?: string | null
  plateNumber?: string | null
  maxLoadTon?: Figure
  rating?: Figure
  completedCount?: number | null
  /** Has a vehicle that is switched on. */
  vehicleMaintained?: boolean | null
  unfinishedOrderId?: Id | null
  unfinishedOrderFrom?: string | null
  unfinishedOrderTo?: string | null

  // an administrator's
  userName?: string | null
  /** One or more, parted by "/". */
  adminTitle?: string | null
  permissions?: readonly string[] | null
}

export interface Banner {
  bannerId?: Id | null
  title?: string | null
  subtitle?: string | null
  imageUrl?: string | null
  linkUrl?: string | null
  /** 2 opens the page, 3 copies the link. */
  linkType?: number | null
  /** Of a transport demand: 1 long haul, 2 inside the market. */
  scene?: number | string | null
}

/** What a driver has done so far. */
export interface DriverStat {
  orderTotal?: Figure
  pending?: Figure
  inTransit?: Figure
  completed?: Figure
  incomeAmount?: Figure
}

export function fetchLogisticsIdentity(query: {
  role: LogisticsRole | 'auto'
  driverType?: string
}): Promise<LogisticsIdentity | null> {
  return withNumbers(get('app/logistics/identity', query), { completedCount: true })
}

/** 1 for drivers, 2 for shippers, 3 for administrators. */
export function fetchBannerList(type: 1 | 2 | 3): Promise<Banner[]> {
  return withNumbers(getList('app/banner/list', { type }), { linkType: true })
}

/** The trading zones of the market. The app knows the usual ones, so a failure is no news. */
export async function fetchMarketZones(): Promise<string[]> {
  const zones = await getList<{ name?: string | null }>('app/logistics/region/list', {}, { showError: false })
  return zones.map(({ name }) => name?.trim() ?? '')
}

export async function fetchDriverStat(): Promise<DriverStat> {
  return (await get<DriverStat | null>('app/logistics/mine/stat', { role: 'driver' })) ?? {}
}
