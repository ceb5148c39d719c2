/*
 * Runs the demo backend through the app's own API functions, switching users with signIn to see
 * what each of them may do and see. The first test follows one truck from booking to weighing,
 * testing, audit and archive, and each step uses ids returned by the step before, so their order
 * matters. The second covers a booking made by a driver for a merchant, and the third the access
 * rules and counters of the archive. The clock stands still unless a test moves it, which is how a
 * truck gets from booked to entered.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { fetchMerchantWeighDetail } from '@/api/archive-records'
import {
  fetchMerchantArchive,
  fetchMerchantVehicleEntries,
  fetchVehicleArchive,
  listMerchantItems,
  searchMerchantArchive,
  searchVehicleArchive,
} from '@/api/archives'
import { listBookingMerchants } from '@/api/booking-contacts'
import {
  addGateBooking,
  cancelGateBooking,
  fetchBookingContext,
  fetchScannedBooking,
  type GateBookingRequest,
  listQualityBookings,
} from '@/api/bookings'
import { fetchTraceReport, listEntryBatches, listTodaysEntries } from '@/api/entry-batches'
import {
  auditQualityTest,
  fetchQualityTest,
  type InspectionRequest,
  listQualityTests,
  requestInspection,
  submitTestResult,
} from '@/api/quality'
import { dayAfter, dayText } from '@/core/format/days'
import { createErrand } from '@/core/request/errand'
import { visibleResultLabel } from '@/domain/quality-const'
import { connectDemo } from '../../tests/demo'
import { messages } from '../messages/news'

// Vitest hoists this call above the imports, so the modules imported above it get the mock too.
vi.mock('@/platform/messages')

const PAGE = { page: 1, pageSize: 20 }
/**
 * The booking list names its page parameter pageNum, unlike the other lists, which take PAGE.
 */
const BOOKINGS = { pageNum: 1, pageSize: 20 }

beforeEach(() => {
  // Only Date is faked, so promises and timers run as usual and awaited calls still finish. Months
  // count from 0, so this is 31 December 2026, 06:30, inside the booked slot of 06:00-10:00.
  // Tomorrow falls in the next year, which also exercises date handling across that boundary.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 11, 31, 6, 30) })
})
afterEach(() => {
  vi.useRealTimers()
})

function aMinuteLater() {
  // Moves the clock from 06:30:00 to 06:31:01, just over a full minute, after which a booking for
  // today has become an entry.
  vi.setSystemTime(Date.now() + 61_000)
}

/**
 * Builds a complete booking that a test alters through changes, which come last and so win. The
 * first of the goods is repeated at the top level next to the full items list. Each call draws a
 * new requestId; to send the same request again, reuse the returned object.
 */
function bookingOf(changes: Partial<GateBookingRequest>): GateBookingRequest {
  const goods = [
    { categoryCode: '10010101', categoryName: '大白菜', planQty: '2', planUnitCode: '4' },
    { categoryCode: '10010103', categoryName: '菠菜', planQty: '800', planUnitCode: '2' },
  ]
  return {
    requestId: crypto.randomUUID(),
    direction: '1',
    plateNo: '冀F5D620',
    vehicleType: '1',
    vehicleModelId: 5102,
    vehicleModelName: '4.2米高栏货车',
    traderType: '1',
    traderName: '秦记蔬菜',
    traderCode: '100101',
    stallCode: 'A12',
    stallName: '蔬菜区A12档口',
    bookingDate: dayText(),
    timeSlot: '06:00-10:00',
    isLoadedPlanned: '1',
    ...goods[0]!,
    items: goods,
    commitmentOssId: null,
    commitmentUrl: null,
    commitmentName: null,
    certs: [],
    contactName: '秦家旺',
    contactPhone: '13800000001',
    driverName: null,
    driverPhone: '13800000005',
    remark: null,
    originProvinceCode: '1',
    originProvinceName: '河北省',
    originCityCode: '2',
    originCityName: '保定市',
    dests: [],
    ...changes,
  }
}

it('registers a truck at the gate, tests its goods, and adds both to the archives', async () => {
  const { signIn, market } = connectDemo('01')
  // Takes the first message found for the user, so it relies on messages being listed newest
  // first, and throws if the user has none.
  const latestTitle = (userId: number) => messages(market).find((message) => message.userId === userId)!.title

  const booking = bookingOf({})
  await addGateBooking(booking, createErrand())
  // The same object carries the same requestId, so the second call must not add another booking.
  // The check on the next row's plate below proves it.
  await addGateBooking(booking, createErrand())
  const [booked, next] = (await listQualityBookings(BOOKINGS)).rows
  expect(booked).toMatchObject({ bookingStatus: '15', plateNo: '冀F5D620', isMine: true, driverName: null })
  expect(next!.plateNo).not.toBe('冀F5D620')
  expect(latestTitle(105)).toBe('【质检】入场预约已提交')

  aMinuteLater()
  const [batch] = (await listEntryBatches(PAGE)).rows
  expect(batch).toMatchObject({ plateNo: '冀F5D620', batchStatus: '10', traderName: '秦记蔬菜' })
  // The truck has entered by now, so its booking can no longer be cancelled, even by the person
  // who made it.
  await expect(cancelGateBooking(booked!.bookingId, createErrand())).rejects.toMatchObject({
    msg: '预约状态已变化',
  })

  // The phone is the contact's from the booking, while the row returned carries the driver's
  // number, which the inspection request needs.
  const [entry] = await listTodaysEntries({ phone: '13800000001' })
  expect(entry).toMatchObject({ entryId: batch!.entryId, driverPhone: '13800000005', itemCount: 2 })
  const { plateNo, driverPhone, entryId, items } = entry!
  const truck = { plateNo: plateNo!, driverPhone: driverPhone!, entryId }
  // The zone A16 is deliberately not the stall of the booking, A12. The entryId in vehicles is
  // what ties the request to the truck's batch.
  const request: InspectionRequest = {
    requestId: 'idem-1',
    sourceType: '1',
    samples: items!.map(({ varietyName }, index) => ({
      sampleName: varietyName!,
      sampleBaseQty: [4000, 800][index]!,
      sampleBaseUnit: '2',
      salePlace: '河北省 保定市',
    })),
    contactPhone: '13800000001',
    ...truck,
    vehicles: [{ ...truck, salePlace: '河北省 保定市' }],
    zoneKeeper: '蔬菜区A16档口',
    sampleTime: `${dayText()} 06:32:00`,
  }
  signIn('05') // the driver names the wrong company, 100102, but the owner of the goods gets the result
  const testId = (await requestInspection(request, '100102', createErrand()))!
  signIn('01')
  // Company and stall come from the entry and not from the request, so 100102 and A16 have been
  // replaced.
  expect(await fetchQualityTest(testId, 'mine')).toMatchObject({
    companyName: '丰屿湾秦记蔬菜商行',
    zoneKeeper: '蔬菜区A12档口',
  })
  // A batch with an open test is no longer offered for another one.
  expect(await listTodaysEntries({ phone: '13800000001' })).not.toContainEqual(expect.objectContaining({ entryId }))
  // A new requestId makes this a separate request and not a repeat of the first, so it's the batch
  // already under test that gets it refused.
  const again = requestInspection({ ...request, requestId: 'idem-3' }, '100101', createErrand())
  await expect(again).rejects.toMatchObject({ msg: expect.stringContaining('已送检') })
  expect(latestTitle(108)).toBe('【质检】新的送检申请')

  signIn('08')
  const { samples } = (await fetchQualityTest(testId, 'manage'))!
  const conclusion = { measuredUnit: '%', manualResult: '2', manualReason: '菠菜超标' } as const
  // Rates are paired with samples by position: 6.2 goes to the cabbage and 61.4 to the spinach.
  const results = ['6.2', '61.4'].map((inhibitionRate, index) => {
    return { sampleId: samples![index]!.sampleId, inhibitionRate, ...conclusion }
  })
  // The same rates without the manual conclusion. Submitting them leaves the test open, as the
  // next submission is still accepted; only after the one with a conclusion is a third refused.
  const undecided = results.map(({ sampleId, inhibitionRate }) => ({ sampleId, inhibitionRate, measuredUnit: '%' }))
  await submitTestResult({ requestId: 'idem-2', testId, items: undecided }, createErrand())
  await submitTestResult({ requestId: 'idem-4', testId, items: results }, createErrand())
  const another = submitTestResult({ requestId: 'idem-5', testId, items: results }, createErrand())
  await expect(another).rejects.toMatchObject({ msg: '该检测单已录入结果' })

  signIn('01')
  // Until the audit the merchant sees the result as pending, and the measured rate is left out of
  // the answer.
  const hidden = await fetchQualityTest(testId, 'mine')
  expect([visibleResultLabel(hidden!), hidden!.samples![1]!.inhibitionRate]).toEqual(['待出结果', undefined])

  signIn('08')
  await auditQualityTest(testId, createErrand())

  signIn('01')
  const open = await fetchQualityTest(testId, 'mine')
  expect(visibleResultLabel(open!)).toBe('不合格')
  // Both samples were submitted with manualResult 2, yet the one at 6.2 keeps result 1 and only
  // the one at 61.4 gets 2. One failed sample is enough to fail the whole test.
  expect(open!.samples!.map(({ detectResult }) => detectResult)).toEqual(['1', '2'])
  expect(latestTitle(101)).toBe('【质检】样品检测不合格')

  signIn('02')
  // User 02 has no part in this batch: the trace code opens the report, but the trader's name is
  // null and self is false.
  const { report, card, self } = (await fetchTraceReport(batch!.traceCode!))!
  expect([report!.testNo, report!.traderName, self]).toEqual([open!.testNo, null, false])
  expect([card!.batchStatus, ...card!.items!.map(({ itemStatus }) => itemStatus)]).toEqual(['35', '30', '60'])

  signIn('08')
  const [merchant] = (await searchMerchantArchive('秦记', PAGE)).rows
  const [entered] = (await fetchMerchantVehicleEntries(merchant!.tenantCode, '冀F5D620', PAGE)).rows
  expect(entered).toMatchObject({ netWeight: 2.4, traderName: '秦记蔬菜' })
  const scales = await fetchMerchantWeighDetail(merchant!.tenantCode, entered!.wrId!, '')
  // The figures have to add up: 5.2 gross less 2.8 tare less 0 deducted leaves 2.4, the net weight
  // of the entry above.
  expect(scales).toMatchObject({ grossWeight: 5.2, tareWeight: 2.8, deductTons: 0, netWeight: 2.4 })
  // The space inside the plate is intended: the search has to find the truck all the same.
  const [found] = (await searchVehicleArchive('冀F 5D620', PAGE)).rows
  expect(await fetchVehicleArchive(found!.plate!)).toMatchObject({
    stats: { bigWeighCount: 1, bookingCount: 1, qcCount: 1, totalNetWeight: 2.4 },
  })
})

it('lets a driver book for a merchant, who can see the booking but neither cancel nor repeat it', async () => {
  const { signIn } = connectDemo('05')
  const { driver, orgs } = (await fetchBookingContext())!
  expect([driver!.vehicles!.length, orgs]).toEqual([2, []])
  const { merchantName, traderCode, phone } = (await listBookingMerchants())[0]!
  const names = { traderName: merchantName!, traderCode: traderCode!, contactPhone: phone! }
  // Booked for tomorrow, so after the minute passes it still has status 15 and hasn't turned into
  // an entry like the booking in the first test.
  const booking = { plateNo: '冀F5D601', ...names, bookingDate: dayAfter(1) }
  await addGateBooking(bookingOf(booking), createErrand())
  aMinuteLater()

  signIn('01')
  const [booked] = (await listQualityBookings({ ...BOOKINGS, bookingStatus: '15' })).rows
  expect(booked).toMatchObject({ initiatorRole: 2, isMine: false })
  await expect(cancelGateBooking(booked!.bookingId, createErrand())).rejects.toMatchObject({
    msg: '只能取消自己发起的预约',
  })
  // Same plate and day with a slot that overlaps the first from 08:00 to 10:00. The refusal names
  // the existing booking, so the merchant can find it.
  const again = addGateBooking(bookingOf({ ...booking, timeSlot: '08:00-12:00' }), createErrand())
  await expect(again).rejects.toMatchObject({ msg: expect.stringContaining(booked!.bookingNo!) })

  signIn('02')
  const limited = await fetchScannedBooking(booked!.bookingNo!)
  // An outsider sees the first two characters and the last one of the plate, and the trader's name
  // isn't even present as a key.
  expect(limited).toMatchObject({ fullVisible: false, plateNo: '冀F****1' })
  expect(limited).not.toHaveProperty('traderName')

  signIn('05')
  await cancelGateBooking(booked!.bookingId, createErrand())
  expect((await listQualityBookings(BOOKINGS)).rows[0]).toMatchObject({ bookingStatus: '30' })
})

it('shows the length of each list in the archive of a merchant, but only to users with access', async () => {
  const { signIn } = connectDemo('10')
  const { stats } = (await fetchMerchantArchive('100101'))!
  // Compares each counter with the total of the list it stands for. Trucks aren't among the item
  // types, so their total comes from the entries, with an empty plate to get them all. The type is
  // part of the comparison so that a failure shows which list is off.
  for (const [type, count] of Object.entries(stats!)) {
    const { total } =
      type === 'vehicle'
        ? await fetchMerchantVehicleEntries('100101', '', PAGE)
        : await listMerchantItems('100101', type, PAGE)
    expect([type, total]).toEqual([type, count])
  }

  signIn('02')
  // The profile itself still loads for an outsider; only the stats are withheld, while the lists
  // behind them are refused outright.
  expect(await fetchMerchantArchive('100101')).toMatchObject({ fullAccess: false, stats: null })
  await expect(listMerchantItems('100101', 'trade', PAGE)).rejects.toMatchObject({ msg: '没有查看这份档案的权限' })
  await expect(listQualityTests({ ...PAGE, scope: 'manage' })).rejects.toMatchObject({ msg: '没有检测权限' })
})
