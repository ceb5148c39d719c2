/*
 * Pins the tone of a status, the wording of an arrival and the weight in tonnes, with tables of
 * inputs and expected texts.
 */
import { expect, it } from 'vitest'
import { arrivalEtaText, orderCardStatus, orderWeightTon } from './card-texts'

it.each([
  [{ status: 2, statusText: '待支付' }, '待支付', 'wait'],
  [{ status: 3, statusText: '待收货' }, '待收货', 'go'],
  [{ status: 3, statusText: '已关闭' }, '已关闭', 'off'],
  [{ status: 1 }, '待确认', 'wait'],
  [{ status: 9 }, '9', 'go'],
])('shows the status of %j as %s, in the tone "%s"', (order, text, tone) => {
  expect(orderCardStatus({ id: 1, ...order })).toEqual({ text, tone })
})

it.each([
  ['2026-06-15 23:50', '预计今天送达'],
  ['2026/06/16 00:10:00', '预计明天送达'],
  ['2026-06-17', '预计后天送达'],
  ['2026-06-18T04:00:00', '预计6月18日送达'],
  ['2026-06-14 08:00', '预计6月14日送达'],
  ['待定', ''],
  [null, ''],
])('announces an arrival at %s: %s', (time, text) => {
  // Now is 23:30 on 15 June (months count from 0), so forty minutes later is already 明天.
  expect(arrivalEtaText(time, new Date(2026, 5, 15, 23, 30))).toBe(text)
})

// 500 × 0.5 kg is 0.25 t, while 0.4 × 0.5 kg rounds to zero and gives no text.
it.each([
  [500, 0.5, '0.25'],
  ['1234.5', 0.5, '0.617'],
  [3, 1000, '3'],
  [0.4, 0.5, ''],
  [60, undefined, ''],
  [undefined, 10, ''],
  ['面议', 10, ''],
])('%s units of %s kg weigh "%s" tons', (quantity, unitRatio, text) => {
  expect(orderWeightTon({ quantity, unitRatio })).toBe(text)
})
