/*
 * Checks the texts of the waybill page against small waybills: addresses without repetition, the
 * rows reserved for long hauls, and what each party sees of the other.
 */
import { expect, it } from 'vitest'
import { headTags, otherSide, placesOf, transportRows } from './waybill-texts'

/**
 * Repeats itself on purpose: originDetail starts with originZone, destZone equals destCity, and
 * destDetail starts with the city again.
 */
const LONG = {
  id: 1,
  transportType: 'LONG_HAUL',
  originCity: '保定',
  originZone: '蔬菜交易区',
  originDetail: '蔬菜交易区 A16档口',
  destCity: '北京',
  destZone: '北京',
  destDetail: '北京丰台区中央厨房',
  loadMode: 'LESS',
  needReceipt: 1,
}

it.each([
  ['a long haul', LONG, '保定 · 蔬菜交易区 · A16档口', '北京 · 丰台区中央厨房'],
  ['a way inside the market', { ...LONG, transportType: 'IN_MARKET' }, '蔬菜交易区 · A16档口', '北京 · 丰台区中央厨房'],
  ['a dash', { id: 1, originZone: '—', originDetail: ' - ', destDetail: 'B06档口' }, '', 'B06档口'],
])('names each part of an address once: %s', (_, waybill, from, to) => {
  expect(placesOf(waybill).map(({ address }) => address)).toEqual([from, to])
})

it('shows cities, loading mode and receipt for long hauls only', () => {
  const rowsOf = (waybill: typeof LONG) => transportRows(waybill).map(([label]) => label)
  expect([headTags(LONG), rowsOf(LONG)]).toEqual([
    ['零担', '需回单'],
    ['起始城市', '目的城市', '装卸方式'],
  ])
  // Only the type changes. The cities and the loading mode are still filled in, so the empty lists
  // prove that the type alone hides them.
  const short = { ...LONG, transportType: 'IN_MARKET' }
  expect([headTags(short), rowsOf(short)]).toEqual([[], []])
})

it('shows each side the known details of the other one', () => {
  // Both fields hold the same plate in different spelling. They merge into one value only because
  // the plate is formatted before the two are compared.
  const waybill = { id: 1, driverVehicle: '冀F 5D603', driverPlate: '冀f5d603', originPhone: '138****0001' }
  expect(otherSide(waybill, 'merchant').rows).toEqual([['车辆', '冀F 5D603']])
  expect(otherSide(waybill, 'driver').rows).toEqual([['联系电话', '138****0001']])
  expect(otherSide(waybill, 'admin').rows).toEqual([])
})
