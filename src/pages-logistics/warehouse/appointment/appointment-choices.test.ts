/*
 * Checks the choices of the appointment form: which warehouses are offered and in what order, what
 * happens if the market's list fails to load, and how a warrant is labelled.
 */
import { expect, it } from 'vitest'
import { connectDemo, offline } from '../../../../tests/demo'
import { arrivalChoices, fetchArrivalChoices, pickUpChoice } from './appointment-choices'

it('offers each warehouse once, first those with rooms of the user', () => {
  // Id '4' here and 4 below are the same warehouse, as ids are compared as strings. The user's own
  // entry comes first and wins, even though it has no name. The entry with null is skipped.
  const sites = [{ whId: 1, whName: '1号库' }, { whId: 1, whName: '1号库' }, { whId: null }, { whId: '4' }]
  const stores = [
    { whId: 4, whName: '4号库' },
    { whId: 5, whName: '5号库' },
  ]
  expect(arrivalChoices(sites, stores)).toEqual([
    { value: 1, label: '1号库', sourceModule: 'self' },
    { value: '4', label: '仓库', sourceModule: 'self' },
    { value: 5, label: '5号库（平台仓）', sourceModule: 'third' },
  ])
})

it('rejects if the market warehouses cannot be loaded, unless the user has rooms', async () => {
  const demo = connectDemo('06')
  demo.once('app/warehouse/third/warehouses', offline)
  expect((await fetchArrivalChoices()).map(({ sourceModule }) => sourceModule)).toEqual(['self'])

  // This user rents no room, so the same failure leaves nothing to choose from and must reject.
  demo.signIn('02')
  demo.once('app/warehouse/third/warehouses', offline)
  await expect(fetchArrivalChoices()).rejects.toBeDefined()
})

it.each([
  [
    { warrantNo: 'CD1', cargoName: '皇冠梨', specText: '6两', quantity: 30000.5, unitName: '斤' },
    'CD1 · 皇冠梨·6两 · 30000.5斤',
  ],
  [{ cargoName: '大姜', quantity: null }, '— · 大姜 · —'],
])('labels the warrant %j', (batch, label) => {
  expect(pickUpChoice({ stockId: 1, ...batch }).label).toBe(label)
})
