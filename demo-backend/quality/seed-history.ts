import { dayAfter } from '@/core/format/days'
import { datedNumber } from '../dates'
import { perMarket } from '../market'
import type { Batch, Booking } from './gate'
import type { Test } from './tests'

const NIGHTS = 60
const FIRST_ID = 70_000
/**
 * What the trucks of company 100105 bring in turn: the goods, their tonnes, and the inhibition rate in their test (%).
 */
const LOADS = [
  ['青尖椒', 8, 7.4],
  ['茄子', 7.5, 4.9],
  ['豇豆', 3.2, 21.6],
  ['冬瓜', 14, 2.8],
] as const

/** Tests that were withdrawn (status 95) or voided (90). The key tells how many nights ago that was. */
const CALLED_OFF: Readonly<Record<number, string>> = { 13: '95', 17: '90' }

/**
 * Adds older bookings, batches and tests, one of each per night, so that lists are as long as in a real market. However
 * often it is called, it adds them only once to each market.
 */
export const seedHistory = perMarket((market) => {
  const [bookings, batches, tests]: [Booking[], Batch[], Test[]] = [market.bookings, market.entries, market.tests]
  for (let night = 10; night < 10 + NIGHTS; night++) {
    const day = dayAfter(-night, market.start)
    const [name, tons, inhibitionRate] = LOADS[night % LOADS.length]!
    const [bookingId, entryId, testId, sampleId] = [0, 1, 2, 3].map((kind) => FIRST_ID + kind * 100 + night)
    const visit = { tenantCode: '100105', vehicleId: 5121 }
    bookings.push({
      ...visit,
      bookingId: bookingId!,
      bookingNo: datedNumber('YY', bookingId!, day),
      direction: '1',
      bookingStatus: '20',
      bookingDate: day,
      timeSlot: '02:00-06:00',
      items: [{ categoryName: name, planQty: tons, planUnitCode: '4' }],
      createTime: `${dayAfter(-night - 1, market.start)} 17:20:00`,
      entryId,
    })
    batches.push({
      ...visit,
      entryId: entryId!,
      entryNo: datedNumber('PC', entryId!, day),
      traceCode: datedNumber('SY', entryId!, day),
      batchStatus: '50',
      entryTime: `${day} 02:35:00`,
      items: [{ varietyName: name, tons, itemStatus: '40' }],
      bookingId,
      testId,
    })
    tests.push({
      ...visit,
      testId: testId!,
      testNo: datedNumber('JC', testId!, day),
      requestId: testId!,
      testStatus: CALLED_OFF[night] ?? '20',
      sampleTime: `${day} 02:50:00`,
      methodName: '酶抑制率法（农残速测）',
      judgeBasisType: '1',
      limitValue: 50,
      limitUnit: '%',
      compareType: '<',
      testResult: CALLED_OFF[night] === '95' ? undefined : '1',
      issued: !CALLED_OFF[night],
      reportNo: datedNumber('BG', testId!, day),
      samples: [{ sampleId: sampleId!, sampleName: name, inhibitionRate, detectResult: '1' }],
    })
  }
  return {}
})
