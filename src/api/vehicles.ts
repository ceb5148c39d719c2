import type { Id } from '@/core/format/id'
import type { Errand } from '@/core/request/errand'
import { get, post } from '@/core/request/request'
import { withQuery } from '@/platform/query'
import { getList } from './lists'
import { withNumbers } from './numbers'
import { unnested } from './unnested'

/** A vehicle that a driver can use: their own, or one of the company. */
export interface Vehicle {
  vehicleId: Id
  plateNo?: string | null
  hasPlate?: number | null
  modelId?: Id | null
  modelName?: string | null
  /** 1: switched on, so that the driver gets orders for it. */
  enabled?: number | null
  /** 1 or missing: the vehicle can be used. All other values: it can't. */
  vehicleStatus?: number | null
  /** The vehicle belongs to the company, which has assigned it to the driver. */
  companyVehicle?: boolean | null
  /** false: the driver can change `enabled`, but no other field. */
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
  /** The models to choose from. */
  models?: readonly VehicleModel[] | null
  /** The driver has a vehicle that can be used and is `enabled`. */
  maintained?: boolean | null
}

export function fetchDriverVehicles(): Promise<DriverVehicles | null> {
  return withNumbers(unnested<DriverVehicles>(get('app/logistics/driver/vehicle/list')), {
    hasPlate: true,
    enabled: true,
    vehicleStatus: true,
  })
}

/** Without `vehicleId`, this adds a vehicle. */
export function saveDriverVehicle(
  vehicle: {
    vehicleId?: Id
    /** '' if the vehicle has no plate. */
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

/** The models for one kind of transport, or all models. `scene` 1: long haul, 2: within the market. */
export function fetchVehicleModels(scene?: 1 | 2): Promise<VehicleModel[]> {
  return getList('app/logistics/vehicle-model/list', { scene }, { showError: false })
}

// ---- choosing the vehicle for a waybill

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

/** The vehicles that the driver can use for a waybill. `orderId` is what `acceptWaybill` resolves to. */
export function fetchVehicleOptions(orderId: Id): Promise<VehicleOptions | null> {
  return unnested<VehicleOptions>(get('app/logistics/order/vehicle-options', { orderId }))
}

export function chooseVehicle(orderId: Id, vehicleId: Id): Promise<unknown> {
  return post('app/logistics/order/vehicle', { orderId, vehicleId }, { errand: null })
}
