/*
 * Checks, by tables of input and expected result, how scanned text becomes a type with a token or
 * code, which types a list accepts, and which page address follows. The functions are pure, so
 * nothing is mocked.
 */
import { expect, it } from 'vitest'
import { acceptsScanType, parseScanPayload, scanTypePage } from './scan-payload'

const HOST = 'https://market.example'

// A link is read by its path first, then by its query, where a token has no minimum length:
// `token=x` passes, while `/abcde` fails the path pattern and has no query to fall back on.
// `%E0%A4%A` can't be decoded, which leaves an empty token and so null.
it.each([
  [` ${HOST}/q/quality.trace/abc-12 `, { type: 'quality.trace', token: 'abc-12' }],
  [`${HOST}/h5/q/warehouse.location/a.b_c-1234?from=wall#top`, { type: 'warehouse.location', token: 'a.b_c-1234' }],
  [`${HOST}/q/quality.trace/abcde`, null], // in a path, a token has at least six characters
  [`${HOST}/q/Quality.trace/abcdef`, null],
  [`${HOST}/q/quality.trace/abcdef/more`, null],
  [`${HOST}/scan?TYPE=quality.trace&token=a%2Fb`, { type: 'quality.trace', token: 'a/b' }],
  [`HTTP://market.example/#/scan?type=vehicle.archive&token=x#end`, { type: 'vehicle.archive', token: 'x' }],
  [`${HOST}/scan?type=Quality.trace&token=abcdef`, null],
  [`${HOST}/scan?type=quality.trace&token=%E0%A4%A`, null],
  [`${HOST}/scan?subtype=quality.trace&token=abcdef`, null],
  ['fywqc: 2024-7 ', { type: 'quality.receipt', code: '2024-7' }],
  ['FYWQC: ', null],
  ['sy123456', { type: 'quality.trace', code: 'sy123456' }],
  ['SY12345', null],
  ['JC123456', { type: 'quality.test', code: 'JC123456' }],
  ['zj123456', { type: 'quality.test', code: 'zj123456' }],
  ['mc123456', { type: 'merchant.detail', code: 'MC123456' }],
  ['MC12345', null],
  ['MC123456a', null],
  ['', null],
])('%s is read as %o', (text, payload) => {
  // The cases name only what differs: the spread comes last and overrides the null defaults. A
  // null payload stays null.
  expect(parseScanPayload(text)).toEqual(payload && { token: null, code: null, raw: text.trim(), ...payload })
})

// "warehouse.*" is cut to "warehouse." with its dot, so "warehouses.location" doesn't match.
it.each([
  ['vehicle.archive', null, true],
  ['vehicle.archive', [], true],
  ['warehouse.location', ['quality.trace', 'warehouse.*'], true],
  ['warehouses.location', ['warehouse.*'], false],
  ['quality.trace', ['quality'], false],
])('%s with the list %o is accepted: %s', (type, accept, accepted) => {
  expect(acceptsScanType(type, accept)).toBe(accepted)
})

// The receipt page already ends in an encoded "FYWQC:", so only the code itself is encoded here.
it.each([
  ['quality.receipt', 'A 1', '/pages-quality/trace?code=FYWQC%3AA%201'],
  ['warehouse.location', 'A/1', '/pages-logistics/scan/index?code=A%2F1'],
  ['finance.warrant', '7', '/pages-finance/warrant/detail/index?warrantNo=7'],
  ['finance.warrant', '', ''],
  ['quality.device', '7', ''],
  [undefined, '7', ''],
])('the page for type %s and code %s is %s', (type, code, page) => {
  expect(scanTypePage(type, code)).toBe(page)
})
