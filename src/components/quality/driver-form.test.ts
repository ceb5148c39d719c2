/*
 * Checks which message each set of rules gives for a driver, and what is sent to the back end when
 * a driver is saved.
 */
import { expect, it } from 'vitest'
import { validate } from '@/core/form/validators'
import { CONTACT_RULES, formFrom, driverBody, libraryDriverBody, GATE_RULES } from './driver-form'

/**
 * Satisfies both sets of rules, so a message in the table below can come only from the fields that
 * a row changes. An empty message means that the driver is accepted.
 */
const DRIVER = { ...formFrom(), phone: '13800000005', plateNo: '冀F5D601', modelId: 5103 }

it.each([
  ['as a contact', CONTACT_RULES, { plateNo: '', modelId: '' }, ''],
  ['as a contact', CONTACT_RULES, { phone: ' ' }, '请填写司机手机号'],
  ['as a contact', CONTACT_RULES, { phone: '1380000000' }, '司机手机号格式不正确（11 位手机号）'],
  ['for the gate', GATE_RULES, { phone: '' }, ''],
  ['for the gate', GATE_RULES, { phone: '1380000000' }, '手机号填 11 位，或留空'],
  ['for the gate', GATE_RULES, { plateNo: ' ', modelId: '' }, '请填写车牌号'],
  ['for the gate', GATE_RULES, { modelId: '' }, '请选择车辆类型'],
])('checks a driver %s with %j: "%s"', (_, rules, change, message) => {
  expect(validate({ ...DRIVER, ...change }, rules).message).toBe(message)
})

it('sends null for a model that was cleared', () => {
  // The form holds '' for a missing model, but the body has null for the id and the vehicle type.
  // The name stays a text.
  const { modelId, modelName, vehicleType } = driverBody({ ...DRIVER, modelId: '', modelName: '', vehicleType: '' })
  expect({ modelId, modelName, vehicleType }).toEqual({ modelId: null, modelName: '', vehicleType: null })
})

it('saves a driver from the library unchanged, with the id from there', () => {
  // The library's `driverId` is sent as `lgsDriverId`. Missing texts become '' and a missing model
  // null.
  expect(libraryDriverBody({ driverId: 130, phone: '13800000030', vehicleType: 4 })).toEqual({
    driverName: '',
    phone: '13800000030',
    plateNo: '',
    modelId: null,
    modelName: '',
    vehicleType: 4,
    lgsDriverId: 130,
  })
})
