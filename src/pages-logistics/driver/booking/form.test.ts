/*
 * Checks the goods rules and the request body that the booking form produces. The first table runs
 * the `lines` rule alone through `validate`. The other tests build a form with `booking`, whose
 * values are deliberately untidy, and look at the body that `bookingBody` makes of it.
 */
import { expect, it } from 'vitest'
import { validate } from '@/core/form/validators'
import { type BookingFormState, bookingBody, newBooking, rulesFor } from './form'
import { newGoodsLine } from './goods'

const BOOKER = { driver: null, companies: [], phone: '13800000012' }

/**
 * The category id is set even if the name is empty, so the name alone decides whether a line
 * counts.
 */
const line = (categoryName: string, planQty: string) => ({ ...newGoodsLine(), categoryId: 1001, categoryName, planQty })
const paper = (ossId: number) => ({ ossId, name: '', url: `/oss/${ossId}` })

it.each([
  [[['', '']], '请至少填写 1 个品类'],
  [[['', '3']], '请至少填写 1 个品类'],
  [
    [
      ['大白菜', '2'],
      ['', '3'],
      ['', ''],
    ],
    '请选择第 2 个品类',
  ],
  [
    [
      ['大白菜', '2'],
      ['菠菜', ''],
    ],
    '请填写第 2 个品类的预计到货量',
  ],
  [[['大白菜', '0']], '请填写第 1 个品类的预计到货量'],
  [
    [
      ['', ''],
      ['大白菜', '2'],
    ],
    '',
  ],
] as const)('checks the goods %o: "%s"', (lines, message) => {
  // Each pair is a name and a quantity. A line with neither is skipped, but it still counts in the
  // numbering of the messages.
  const form = { ...newBooking('1'), lines: lines.map(([name, quantity]) => line(name, quantity)) }
  expect(validate(form, rulesFor('1', () => BOOKER), ['lines']).message).toBe(message) // prettier-ignore
})

function booking(direction: '1' | '2', changes: Partial<BookingFormState> = {}) {
  // The empty first line must be dropped, so that 大白菜 becomes the first goods.
  const form = {
    ...newBooking(direction),
    lines: [line('', ''), line(' 大白菜 ', '2'), line('菠菜', '0.4')],
    ...changes,
  }
  // Spaces and small letters test the clean-up of the plate. `cityName` stays empty and must
  // arrive as null.
  Object.assign(form.basics, { plateNo: ' 冀f5d620 ', provinceCode: '13', provinceName: '河北省', cityCode: '1306' })
  return bookingBody(form, BOOKER, 'booking_1')
}

it('sends all lines with goods, the first goods also as those of the whole booking, and the origin', () => {
  const sent = booking('1')
  expect(sent).toMatchObject({
    requestId: 'booking_1',
    plateNo: '冀F5D620',
    traderCode: null,
    contactPhone: '13800000012',
    driverPhone: null,
    timeSlot: '06:00-10:00',
    categoryCode: '1001',
    categoryName: '大白菜',
    planQty: '2',
    planUnitCode: '4',
    originProvinceCode: '13',
    dests: [],
  })
  expect(sent.items.map(({ categoryName }) => categoryName)).toEqual(['大白菜', '菠菜'])
})

it('sends the destination of goods that leave', () => {
  expect(booking('2')).toMatchObject({
    originProvinceCode: null,
    dests: [{ provinceCode: '13', provinceName: '河北省', cityCode: '1306', cityName: null }],
  })
})

it('sends all certificates, the first one also as the commitment', () => {
  // The first group has no files, so the commitment is the first file of the second group, 11.
  const certs = [
    { certType: '2', files: [] },
    { certType: '1', files: [paper(11), paper(12)] },
    { certType: '4', files: [paper(13)] },
  ]
  const sent = booking('1', { certs })
  expect(sent).toMatchObject({ commitmentOssId: 11, commitmentUrl: '/oss/11', commitmentName: null })
  expect(sent.certs.map(({ certType, fileId }) => [certType, fileId])).toEqual([
    ['1', 11],
    ['1', 12],
    ['4', 13],
  ])
})
