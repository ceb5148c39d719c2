/*
 * Checks the short texts and the progress bar on the logistics home page. The tables pair a few
 * fields of a waybill with the expected text, and `waybill` adds the id that the type requires.
 */
import { expect, it } from 'vitest'
import type { Waybill } from '@/api/waybills'
import { dayText } from '@/core/format/days'
import {
  distanceText,
  freightText,
  loadText,
  progressOf,
  publishedText,
  shipperText,
  tripText,
} from './logistics-home-texts'

const waybill = (fields: Partial<Waybill>): Waybill => ({ id: 1, ...fields })

// Weight wins over packages. Today's row is built with `dayText()`, so it holds on any day, while
// a date without a time gives ''. A blank stall gives way to the merchant's name, which is then
// shown once although the contact has the same name.
it.each<[(waybill: Waybill) => string, Partial<Waybill>, string]>([
  [loadText, { cargoName: '西瓜', weightTon: '12.0', packageCount: 30 }, '西瓜 12吨'],
  [loadText, { cargoName: '西瓜', packageCount: 30 }, '西瓜 30件'],
  [loadText, {}, '—'],
  [tripText, { distanceKm: 12.4 }, '待定 装货 · 约12km'],
  [tripText, { pickupTime: '立即取货（越快越好）' }, '立即取货（越快越好）'],
  [publishedText, { createdAt: `${dayText()}T04:05:30` }, '04:05发布'],
  [publishedText, { createdAt: '2020-12-30 04:05:30' }, '12-30 04:05'],
  [publishedText, { createdAt: '2020-12-30' }, ''],
  [freightText, { freight: '420.00' }, '￥420'],
  [freightText, { freight: 45.5 }, '￥45.50'],
  [freightText, { freight: 0 }, '议价'],
  [shipperText, { merchantStall: ' ', merchantName: '苏明珂', originContact: '苏明珂', originPhone: '1' }, '苏明珂 1'],
  [shipperText, {}, ''],
])('%o of %j reads "%s"', (textOf, fields, text) => {
  expect(textOf(waybill(fields))).toBe(text)
})

// 9.96 is below 10 and is rounded to one decimal: 99.6 becomes 100, hence 10. 很远 becomes NaN,
// which is not above 0, and so gives ''.
it.each([
  [3.46, '约3.5km'],
  [9.96, '约10km'],
  ['12.4', '约12km'],
  [0, ''],
  [null, ''],
  ['很远', ''],
])('%j km is %s', (distance, text) => {
  expect(distanceText(distance)).toBe(text)
})

// A status that is no stage, such as PENDING_ACCEPT, gives step 0 and an empty bar. PICKED_UP is
// step 2, hence 60. The fourth mark appears only for COMPLETED.
it.each([
  ['PENDING_ACCEPT', 0, 'ahead ahead ahead'],
  ['ACCEPTED', 30, 'now ahead ahead'],
  ['PICKED_UP', 60, 'done now ahead'],
  ['DELIVERED', 100, 'done done now'],
  ['COMPLETED', 100, 'done done done now'],
])('the status %s fills the progress bar to %i%%', (status, fill, marks) => {
  const progress = progressOf(waybill({ status }))
  expect([progress.fill, progress.stages.map(({ mark }) => mark).join(' ')]).toEqual([fill, marks])
})
