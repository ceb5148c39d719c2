/*
 * Checks the rules for the first step of the booking form without a page: who books, what is
 * prefilled, what a choice overwrites, and which error is shown first. Most functions under test
 * return a patch, so the tests lay it over a complete set of values, as a form would, and compare
 * the result. The fixtures differ in what they lack, such as a plate, a stall or a contact,
 * because the missing facts decide what is kept and what is cleared.
 */
import { expect, it } from 'vitest'
import {
  applyDriverContact,
  type Basics,
  type Booker,
  bookerFrom,
  isModelOf,
  newBasics,
  prefill,
  selectBookingCompany,
  selectDriverVehicle,
  patchForMerchant,
  validateBookingBasics,
} from './basics'

const TRUCK = { vehicleId: 5121, plateNo: '冀F5D601', modelId: 5102, modelName: '4.2米高栏货车', vehicleType: 2 }
/**
 * Has no plate. Its `vehicleType` 4 becomes '2' in the form, while the 2 of the truck becomes '1'.
 */
const TRICYCLE = { vehicleId: 5122, modelId: 5101, modelName: '农用三轮平板', vehicleType: 4 }
const PROFILE = { driverName: '段小虎', phone: '13800000029', vehicles: [TRUCK, TRICYCLE] }
const QIN = {
  tenantCode: '100101',
  name: '秦记蔬菜',
  contactPhone: '13800000001',
  stallCode: 'A12',
  stallName: 'A12档口',
}
/**
 * Second in the list but marked as current, so `prefill` must prefer it to the first company. It
 * has no phone number or stall.
 */
const QING = { tenantCode: '100102', name: '青垄禾', contactUserName: '秦家旺', current: true }
const GAO = { id: 7501, driverName: '高成林', phone: '13800000044', plateNo: '冀F5D615', modelId: 5102, vehicleType: 2 }

const MERCHANT: Booker = { driver: null, companies: [QIN, QING], phone: '13800000001' }
const DRIVER: Booker = { driver: PROFILE, companies: [], phone: PROFILE.phone }

const basicsWith = (changes: Partial<Basics> = {}) => ({ ...newBasics('1'), ...changes })

// The third value is the expected result. In the second row, the same profile counts because the
// user does not sell.
it.each([
  [true, PROFILE, false],
  [false, PROFILE, true],
  [false, null, false],
])('a user who sells (%s) and drives (%o) books as a driver: %s', (isSeller, driver, isDriver) => {
  expect(Boolean(bookerFrom({ driver }, isSeller).driver)).toBe(isDriver)
})

it('starts with the current company and the first driver in the contacts', () => {
  expect(prefill(newBasics('1'), MERCHANT, [GAO])).toMatchObject({
    traderCode: '100102',
    contactName: '秦家旺',
    driverPhone: '13800000044',
    plateNo: '冀F5D615',
  })
  // The contacts are passed here too, but a driver gets the first of their own vehicles instead.
  expect(prefill(newBasics('1'), DRIVER, [GAO])).toMatchObject({ vehicleId: 5121, plateNo: '冀F5D601' })
})

// Each row has the values before prefilling, the booker, and what `prefill` may add. In the last
// row, the id '5122' is text but still finds vehicle 5122. That vehicle has no plate, so the typed
// one stays and just the model is added.
it.each<[string, Partial<Basics>, Booker, Partial<Basics>]>([
  [
    'a company that was chosen, and typed values',
    { traderCode: '100101', traderName: '秦记', driverName: '老高' },
    MERCHANT,
    {},
  ],
  [
    'what was typed for a company without a code',
    { traderName: '葛长顺', stallName: '临时棚7号', contactName: '小葛' },
    { ...MERCHANT, companies: [{ name: '葛长顺', contactUserName: '葛长顺', current: true }] },
    {},
  ],
  ['a typed plate', { traderCode: '100101', traderName: '秦记', plateNo: '冀F5D620' }, MERCHANT, {}],
  ['another vehicle', { vehicleId: 'other', plateNo: '冀F5D620' }, DRIVER, {}],
  ['the plate that a vehicle lacks', { vehicleId: '5122', plateNo: '冀F00001' }, DRIVER, { vehicleModelId: 5101 }],
])('keeps %s', (_, values, booker, filled) => {
  const patch = prefill(basicsWith(values), booker, [GAO])
  // Expecting `values` again after the patch proves that none of them was overwritten.
  expect({ ...basicsWith(values), ...patch }).toMatchObject({ ...values, ...filled })
})

it('replaces the stall only if the company changes', () => {
  // The code is that of the first company, so choosing it again leaves the stall 'B3' alone.
  const typed = basicsWith({ traderCode: '100101', stallName: 'B3', contactPhone: '13800000009' })
  expect(selectBookingCompany(typed, QIN)).not.toHaveProperty('stallName')
  // The typed phone number survives because the new company has none. A merchant from the
  // contacts, as below, clears it instead.
  expect(selectBookingCompany(typed, QING)).toMatchObject({ stallName: '', stallCode: '', contactPhone: '13800000009' })
  expect(patchForMerchant({ id: 7513, merchantName: '老周菜摊' })).toMatchObject({ traderType: '1', stallName: '', contactPhone: '' }) // prettier-ignore
})

it('replaces plate and model with those of the chosen vehicle', () => {
  const basics = basicsWith(selectDriverVehicle(TRUCK))
  expect(basics).toMatchObject({ plateNo: '冀F5D601', vehicleType: '1' })
  // Applied to the same object, so a plate left over from the truck would show up.
  Object.assign(basics, selectDriverVehicle(TRICYCLE))
  expect(basics).toMatchObject({ plateNo: '', vehicleModelId: 5101, vehicleType: '2' })
  expect(isModelOf(TRICYCLE, basics)).toBe(true)
  Object.assign(basics, selectDriverVehicle(null))
  expect(basics).toMatchObject({ vehicleId: 'other', plateNo: '', vehicleModelId: '', vehicleType: '1' })
  expect(isModelOf(undefined, basics)).toBe(false)
})

// `lacksModel` needs some fact about a vehicle, but neither a model id nor a model name. A plate
// alone makes it true; no facts at all, or just a name, make it false.
it.each([
  [
    { id: 1, driverName: '老卢' },
    { plateNo: '', vehicleModelId: '', vehicleType: '', lacksModel: false },
  ],
  [
    { id: 1, plateNo: '冀F5D616' },
    { plateNo: '冀F5D616', vehicleType: '', lacksModel: true },
  ],
  [
    { id: 1, modelName: '4.2米高栏货车', vehicleType: '2' },
    { vehicleModelId: '', vehicleType: '1', lacksModel: false },
  ],
  [GAO, { driverId: 7501, vehicleModelId: 5102, vehicleType: '1', lacksModel: false }],
])('fills in the driver %o: %o', (driver, filled) => {
  // Starts with a plate and type '2', so the rows also show that those of the previous driver are
  // replaced.
  expect(basicsWith({ vehicleType: '2', plateNo: '冀F5D601', ...applyDriverContact(driver) })).toMatchObject(filled)
})

/**
 * Passes all checks for a driver, so a row below fails just through its own changes. The times are
 * the defaults, 06:00 to 10:00.
 */
const FULL = basicsWith({
  ...selectDriverVehicle(TRUCK),
  traderName: '秦记蔬菜',
  contactPhone: '13800000001',
  provinceCode: '13',
  cityCode: '1306',
})

// Where a row breaks two rules, the expected message is that of the earlier check: a blank
// merchant comes before a missing phone number. A start at 10:00 equals the default end, and is
// already an error.
it.each<[Partial<Basics>, Booker, string | undefined]>([
  [{}, DRIVER, undefined],
  [{ vehicleModelId: '', plateNo: '' }, DRIVER, '请选择车辆类型'],
  [{ plateNo: ' ' }, DRIVER, '请填写车牌号'],
  [{ plateNo: '', vehicleType: '2' }, DRIVER, undefined],
  [{ bookingDate: '2026-12-30' }, DRIVER, '请选择预约日期'], // the form was left open past midnight
  [{ begin: '10:00' }, DRIVER, '预约结束时间必须晚于开始时间'],
  [{ traderName: ' ', contactPhone: '' }, DRIVER, '请选择商户'],
  [{ contactPhone: '' }, DRIVER, '请填写联系人电话'],
  [{ contactPhone: '' }, MERCHANT, undefined], // the number of the account is used
  [{ contactPhone: '' }, { ...MERCHANT, phone: '' }, '请填写联系人电话'],
  [{ contactPhone: '1380000', driverPhone: '1' }, MERCHANT, '联系人电话格式不正确'],
  [{ driverPhone: '1380000' }, MERCHANT, '司机手机号格式不正确'],
  [{}, { ...DRIVER, driver: { phone: '138****0029' } }, undefined],
  [{ cityCode: '' }, DRIVER, '请选择产地'],
  [{ cityCode: '', direction: '2' }, DRIVER, '请选择销地'],
])('checks %o, booked by %o: %s', (changes, booker, message) => {
  // The result is a pair of field and message, or undefined if there is no error.
  expect(validateBookingBasics({ ...FULL, ...changes }, booker)?.[1]).toBe(message)
})
