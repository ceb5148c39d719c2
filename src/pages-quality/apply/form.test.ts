/*
 * Tests the rules of the inspection form without a page: who the broker is, what linking a batch
 * or changing a plate does, which varieties are tested, which error comes first and what is sent.
 * Most tests start from `filled`, a form that passes all checks, and change only what matters to
 * them. Functions that return a patch have it spread over the old values, and the result is
 * compared. Only the last test sends requests, to the demo backend.
 */
import { expect, it, vi } from 'vitest'
import type { EntryLookupRow } from '@/api/entry-batches'
import { validate } from '@/core/form/validators'
import { createErrand } from '@/core/request/errand'
import { qualityTests } from '../../../demo-backend/quality/tests'
import { connectDemo, lostAnswer, offline } from '../../../tests/demo'
import {
  batchSamples,
  INSPECTION_RULES,
  inspectionBody,
  type InspectionForm,
  type InspectionVehicle,
  linkBatch,
  newInspection,
  newVehicle,
  patchForCompany,
  patchForPlate,
  removeVariety,
  samplesError,
  samplesOf,
  sendInspection,
  unlinkBatch,
} from './form'

vi.mock('@/platform/messages')

/**
 * The spaces around the name must be trimmed. In `PLAIN`, the blank name and the null phone number
 * both count as missing, so the user's profile fills in.
 */
const QIN = { id: 1, name: '秦记蔬菜', tenantCode: '100101', contactUserName: ' 秦家旺 ', contactPhone: '13800000001' }
const PLAIN = { id: 2, name: '青垄禾', tenantCode: '100102', contactUserName: ' ', contactPhone: null }
const APPLICANT = { companies: [PLAIN, QIN], profile: { nickName: '老周', phonenumber: '13800000012' } }

/**
 * Linking this batch yields two varieties, 大白菜 and 菠菜: the blank one is dropped, and the space
 * after 菠菜 is trimmed.
 */
const BATCH: EntryLookupRow = {
  entryId: 7103,
  batchNo: 'PC103',
  plateNo: '冀F5D601',
  driverPhone: '13800000005',
  items: [{ varietyName: '大白菜' }, { varietyName: ' ' }, { varietyName: '菠菜 ' }],
}
/**
 * Has no plate, no phone number and no `batchNo`, so linking it keeps the vehicle's plate and
 * takes the number from `entryNo`. Its 菠 菜 is the same variety as 菠菜 in `BATCH`.
 */
const OTHER: EntryLookupRow = {
  entryId: 7104,
  entryNo: 'PC104',
  items: [{ varietyName: '菠 菜' }, { varietyName: '茄子' }],
}

const linked = (...batches: EntryLookupRow[]) =>
  batches.map((batch) => ({ ...newVehicle(), ...linkBatch(newVehicle(), batch) }))

/** A form that passes all checks. */
function filled(): InspectionForm {
  const [vehicle] = linked(BATCH)
  // No company is marked as current or last selected, so the form starts with the first one,
  // `PLAIN`. The broker is therefore the user: 老周, 13800000012.
  return {
    ...newInspection(APPLICANT),
    zoneKeeper: 'A12',
    vehicles: [{ ...vehicle!, salePlace: '河北省 保定市' }],
    quantities: { 大白菜: '4000', 菠菜: '800' },
  }
}

// ---- company and broker

it.each([
  [
    'the current company',
    [
      { ...PLAIN, lastSelected: true },
      { ...QIN, current: true },
    ],
    '100101',
    '秦家旺',
  ],
  ['the company that was selected last', [QIN, { ...PLAIN, lastSelected: true }], '100102', '老周'],
  ['the first company', [QIN, PLAIN], '100101', '秦家旺'],
  ['no company', [], '', '老周'],
])('starts with %s', (_, companies, tenantCode, traderName) => {
  // In the first case, the current company comes second in the list and still wins over one that
  // was selected last. Without a company, the code is empty and the name comes from the profile.
  expect(newInspection({ ...APPLICANT, companies })).toMatchObject({ tenantCode, traderName })
})

it('fills in the broker of another company, and clears the stall', () => {
  // 老李 differs from the 老周 that was filled in, so it counts as typed and is kept when the company
  // has no contact person. The empty phone number is filled from the profile. The stall stays out
  // of the patch because the company is the same.
  const form = { ...filled(), traderName: '老李', contactPhone: '' }
  expect(patchForCompany(form, PLAIN, APPLICANT)).toEqual({
    tenantCode: '100102',
    traderName: '老李',
    contactPhone: '13800000012',
  })
  // The contact person of the new company replaces even a typed name. The company's code differs,
  // so the stall is cleared.
  expect(patchForCompany(form, QIN, APPLICANT)).toEqual({
    tenantCode: '100101',
    traderName: '秦家旺',
    contactPhone: '13800000001',
    zoneKeeper: '',
  })
})

it('removes the broker of the previous company', () => {
  // The form starts with 秦家旺, filled in from `QIN`. If that weren't recognized and cleared, it
  // would pass for a typed name and rank above the profile.
  const form = newInspection({ ...APPLICANT, companies: [QIN, PLAIN] })
  expect(patchForCompany(form, PLAIN, APPLICANT)).toMatchObject({ traderName: '老周', contactPhone: '13800000012' })
})

// ---- batches and varieties

const broughtBy = (vehicles: InspectionVehicle[]) => batchSamples({ ...filled(), vehicles })
const namesIn = (vehicles: InspectionVehicle[]) => broughtBy(vehicles).map(({ name }) => name)

it('lists each variety of the linked batches once', () => {
  const vehicles = linked(BATCH, OTHER)
  expect(namesIn(vehicles)).toEqual(['大白菜', '菠菜', '茄子'])
  // 大白菜 leaves with its batch, while 菠 菜 stays because the other truck brings it too. It now has
  // that batch's spelling, but its quantity, 800, is still found, since the key has no spaces.
  Object.assign(vehicles[0]!, unlinkBatch())
  expect(broughtBy(vehicles)).toEqual([
    { name: '菠 菜', baseQty: '800' },
    { name: '茄子', baseQty: '' },
  ])
  expect(vehicles[0]).toMatchObject({ plateNo: '冀F5D601', driverPhone: '13800000005', entryId: null })

  const both = linked(BATCH, OTHER)
  // Changes the vehicles in place. The name goes from both trucks, although the second spells it 菠
  // 菜.
  removeVariety(both, '菠菜')
  expect(namesIn(both)).toEqual(['大白菜', '茄子'])
})

// Case and spaces don't make another plate: 冀f 5d601 is still 冀F5D601, so the batch stays, and the
// plate is kept as typed. With 冀F5D620 the batch and its varieties go.
it.each([
  ['冀f 5d601', 7103, '大白菜'],
  ['冀F5D620', null, undefined],
])('changes the plate to %s, which leaves batch %s with %s', (plateNo, entryId, variety) => {
  const [truck] = filled().vehicles
  const vehicle = { ...truck!, ...patchForPlate(truck!, plateNo) }
  expect([vehicle.plateNo, vehicle.entryId, vehicle.varieties[0]]).toEqual([plateNo, entryId, variety])
})

// A number counts as the batch's own while `driverPhone` equals `entryPhone`. `unlinkBatch` leaves
// `entryPlate` and `entryPhone` in place, so a later change of plate can still clear the number.
// In the last case, the new batch brings no number to replace it.
it.each([
  ['the plate changes', (truck: InspectionVehicle) => patchForPlate(truck, '冀F5D620')],
  [
    'the plate changes after the batch was unlinked',
    (truck: InspectionVehicle) => patchForPlate({ ...truck, ...unlinkBatch() }, '冀F5D620'),
  ],
  ['another batch is linked', (truck: InspectionVehicle) => linkBatch(truck, { ...OTHER, plateNo: '冀F5D620' })],
])("clears the driver's phone number from the batch, but not a typed one, when %s", (_, change) => {
  const [truck] = linked(BATCH)
  expect({ ...truck, ...change(truck!) }).toMatchObject({ plateNo: '冀F5D620', driverPhone: '' })
  const typed = { ...truck!, driverPhone: '13900000020' }
  expect({ ...typed, ...change(typed) }.driverPhone).toBe('13900000020')
})

it('tests each variety once, with its first quantity', () => {
  // The batch's varieties are rows 0 and 1, so these are rows 2 to 4. Row 2 repeats 菠菜 and loses
  // its quantity of 5, row 3 has no name, and 芹菜 keeps its index, 4.
  const samples = [
    { name: ' 菠 菜', baseQty: '5' },
    { name: '', baseQty: '7' },
    { name: '芹菜', baseQty: '1.5' },
  ]
  expect(samplesOf({ ...filled(), samples })).toEqual([
    { name: '大白菜', baseQty: '4000', row: 0 },
    { name: '菠菜', baseQty: '800', row: 1 },
    { name: '芹菜', baseQty: '1.5', row: 4 },
  ])
})

// ---- checks

const VEHICLE = filled().vehicles[0]!

// An empty message means that the form is valid. Cases with two errors fix the order: vehicles
// come before the broker's phone number, that before the stall, and the stall before the samples.
// Within a vehicle, a repeated plate is reported before a missing phone number.
it.each<[string, Partial<InspectionForm>]>([
  ['', {}],
  ['请填写第 1 辆车的车牌号', { vehicles: [{ ...VEHICLE, plateNo: ' ' }, newVehicle()], contactPhone: '' }],
  ['第2辆车牌与第1辆重复', { vehicles: [VEHICLE, { ...VEHICLE, plateNo: '冀f 5d601', driverPhone: '' }] }],
  ['请填写第 1 辆车的司机电话', { vehicles: [{ ...VEHICLE, driverPhone: '' }] }],
  ['第 1 辆车的司机电话格式不正确（11 位手机号）', { vehicles: [{ ...VEHICLE, driverPhone: '1380000' }] }],
  ['请选择第 1 辆车的销售地（省和市都要选）', { vehicles: [{ ...VEHICLE, salePlace: '' }] }],
  ['请填写经纪人电话', { contactPhone: ' ', zoneKeeper: '' }],
  ['经纪人电话格式不正确（11 位手机号）', { contactPhone: '0312-1234567' }],
  ['请选择货位，或填写区号/货位', { zoneKeeper: ' ', quantities: {} }],
  ['请至少填写或选择一个品种', { vehicles: [{ ...VEHICLE, varieties: [] }] }],
  ['请填写第 2 个样品的抽样基数（斤）', { quantities: { 大白菜: '4000' } }],
  ['第 1 个样品的基数请填正数（斤）', { quantities: { 大白菜: '0' } }],
])('checks the form: "%s"', (message, changes) => {
  expect(validate({ ...filled(), ...changes }, INSPECTION_RULES).message).toBe(message)
})

it('finds the row with the error, even after rows that are not sent', () => {
  // These are rows 2 and 3, after the two from the batch. The blank row is not sent, so 芹菜 is the
  // third sample in the message, while `row` is its index on the page, 3.
  const samples = [
    { name: '', baseQty: '' },
    { name: '芹菜', baseQty: '' },
  ]
  expect(samplesError({ ...filled(), samples })).toEqual({ row: 3, message: '请填写第 3 个样品的抽样基数（斤）' })
})

// ---- sending

it('sends all vehicles, and repeats the first one outside the list', () => {
  const form = filled()
  // This truck has no batch and its plate is typed loosely. The plate is sent as 冀F5D602, and
  // `entryId` is undefined, which `toEqual` treats as absent.
  form.vehicles.push({ ...newVehicle(), plateNo: '冀f 5d602', driverPhone: '13800000006', salePlace: '北京市 北京市' })
  const truck = { plateNo: '冀F5D601', driverPhone: '13800000005', entryId: 7103 }
  const sale = { salePlace: '河北省 保定市' }
  // Each sample gets the first truck's destination, and its quantity becomes a number. The first
  // truck's plate, phone number and batch also stand outside `vehicles`.
  expect(inspectionBody(form, 'idem-1', '2026-12-31 06:30:00')).toEqual({
    requestId: 'idem-1',
    sourceType: '1',
    samples: [
      { sampleName: '大白菜', sampleBaseQty: 4000, sampleBaseUnit: '2', ...sale },
      { sampleName: '菠菜', sampleBaseQty: 800, sampleBaseUnit: '2', ...sale },
    ],
    contactPhone: '13800000012',
    ...truck,
    vehicles: [
      { ...truck, ...sale },
      { plateNo: '冀F5D602', driverPhone: '13800000006', salePlace: '北京市 北京市' },
    ],
    zoneKeeper: 'A12',
    traderName: '老周',
    sampleTime: '2026-12-31 06:30:00',
  })
})

it('sends the same request again after a lost answer, even a minute later', async () => {
  // One second before the next minute. `sampleTime` is built from the clock to the minute, so each
  // later attempt would have another time if it were made anew.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 11, 31, 6, 30, 59) })
  const { market, once } = connectDemo('01')
  // All three attempts share this errand, and `requestId` is made from its id.
  const errand = createErrand({ sameValues: true })
  // Returning an empty array from `flatMap` drops a test, so this filters and maps in one step.
  const times = () => qualityTests(market).flatMap(({ testId, sampleTime }) => (testId > 100_000 ? sampleTime : []))

  // The clock moves on a minute after each failure, so the third attempt runs at 06:32:59. There
  // must still be just one test, with the time of the first attempt, 06:30:00.
  for (const mishap of [offline, lostAnswer]) {
    once('app/quality/test', mishap)
    await expect(sendInspection(filled(), errand)).rejects.toThrow()
    vi.setSystemTime(Date.now() + 60_000)
  }
  await sendInspection(filled(), errand)
  expect(times()).toEqual(['2026-12-31 06:30:00'])

  // Once its report is issued, a batch can be tested again.
  qualityTests(market).forEach((test) => (test.issued = true))
  // A new errand has its own id and takes the present time, so this adds a second test, at
  // 06:32:00.
  await sendInspection(filled(), createErrand({ sameValues: true }))
  expect(times()).toEqual(['2026-12-31 06:30:00', '2026-12-31 06:32:00'])
  vi.useRealTimers()
})
