/*
 * Checks the sentence about the limit and the samples' rates with their tones.
 */
import { expect, it } from 'vitest'
import { limitHint, sampleRows } from './inspection-facts'

// A limit of 0 is a real limit and gets its sentence; an empty string is none.
it.each([
  [{ limitValue: '50.00', limitUnit: '%' }, '酶抑制率 < 50% 为合格'],
  [{ limitValue: 0.5, limitUnit: 'mg/kg' }, '酶抑制率 < 0.5 mg/kg 为合格'],
  [{ limitValue: 0 }, '酶抑制率 < 0 为合格'],
  [{ limitValue: '', limitUnit: '%' }, ''],
  [null, ''],
])('writes the limit %j as "%s"', (limit, text) => {
  expect(limitHint({ limit })).toBe(text)
})

// A rate equal to the limit is already bad, even if one is written '50' and the other '50.00'.
// Without two numbers there is no tone.
it.each([
  [49.99, 50, '49.99', 'go'],
  ['50', '50.00', '50', 'bad'],
  [12.345, 50, '12.35', 'go'],
  ['12.10', null, '12.1', ''],
  [null, 50, '-', ''],
  ['未检出', 50, '未检出', ''],
])('shows the rate %s with the limit %s as %s, in the tone "%s"', (enzymeRate, limitValue, text, tone) => {
  const samples = [{ productName: '菠菜', enzymeRate }]
  expect(sampleRows({ samples, limit: { limitValue } })).toEqual([{ cells: ['菠菜', text], tone }])
})
