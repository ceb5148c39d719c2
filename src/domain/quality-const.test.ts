/*
 * Checks the texts and tones that stand for quality codes. The codes come as numbers and as
 * strings, and both must give the same kind of result. Missing and unknown codes are covered too,
 * since the helpers treat them differently.
 */
import { expect, it } from 'vitest'
import {
  bookingStatusText,
  formatQcShortDateTime,
  hasDetectResult,
  labelByCode,
  measuredValueText,
  TEST_STATUS,
  testResultLabel,
  visibleResultLabel,
  visibleResultTone,
} from './quality-const'

// Without a direction the truck counts as entering, hence `待入场` for `undefined`.
it.each([
  [15, 2, '已通过 · 待出场'],
  ['15', undefined, '已通过 · 待入场'],
  [20, '2', '已出场'],
  [31, 1, '已爽约'],
  [99, 1, '—'],
])('describes the booking status %s with direction %s', (status, direction, text) => {
  expect(bookingStatusText(status, direction)).toBe(text)
})

// Only `issued: 0` hides a result from merchants; a missing `issued` does not. A cancelled test
// (90) shows its label only if it also has a `testResult`. `不合格` contains `合格`, so the tone
// depends on looking for the longer word first.
it.each([
  [{ testStatus: 15, sampleResultLabel: '合格' }, true, '待出结果', 'wait'],
  [{ testStatus: '20', issued: 0, sampleResultLabel: '快检筛查不合格' }, false, '待出结果', 'wait'],
  [{ testStatus: '20', issued: 0, sampleResultLabel: '快检筛查不合格' }, true, '快检筛查不合格', 'bad'],
  [{ testStatus: '20', resultLabel: '快检筛查合格' }, false, '快检筛查合格', 'go'],
  [{ testStatus: 30, issued: 1, resultLabel: '待复检' }, false, '待复检', 'wait'],
  [{ testStatus: 90, resultLabel: '合格' }, true, '—', 'wait'],
  [{ testStatus: 90, resultLabel: '合格', testResult: 1 }, false, '合格', 'go'],
])('shows the result of %o, to quality staff: %s', (test, isManager, label, tone) => {
  expect([visibleResultLabel(test, isManager), visibleResultTone(test, isManager)]).toEqual([label, tone])
})

// A rate of 0 is a measurement, and only null or empty values count as not recorded.
it.each([
  [{ inhibitionRate: 0 }, '0 %'],
  [{ measuredValue: 0.05, measuredUnit: 'mg/kg' }, '0.05 mg/kg'],
  [{ measuredValue: '7', measuredUnit: null }, '7'],
  [{ inhibitionRate: null, measuredValue: '' }, '未录值'],
])('shows the measured value of %o', (sample, text) => {
  expect(measuredValueText(sample)).toBe(text)
})

// The prefix `快检筛查` needs basis 1 and a result of 1 or 2, so result 3 stays plain.
it('names results by their code, and shows unknown codes unchanged', () => {
  expect([testResultLabel(1, '1'), testResultLabel('2'), testResultLabel(3, 1), testResultLabel(null, 1)]).toEqual([
    '快检筛查合格',
    '不合格',
    '待复检',
    '-',
  ])
  expect([hasDetectResult({ detectResult: 7 }), hasDetectResult({})]).toEqual([true, false])
  expect([labelByCode(TEST_STATUS, 7), labelByCode(TEST_STATUS, ''), labelByCode(TEST_STATUS, 10)]).toEqual([
    '7',
    '-',
    '待检测',
  ])
})

it('shows times without the year, and dates with it', () => {
  expect(['2026-12-31T04:30:10', '2026-12-31', null].map(formatQcShortDateTime)).toEqual([
    '12-31 04:30',
    '2026-12-31',
    '-',
  ])
})
