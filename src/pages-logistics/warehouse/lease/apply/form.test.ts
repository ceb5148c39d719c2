/*
 * Checks the form for requesting a lease: which message validation gives, and what is sent for
 * each channel. The cases vary `filled`, which is enough for a request to the market, and
 * `forHall`, which adds what the rental hall requires.
 */
import { expect, it } from 'vitest'
import { validate } from '@/core/form/validators'
import { demandBody, patchForChannel, LEASE_RULES, type LeaseForm, newDemand } from './form'

const filled: Partial<LeaseForm> = {
  contactName: ' 韦春兰 ',
  contactPhone: '13800000024',
  expectStart: '2027-01-01',
  expectEnd: '2027-03-31',
}
const forHall: Partial<LeaseForm> = {
  ...filled,
  channel: 2,
  cargoCategoryId: 21,
  cargoCategory: '脐橙',
  expectQty: '20',
}

// An empty message means that the form is valid. An empty rent passes because `Number('')` is 0,
// whereas '1.2.3' gives NaN and fails. Equal days fail because the end has to be later.
it.each<[Partial<LeaseForm>, string]>([
  [filled, ''],
  [forHall, ''],
  [{ ...filled, expectRent: '0' }, ''],
  [{ ...filled, contactName: '  ' }, '请填写联系人'],
  [{ ...filled, contactPhone: '12800000024' }, '请填写正确的手机号'],
  [{ ...filled, expectStart: '' }, '请选择起止日期'],
  [{ ...filled, expectEnd: '' }, '请选择起止日期'],
  [{ ...filled, expectEnd: '2027-01-01' }, '结束日期要晚于开始日期'],
  [{ ...forHall, cargoCategoryId: null }, '请选择存储品类'],
  [{ ...forHall, expectQty: '0' }, '请填写预计数量'],
  [{ ...filled, expectRent: '1.2.3' }, '请填写正确的租金，或留空面谈'],
])('checks %j: %s', (typed, message) => {
  expect(validate({ ...newDemand(), ...typed }, LEASE_RULES).message).toBe(message)
})

it('sends only the fields of the chosen channel', () => {
  // The quantity and the temperature belong to the other channel and are filled in on purpose:
  // both must be sent as null.
  const demand = { ...newDemand(), ...filled, whId: 6001, whName: '1号冷藏库', expectQty: '5', tempType: 2 }
  expect(demandBody(demand, 'lease-1')).toMatchObject({
    whId: 6001,
    whName: '1号冷藏库',
    tempType: null,
    cargoCategoryId: null,
    cargoCategory: null,
    expectQty: null,
    qtyUnit: null,
    expectRent: null,
    rentUnit: 4,
    contactName: ' 韦春兰 ',
    requestId: 'lease-1',
  })

  const offered = { ...demand, ...forHall, ...patchForChannel(2), expectRent: '3000.5' }
  expect(demandBody(offered, 'lease-2')).toMatchObject({
    channel: 2,
    whId: null,
    whName: null,
    tempType: 2,
    cargoCategory: '脐橙',
    expectQty: 20,
    qtyUnit: '吨',
    expectRent: 3000.5,
  })
  // Switching back to the market keeps the typed quantity, but the warehouse stays cleared.
  expect({ ...offered, ...patchForChannel(1) }).toMatchObject({ whId: null, whName: '', expectQty: '20' })
})
