import type { Errand } from '@/core/request/errand'
import type { Id } from '@/core/format/id'
import { get, post } from '@/core/request/request'
import { withQuery } from '@/platform/query'
import { getList } from './lists'
import { unnested } from './unnested'
import { withNumbers } from './numbers'

/** What a driver can drive, his own or one of the company's. */
export interface Vehicle {
  vehicleId: Id
  plateNo?: string | null
  /** 1 with a plate. */
  hasPlate?: number | null
  modelId?: Id | null
  modelName?: string | null
  /** 1 while it takes orders. */
  enabled?: number | null
  /** 1 usable, also when missing; all else is not. */
  vehicleStatus?: number | null
  /** Assigned by the company, which alone can change it. */
  companyVehicle?: boolean | null
  editable?: boolean | null
  deletable?: boolean | null
}

export interface VehicleModel {
  modelId?: Id | null
  modelName?: string | null
  /** A key of `VEHICLE_TYPE_TEXT`. */
  vehicleType?: string | number | null
}

export interface DriverVehicles {
  vehicles?: readonly Vehicle[] | null
  /** What a vehicle can be. */
  models?: readonly VehicleModel[] | null
  /** One that can be used is switched on. */
  maintained?: boolean | null
}

export function fetchDriverVehicles(): Promise<DriverVehicles | null> {
  return withNumbers(unnested<DriverVehicles>(get('app/logistics/driver/vehicle/list')), {
    hasPlate: true,
    enabled: true,
    vehicleStatus: true,
  })
}

/** A new one without `vehicleId`. */
export function saveDriverVehicle(
  vehicle: {
    vehicleId?: Id
    /** '' without a plate. */
    plateNo: string
    modelId: Id
    enabled: 0 | 1
  },
  errand: Errand,
): Promise<unknown> {
  return post('app/logistics/driver/vehicle/save', vehicle, { errand })
}

export function switchDriverVehicle(vehicleId: Id, enabled: 0 | 1): Promise<unknown> {
  return post(withQuery('app/logistics/driver/vehicle/status', { vehicleId, enabled }), undefined, { errand: null })
}

export function deleteDriverVehicle(vehicleId: Id, errand: Errand): Promise<unknown> {
  return post(withQuery('app/logistics/driver/vehicle/delete', { vehicleId }), undefined, { errand })
}

/** All, or for transport demands by scene: 1 long haul, 2 inside the market. The app knows the usual ones. */
export function fetchVehicleModels(scene?: 1 | 2): Promise<VehicleModel[]> {
  return getList('app/logistics/vehicle-model/list', { scene }, { showError: false })
}

// ---- which one carries a waybill

export interface VehicleOption {
  vehicleId: Id
  plateNo?: string | null
  modelName?: string | null
  vehicleTypeText?: string | null
}

export interface VehicleOptions {
  options?: readonly VehicleOption[] | null
  currentVehicleId?: Id | null
}

/** By the number that `acceptWaybill` answers. */
export function fetchVehicleOptions(orderId: Id): Promise<VehicleOptions | null> {
  return unnested<VehicleOptions>(get('app/logistics/order/vehicle-options', { orderId }))
}

export function chooseVehicle(orderId: Id, vehicleId: Id): Promise<unknown> {
  return post('app/logistics/order/vehicle', { orderId, vehicleId }, { errand: null })
}
