/*
 * Checks the order, names and keys of vehicle models together, by sorting a mixed list once.
 */
import { expect, it } from 'vitest'
import { sortedModels, vehicleModelKey, vehicleTypeText } from './vehicle-models'

it('sorts models by type, unknown types last, and leaves out models without a name', () => {
  const models = [
    { modelId: 1, modelName: '拖挂', vehicleType: 12 },
    { modelId: 2, modelName: '三轮', vehicleType: '4' },
    { modelId: 3, modelName: '', vehicleType: 1 },
    { modelId: 4, modelName: '平板', vehicleType: 7 },
    { modelId: '', modelName: '不知道' },
    { modelId: 5, modelName: '4.2米冷藏车', vehicleType: 1 },
  ]
  expect(sortedModels(models).map((model) => [vehicleTypeText(model), vehicleModelKey(model)])).toEqual([
    ['冷藏车', '5'],
    ['小型车', '2'],
    ['其他', '不知道'],
    ['类别7', '4'],
    ['类别12', '1'],
  ])
})
