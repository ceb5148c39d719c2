import type { VehicleModel } from '@/api/vehicles'
import type { TextByCode } from '@/core/format/options'

export const VEHICLE_TYPE_TEXT: TextByCode = { 1: '冷藏车', 2: '普通货车', 3: '保温车', 4: '小型车', 9: '其他' }

const OTHER = '9'

const typeOf = ({ vehicleType }: VehicleModel) => String(vehicleType ?? OTHER)

/** The name of the vehicle type, such as 冷藏车. A type that the app doesn't know is shown by its code: 类别7. */
export function vehicleTypeText(model: VehicleModel): string {
  return VEHICLE_TYPE_TEXT[typeOf(model)] ?? `类别${typeOf(model)}`
}

/** The key of a model. Some have no id, only a name. */
export function vehicleModelKey({ modelId, modelName }: VehicleModel): string {
  return String(modelId || modelName)
}

/** The models by type, with unknown types last. Models without a name are left out. */
export function sortedModels(models: readonly VehicleModel[]): VehicleModel[] {
  const types = Object.keys(VEHICLE_TYPE_TEXT)
  const positionOf = (model: VehicleModel) => {
    const type = typeOf(model)
    return types.includes(type) ? types.indexOf(type) : types.length + Number(type)
  }
  return models.filter(({ modelName }) => modelName).sort((a, b) => positionOf(a) - positionOf(b))
}
