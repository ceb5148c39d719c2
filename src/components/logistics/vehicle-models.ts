import type { VehicleModel } from '@/api/vehicles'
import type { TextByCode } from '@/core/format/options'

export const VEHICLE_TYPE_TEXT: TextByCode = { 1: '冷藏车', 2: '普通货车', 3: '保温车', 4: '小型车', 9: '其他' }

const OTHER = '9'

const typeOf = ({ vehicleType }: VehicleModel) => String(vehicleType ?? OTHER)

/** 冷藏车; a type that the app doesn't know reads 类别7 */
export function vehicleTypeText(model: VehicleModel): string {
  return VEHICLE_TYPE_TEXT[typeOf(model)] ?? `类别${typeOf(model)}`
}

/** By which it is chosen: some have no identifier. */
export function vehicleModelKey({ modelId, modelName }: VehicleModel): string {
  return String(modelId || modelName)
}

/** Those with a name by their type, the ones that the app doesn't know last. */
export function sortedModels(models: readonly VehicleModel[]): VehicleModel[] {
  const known = Object.keys(VEHICLE_TYPE_TEXT)
  const place = (model: VehicleModel) => {
    const type = typeOf(model)
    return known.includes(type) ? known.indexOf(type) : known.length + Number(type)
  }
  return models.filter(({ modelName }) => modelName).sort((a, b) => place(a) - place(b))
}
