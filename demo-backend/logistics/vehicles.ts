/*
 * Manages the vehicles that drivers register and finds the one to use for a load. All vehicles
 * share one list in the market, and `driverUserId` alone says whose they are, so handlers reach a
 * driver's vehicle through `vehiclesOf` or `findOwn`. The waybill steps use the same helpers to
 * assign a truck on acceptance and to change it later.
 */
import { Hono } from 'hono'
import type { DriverVehicles, saveDriverVehicle, Vehicle } from '@/api/vehicles'
import { VEHICLE_TYPE_TEXT } from '@/components/logistics/vehicle-models'
import { ok, refuse } from '../envelope'
import { isSameId, type Market, type Person } from '../market'
import { signedIn, type Demo } from '../session'

type Truck = Market['vehicles'][number]

/**
 * Returns the market's own records in list order, so changing one changes the market.
 */
export function vehiclesOf({ vehicles }: Market, { userId }: Person): Truck[] {
  return vehicles.filter(({ driverUserId }) => driverUserId === userId)
}

export function modelOf({ models }: Market, modelId: unknown) {
  return models.find((model) => isSameId(model.modelId, modelId))
}

/**
 * The driver's first enabled vehicle that can take a load. `requirement` is the name of a model or type. Any vehicle of
 * the same type will do. If the requirement is unknown, any vehicle at all will do.
 */
export function fittingVehicle(market: Market, person: Person, requirement = ''): Truck | undefined {
  // A requirement such as `4.2米高栏货车` is looked up as a model name first. Without a match, the text
  // itself is tried as the name of a type.
  const type = market.models.find(({ modelName }) => modelName === requirement)?.vehicleType
  const typeText = type ? VEHICLE_TYPE_TEXT[type] : requirement
  const isKnown = Object.values(VEHICLE_TYPE_TEXT).includes(typeText!)
  return vehiclesOf(market, person).find(({ enabled, modelId }) => {
    const own = modelOf(market, modelId)
    return enabled && (!isKnown || VEHICLE_TYPE_TEXT[own?.vehicleType ?? ''] === typeText)
  })
}

function isCarrying({ waybills }: Market, { vehicleId }: Truck): boolean {
  // A delivered load no longer ties up its truck, even if the waybill isn't completed yet.
  return waybills.some((one) => one.vehicleId === vehicleId && ['ACCEPTED', 'PICKED_UP'].includes(one.status))
}

function vehicleRow(market: Market, truck: Truck): Vehicle {
  const { vehicleId, plateNo, modelId, enabled, companyVehicle = false } = truck
  return {
    vehicleId,
    plateNo,
    hasPlate: plateNo ? 1 : 0,
    modelId,
    modelName: modelOf(market, modelId)?.modelName,
    enabled,
    vehicleStatus: 1,
    companyVehicle,
    editable: !companyVehicle,
    deletable: !companyVehicle && !isCarrying(market, truck),
  }
}

export const routes = new Hono<Demo>()

routes.get('/app/logistics/driver/vehicle/list', (c) => {
  const { market } = c.var
  const own = vehiclesOf(market, signedIn(c).person)
  // `maintained` needs an enabled vehicle, without which `fittingVehicle` finds nothing.
  return ok<DriverVehicles>(c, {
    vehicles: own.map((truck) => vehicleRow(market, truck)),
    models: market.models,
    maintained: own.some(({ enabled }) => enabled),
  })
})

routes.post('/app/logistics/driver/vehicle/save', async (c) => {
  const { market } = c.var
  const { person } = signedIn(c)
  const { vehicleId, plateNo, modelId, enabled } = await c.req.json<Parameters<typeof saveDriverVehicle>[0]>()
  const model = modelOf(market, modelId) ?? refuse('请选择车辆类型')
  // Leaves out the vehicle being saved, or keeping its plate would be refused as a duplicate.
  const others = market.vehicles.filter((truck) => !isSameId(truck.vehicleId, vehicleId))
  // Plates are unique across all drivers, but several vehicles may have none.
  if (plateNo && others.some((truck) => truck.plateNo === plateNo)) refuse('该车牌已被录入')
  const saved = { plateNo, modelId: model.modelId, enabled }
  // Overwrites just these three fields, so the owner and the company mark survive.
  if (vehicleId) Object.assign(findOwn(market, person, vehicleId), saved)
  else market.vehicles.push({ vehicleId: market.nextId(), driverUserId: person.userId, ...saved })
  return ok(c, null)
})

routes.post('/app/logistics/driver/vehicle/status', (c) => {
  const truck = findOwn(c.var.market, signedIn(c).person, c.req.query('vehicleId'))
  // The query holds text, and `'0'` would count as enabled without the conversion.
  truck.enabled = Number(c.req.query('enabled'))
  return ok(c, null)
})

routes.post('/app/logistics/driver/vehicle/delete', (c) => {
  const { market } = c.var
  const truck = findOwn(market, signedIn(c).person, c.req.query('vehicleId'))
  // Uses the flag that the list shows, so both follow one rule.
  if (!vehicleRow(market, truck).deletable) refuse('该车正在运货或由公司管理，不能删除')
  market.vehicles.splice(market.vehicles.indexOf(truck), 1)
  return ok(c, null)
})

/** Finds one of the driver's own vehicles. Refuses all others. */
export function findOwn(market: Market, person: Person, vehicleId: unknown): Truck {
  // Another driver's vehicle gets the same answer as one that doesn't exist.
  return vehiclesOf(market, person).find((truck) => isSameId(truck.vehicleId, vehicleId)) ?? refuse('车辆不存在')
}
