import type { Id } from '@/core/format/id'
import type { Numeric } from '@/core/format/numbers'
import { get } from '@/core/request/request'
import { getList } from './lists'
import { withNumbers } from './numbers'

export type LogisticsRole = 'merchant' | 'driver' | 'admin'

/** What the transport service knows about the user in one of their roles. */
export interface LogisticsIdentity {
  role?: string | null
  /** "IN_MARKET" or "LONG_HAUL". Only for drivers. */
  driverType?: string | null
  /** The role that the back end has chosen, if "auto" was requested. */
  defaultRole?: string | null
  userId?: Id | null
  name?: string | null
  phone?: string | null

  // only for shippers
  stallName?: string | null
  stallNumber?: string | null
  marketZone?: string | null

  // only for drivers
  vehicleType?: string | null
  plateNumber?: string | null
  maxLoadTon?: Numeric
  rating?: Numeric
  completedCount?: number | null
  /** The driver has added a vehicle and switched it on (开启). Otherwise, the app asks them to do so. */
  vehicleMaintained?: boolean | null
  unfinishedOrderId?: Id | null
  unfinishedOrderFrom?: string | null
  unfinishedOrderTo?: string | null

  // only for administrators
  userName?: string | null
  /** One or more titles, separated by "/". */
  adminTitle?: string | null
  permissions?: readonly string[] | null
}

/** A banner on the home pages of the transport service. */
export interface Banner {
  bannerId?: Id | null
  title?: string | null
  subtitle?: string | null
  imageUrl?: string | null
  linkUrl?: string | null
  /** 2: opens the page, 3: copies the link. */
  linkType?: number | null
  /** The kind of transport that the banner advertises. 1: long haul, 2: within the market. */
  scene?: number | string | null
}

/** A driver's totals so far. */
export interface DriverStat {
  orderTotal?: Numeric
  pending?: Numeric
  inTransit?: Numeric
  completed?: Numeric
  incomeAmount?: Numeric
}

export function fetchLogisticsIdentity(query: {
  role: LogisticsRole | 'auto'
  driverType?: string
}): Promise<LogisticsIdentity | null> {
  return withNumbers(get('app/logistics/identity', query), { completedCount: true })
}

/** `type` 1: for drivers, 2: for shippers, 3: for administrators. */
export function fetchBannerList(type: 1 | 2 | 3): Promise<Banner[]> {
  return withNumbers(getList('app/banner/list', { type }), { linkType: true })
}

/** The names of the trading zones in the market. Shows no error, because the app has a list of the usual ones. */
export async function fetchMarketZones(): Promise<string[]> {
  const zones = await getList<{ name?: string | null }>('app/logistics/region/list', {}, { showError: false })
  return zones.map(({ name }) => name?.trim() ?? '')
}

export async function fetchDriverStat(): Promise<DriverStat> {
  return (await get<DriverStat | null>('app/logistics/mine/stat', { role: 'driver' })) ?? {}
}
