import { expect, it } from 'vitest'
import * as waybills from './waybill'

it.each([
  ['PENDING_ACCEPT', 'grab cancel editFreight'],
  ['ACCEPTED', 'pickup cancel editFreight choosePayment'],
  ['PICKED_UP', 'deliver cancel editFreight choosePayment'],
  ['DELIVERED', 'confirmDeliver cancel editFreight choosePayment'],
  ['COMPLETED', 'choosePayment'],
  ['CANCELLED', ''],
  [null, ''],
])('%s allows: %s', (status, actions) => {
  const waybill = status === null ? null : { status }
  const allowed = {
    grab: waybills.waybillCanGrab(waybill),
    pickup: waybills.waybillCanPickup(waybill),
    deliver: waybills.waybillCanDeliver(waybill),
    confirmDeliver: waybills.waybillCanConfirmDeliver(waybill),
    cancel: waybills.waybillCanCancel(waybill),
    editFreight: waybills.waybillCanEditFreight(waybill),
    choosePayment: waybills.waybillCanChoosePayment(waybill),
  }
  const names = Object.entries(allowed).flatMap(([name, isAllowed]) => (isAllowed ? name : []))
  expect(names.join(' ')).toBe(actions)
})

it('offers no second payment', () => {
  expect(waybills.waybillCanChoosePayment({ status: 'COMPLETED', freightId: 7 })).toBe(false)
  expect(waybills.waybillCanChoosePayment({ status: 'ACCEPTED', paymentMethod: 'OFFLINE' })).toBe(false)
})

it.each([
  ['2.50', '2.5吨'],
  ['3.0', '3吨'],
  ['10', '10吨'],
  ['0.0', '0吨'],
  [' ', ''],
  [null, ''],
])('weighs %j as "%s"', (weight, text) => {
  expect(waybills.formatWeight(weight)).toBe(text)
})

it.each([
  [{ cargoName: '西瓜', weightTon: '12.0', packageCount: 30 }, '西瓜 · 12吨 · 30箱'],
  [{ cargoName: '西瓜', weightTon: 0, packageCount: 5, packageUnit: '筐' }, '西瓜 · 5筐'],
  [null, ''],
])('sums the cargo of %j up as "%s"', (waybill, text) => {
  expect(waybills.cargoSummary(waybill)).toBe(text)
})

it.each([
  [{ transportType: 'LONG_HAUL', destZone: '北口冷库' }, '保定 → 北口冷库'],
  [{ transportType: 'LONG_HAUL', originCity: '郑州', destCity: '北京', destZone: '北口冷库' }, '郑州 → 北京'],
  [{ transportType: 'IN_MARKET' }, ' → 场内转运'],
  [{ originZone: '果品区', destZone: '3号库' }, '果品区 → 3号库'],
  [null, ''],
])('leads %j along "%s"', (waybill, text) => {
  expect(waybills.waybillRouteText(waybill)).toBe(text)
})
