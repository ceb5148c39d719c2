/*
 * Looks up bookings in the demo back end by id, scan and number, for the owner's account and for
 * another one. The later tests replace single answers to separate a booking that is not found,
 * which gives null, from a request that failed, which rejects.
 */
import { expect, it } from 'vitest'
import { datedNumber } from '../../../../demo-backend/dates'
import { answering, connectDemo, offline, refusing } from '../../../../tests/demo'
import { findBooking } from './find-booking'

const NO = datedNumber('YY', '008') // booking 7008, which belongs to account 06

// Id 9 finds nothing, so in those rows the number has to lead to the booking. Account 02 gets
// booking 7008 by a scan alone, and then not fully visible.
it.each([
  { as: '06', query: { id: '7008' }, found: [7008, true] },
  { as: '06', query: { no: NO }, found: [7008, true] },
  { as: '06', query: { scan: '1', no: NO }, found: [7008, true] },
  { as: '06', query: { id: '9', no: NO }, found: [7008, true] },
  { as: '06', query: { id: '9', scan: '1', no: NO }, found: [7008, true] },
  { as: '02', query: { id: '7008', scan: '1' }, found: [7008, false] },
  { as: '02', query: { id: '7008' }, found: null },
  { as: '02', query: { no: NO }, found: null },
  { as: '06', query: {}, found: null },
])('finds the booking for account $as with $query: $found', async ({ as, query, found }) => {
  connectDemo(as)
  const booking = await findBooking(query)
  expect(booking && [booking.bookingId, booking.fullVisible]).toEqual(found)
})

it('accepts a row of the search only if its whole number matches', async () => {
  const { once } = connectDemo('06')
  // The number in this row begins with the wanted one but has one more digit, so it must not be
  // taken for a match.
  once('app/quality/booking/page', answering({ list: [{ bookingId: 1, bookingNo: `${NO}1` }] }))
  expect(await findBooking({ no: NO })).toBeNull()
})

it('rejects with the reason of a refused scan, and if the answer was lost or the back end is busy', async () => {
  const { once } = connectDemo('06')
  await expect(findBooking({ id: '9', scan: '1' })).rejects.toMatchObject({ msg: '预约单不存在' })
  // NO would find this booking, but a lost answer says nothing about whether the id exists, so the
  // search by number must not hide the failure.
  once('app/quality/booking/7008', offline)
  await expect(findBooking({ id: '7008', no: NO })).rejects.toHaveProperty('errMsg')
  once('app/quality/booking/7008', refusing('系统繁忙，请稍后再试'))
  await expect(findBooking({ id: '7008', no: NO })).rejects.toHaveProperty('msg')
})
