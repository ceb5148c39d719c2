import type { Figure } from '@/core/format'
import type { Id } from '@/core/id'
import { get } from '@/core/request'
import { getList } from './lists'

export type LogisticsRole = 'merchant' | 'driver' | 'admin'

/** Who the user is to the transport service, in the role that was asked for. */
export interface LogisticsIdentity {
  role?: LogisticsRole
  /** "IN_MARKET" or "LONG_HAUL", for a driver. */
  driverType?: string
  /** The back end's choice, when asked for "auto". */
  defaultRole?: LogisticsRole
  /** The entry of `LOGISTICS_DEMO_ROLES` that fits. */
  demoKey?: string
  userId?: Id
  name?: string
  phone?: string

  // a shipper's
  stallName?: string
  stallNumber?: string
  marketZone?: string

  // a driver's
  vehicleType?: string
  plateNumber?: string
  maxLoadTon?: Figure
  rating?: Figure
  completedCount?: number
  /** Has a vehicle that is switched on. */
  vehicleMaintained?: boolean
  unfinishedOrderId?: Id | null
  unfinishedOrderFrom?: string
  unfinishedOrderTo?: string

  // an administrator's
  adminTitle?: string
  permissions?: string[]
}

export interface VehicleModel {
  modelId: Id
  modelName: string
  /** A key of `VEHICLE_TYPE_TEXT`. */
  vehicleType?: string | number
}

export interface Banner {
  bannerId: Id
  title?: string
  subtitle?: string
  imageUrl?: string
  linkUrl?: string
  /** 2 opens the page, 3 copies the link. */
  linkType?: number
  scene?: string
}

export function fetchLogisticsIdentity(query: {
  role: LogisticsRole | 'auto'
  driverType?: string
}): Promise<LogisticsIdentity | null> {
  return get('app/logistics/identity', query)
}

/** For transport demands by scene (1 long haul, 2 inside the market), else all. */
export function fetchVehicleModels(scene?: 1 | 2): Promise<VehicleModel[]> {
  return getList('app/logistics/vehicle-model/list', { scene })
}

/** 1 for drivers, 2 for shippers, 3 for administrators. */
export function fetchBannerList(type: 1 | 2 | 3): Promise<Banner[]> {
  return getList('app/banner/list', { type })
}
